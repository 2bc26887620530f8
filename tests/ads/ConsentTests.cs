using Lanternloft.Ads;
using Lanternloft.App;
using Lanternloft.Devtools;
using Lanternloft.Services;
using Lanternloft.UI;
using static Lanternloft.Ads.HouseAdFault;

namespace Lanternloft.Tests.Ads;

[Collection(typeof(SharedState))]
public sealed class ConsentTests
{
    [Theory]
    [InlineData(None, false, 0)]
    [InlineData(ConsentRequired | ConsentFails, true, 0)]
    [InlineData(ConsentRequired | ConsentSilent, true, 3)]
    public void Without_a_form_that_is_known_to_be_owed_nothing_is_shown(HouseAdFault faults, bool mayCome, double seconds)
    {
        using var stage = new AdStage(faults);
        var flow = stage.Get<PersonalizedAdFlow>();
        double began = Clocks.RealNow;

        Assert.Equal(mayCome, stage.Finish(flow.AskAsync()));
        Assert.Equal(seconds, Clocks.RealNow - began, tolerance: 0.1);
        Assert.Equal(!mayCome, stage.Finish(flow.NoFormAsync()));
        Assert.All(PanelFrame.FindRented(), frame => Assert.True(frame.IsEmpty));
    }

    [Theory]
    [InlineData("AgreeButton", true)]
    [InlineData("DeclineButton", false)]
    public void The_letter_leads_to_the_form_and_only_consent_to_the_tracking_ask(string button, bool asksTracking)
    {
        using var stage = new AdStage(ConsentRequired);
        var tracking = new TrackingAsk();
        AdPlatform platform = stage.Get<AdPlatform>() with { Tracking = tracking };
        var flow = new PersonalizedAdFlow(stage.Get<LaunchEnv>(), platform, stage.Get<ScopeCancellation>(), stage.Scopes.App);
        Task<bool> ask = flow.AskAsync();

        Tap(stage, "ContinueButton");
        Assert.True(stage.Finish(ask));
        Assert.False(tracking.WasAsked);

        Tap(stage, button);
        stage.Pass(1);
        Assert.Equal((ConsentStatus.Obtained, asksTracking), (platform.Consent.Status, tracking.WasAsked));
        Assert.False(stage.Finish(flow.AskAsync()));
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_version_in_review_shows_no_form(bool inReview, int forms)
    {
        using var stage = new AdStage();
        FakeConsent fake = stage.Get<LaunchEnv>().FakeConsent = new() { Required = true, InReview = inReview };
        Task<bool> ask = stage.Get<PersonalizedAdFlow>().AskAsync();
        if (!inReview) Tap(stage, "ContinueButton");

        Assert.Equal((!inReview, forms), (stage.Finish(ask), fake.Forms));
    }

    [Theory]
    [InlineData(AdRoute.Mediated, true, false)]
    [InlineData(AdRoute.DirectWithFallback, null, true)]
    public void The_choice_reaches_a_running_mediation(AdRoute route, bool? hasConsent, bool doNotSell)
    {
        using AdStage stage = new AdStage(DirectBadRequest, route).Connected();
        var mediation = (HouseMediationSdk)stage.Get<AdPlatform>().Mediation;
        stage.Ads.Rewarded.LoadIfNecessary();
        stage.StepUntil(() => mediation.IsInitialized);
        Assert.True(AdConsent.UserConsent);

        AdConsent.UserConsent = false;
        Assert.True(mediation.Privacy.DoNotSell);
        AdConsent.UserConsent = true;
        Assert.Equal((hasConsent, doNotSell), mediation.Privacy);
    }

    [Theory]
    [InlineData(true, "x", "1011", false)]
    [InlineData(true, "x", "1101", true)]
    [InlineData(true, "x", "11", true)]
    [InlineData(true, "", "0000", false)]
    [InlineData(false, "x", "0000", false)]
    public void Tracking_needs_three_purposes(bool applies, string tcString, string purposes, bool declines) =>
        Assert.Equal(declines, new TcfConsent(applies, tcString, purposes).DeclinesTracking());

    static void Tap(AdStage stage, string name)
    {
        var target = new WalkTarget(name);
        stage.StepUntil(() => target.WhyNotReachable() is null);
        stage.Click(target.Point);
    }

    sealed class TrackingAsk : ITrackingAsk
    {
        public bool WasAsked { get; private set; }
        public bool CanAttemptAuthorize => !WasAsked;
        public bool Refused => false;

        public Task AuthorizeAsync(CancellationToken cancel) => Task.FromResult(WasAsked = true);
    }
}
