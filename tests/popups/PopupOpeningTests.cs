using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.Tests.UI;
using Lanternloft.UI;

namespace Lanternloft.Tests.Popups;

public sealed class PopupOpeningTests : PanelFixture
{
    [Theory]
    [InlineData(null)]
    [InlineData(RainbowPencilShortageChoice.Classic)]
    public void The_shortage_popup_answers_with_what_it_chose_or_else_with_close(RainbowPencilShortageChoice? choice)
    {
        BarePopup popup = Serve(Address.NotEnoughRainbowPencilPopup);
        Task<RainbowPencilShortageChoice> answer = Popups.OpenRainbowPencilShortageAsync(new RainbowPencil(2), default);
        Stage.Step(2);
        if (choice is { } made) popup.Args.Get<RainbowPencilShortageArgs>().Choice = made;
        Stage.Tap(Key.Escape);

        Assert.Equal(choice ?? RainbowPencilShortageChoice.Close, Stage.Finish(answer));
    }

    [Fact]
    public void A_skin_preview_closes_with_the_panel_of_its_button()
    {
        BarePopup preview = Serve(Address.SkinPreviewPopup);
        SceneObject panel = Attach();
        var button = Stage.Scopes.Home.InstantiateComponent<SkinPreviewButton>(new SceneObject("Look", panel.Node));
        Assert.Throws<InvalidOperationException>(button.Open);

        SkinKey skin = Enum.GetValues<TowerSkinKey>()[0];
        button.Set(SkinPreviewSource.PencilStore, skin);
        button.Open();
        Assert.Equal(0, preview.Args.Get<SkinPreviewArgs>().List.IndexOf(skin));

        panel.ExitNearest();
        Assert.Equal([true, true], Popups.Frames.Select(frame => frame.IsExiting));
    }

    BarePopup Serve(Address address)
    {
        var provider = new BarePopup();
        Stage.Scopes.Home.Resolve<Instantiator>().Add(address, provider);
        return provider;
    }

    sealed class BarePopup : IInstanceProvider
    {
        public ArgumentArray Args { get; private set; }

        public Task<SceneObject> ProvideDeactivatedAsync(InstanceRequest request)
        {
            Args = request.Args;
            return Task.FromResult(new SceneObject("Bare", request.Parent, active: false));
        }
    }
}
