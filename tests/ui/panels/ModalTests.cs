using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class ModalTests : PanelFixture
{
    static readonly ModalForm _question = ModalForm.Notice(TextForm.Literal("Tea?"));
    static readonly Address _picture = AddressUtils.Of("SamplePicture");

    ModalOpener Modals => Stage.Get<ModalOpener>();

    IReadOnlyList<PanelFrame> Frames => Popups.Frames;

    SceneObject Top => Frames[^1].Panel.SceneObject;

    [Theory]
    [InlineData("YesButton", true)]
    [InlineData("NoButton", false)]
    [InlineData("Escape", false)]
    [InlineData("beside it", false)]
    [InlineData("code", false)]
    public void Every_way_out_answers(string way, bool isYes)
    {
        int yeses = 0;
        Task<bool> answer = Ask(_question.OnYes(() => yeses++));

        switch (way)
        {
            case "Escape": Stage.Tap(Key.Escape); break;
            case "beside it": Stage.Click(new Vector2(270, 40)); break;
            case "code": Top.ExitNearest(); break;
            default: Stage.Click(Part(way)); break;
        }
        Stage.Pass(0.5);

        Assert.True(answer.IsCompleted);
        Assert.Equal((isYes, isYes ? 1 : 0), (Stage.Finish(answer), yeses));
        Assert.Empty(Frames);
    }

    [Theory]
    [InlineData("news", true)]
    [InlineData("the player's own question", true)]
    [InlineData("any other question", null)]
    [InlineData("a price", null)]
    [InlineData("a yes that gives up", false)]
    public void A_key_gives_only_an_answer_that_costs_nothing(string kind, bool? isYes)
    {
        ModalForm form = kind switch
        {
            "news" => _question.HideNo(),
            "the player's own question" => _question.YesByKey(),
            "a price" => _question.YesGold_NoLater(new Gold(45)),
            "a yes that gives up" => _question.YesByKey().YesGivesUp(),
            _ => _question,
        };
        foreach (Key key in new[] { Key.Enter, Key.Space })
        {
            Task<bool> answer = Ask(form);
            Stage.Tap(key);
            Stage.Pass(0.5);

            Assert.Equal(isYes, answer.IsCompleted ? Stage.Finish(answer) : (bool?)null);
        }
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Escape)]
    public void A_key_that_meets_news_just_as_it_comes_up_does_not_close_it(Key key)
    {
        Task<bool> answer = Modals.PromptAsync(_question.HideNo());
        Stage.StepUntil(() => Frames is [{ IsEmpty: false }]);
        Stage.Pass(0.3);
        Stage.Tap(key);
        Stage.Pass(0.5);
        Assert.False(answer.IsCompleted);

        Stage.Tap(key);
        Stage.Pass(0.5);
        Assert.True(answer.IsCompleted);
    }

    [Fact]
    public void The_key_that_has_opened_news_does_not_close_it_with_the_next_press_however_long_it_was_held()
    {
        Stage.Send(new InputEvent(InputKind.KeyDown, Id: (int)Key.Space));
        Task<bool> answer = Ask(_question.HideNo());
        Stage.Pass(1);
        Stage.Send(new InputEvent(InputKind.KeyUp, Id: (int)Key.Space));
        Stage.Pass(0.3);
        Stage.Tap(Key.Space);
        Stage.Pass(0.5);
        Assert.False(answer.IsCompleted);

        Stage.Tap(Key.Space);
        Assert.True(answer.IsCompleted);
    }

    [Theory]
    [InlineData("beside it", 0, false)]
    [InlineData("NoButton", 0, false)]
    [InlineData("NoButton", 0.7, false)]
    [InlineData("NoButton", 0, true)]
    public void The_second_click_of_a_pair_means_what_the_first_has_hit(string place, double heldSeconds, bool restsBelow)
    {
        Ask(_question);
        Vector2 point = place == "beside it" ? new(270, 40) : UIStage.CenterOf(Part(place));
        Stage.Click(point);
        UIHitArea key = Stage.Add<UIHitArea>(1080, 1920, Stage.Root.PanelRoot);
        key.raycastTarget = true;
        key.SceneObject.Add<Clickable>().OnClick += _ => Modals.PromptAsync(_question).Forget();
        if (restsBelow) key.SceneObject.Add<HandRest>();
        Stage.Pass(1);

        ClickTwice();
        Stage.Pass(0.4);
        Assert.Single(Frames);

        ClickTwice();
        Stage.Pass(0.5);
        Assert.Empty(Frames);

        void ClickTwice()
        {
            for (int click = 0; click < 2; click++)
            {
                Stage.Press(point);
                Stage.Pass(heldSeconds);
                Stage.Release(point);
                if (click == 0) Stage.Pass(0.4);
            }
        }
    }

    [Fact]
    public void Whoever_zooms_where_a_question_was_closed_has_stopped_clicking()
    {
        Ask(_question);
        Vector2 point = UIStage.CenterOf(Part("NoButton"));
        UIHitArea area = Stage.Add<UIHitArea>(1080, 1920, Stage.Root.PanelRoot);
        area.raycastTarget = true;
        int clicks = 0;
        area.SceneObject.Add<Clickable>().OnClick += _ => clicks++;
        Stage.Click(point);
        Stage.Pass(1);

        Stage.Send(new InputEvent(InputKind.Pinch, new(0.1f, 0)));
        Stage.Pass(0.1);
        Stage.Click(point);
        Stage.Pass(0.1);

        Assert.Equal(1, clicks);
    }

    [Fact]
    public void The_end_of_the_session_cancels_the_question()
    {
        Task<bool> answer = Ask(_question);
        Stage.Scopes.CloseHome();
        Stage.Step();

        Assert.True(answer.IsCanceled);
    }

    [Fact]
    public void A_yes_whose_callback_closes_the_dialog_is_still_a_yes()
    {
        Task<bool> answer = Ask(_question.OnYes(() => Top.ExitNearest()));
        Stage.Click(Part("YesButton"));

        Assert.True(Stage.Finish(answer));
    }

    [Fact]
    public void Of_two_questions_only_the_upper_is_answered()
    {
        Task<bool> lower = Ask(_question), upper = Ask(_question);
        Stage.Click(Part("YesButton"));
        Stage.Pass(0.5);

        Assert.True(Stage.Finish(upper));
        Assert.False(lower.IsCompleted);
    }

    [Fact]
    public void A_pooled_dialog_forgets_its_last_question()
    {
        int yeses = 0;
        Ask(_question.YesGold_NoLater(new Gold(45)).OnYes(() => yeses++));
        SceneObject first = Top;
        (ButtonColorSet? yes, ButtonColorSet? no) = Looks();
        Assert.Equal(["By the way", "Tea?", "Later", "45"], Texts());
        Close();

        Ask(_question.YesGivesUp());
        Assert.Same(first, Top);
        Assert.Equal((no, yes), Looks());
        Assert.Equal(["By the way", "Tea?", "Cancel", "OK"], Texts());
        Assert.False(Part("YesButton").FindDeep("Icon")!.SceneObject.ActiveSelf);
        Stage.Click(Part("YesButton"));
        Stage.Pass(0.5);

        Ask(_question);
        Assert.Equal((yes, no), Looks());
        Assert.Equal(0, yeses);
    }

    [Fact]
    public void Content_and_colours_go_with_the_dialog_that_had_them()
    {
        IModal modal = Stage.Finish(Modals.OpenAsync(_question, _picture));
        UIRibbon ribbon = modal.SceneObject.GetDown<UIRibbon>()!;
        RibbonColorSet own = ribbon.ResolveColors();
        RibbonColorSetSO sky = B.LoadSync<RibbonColorSetSO>(AddressUtils.Of("SkyRibbon"))!;
        modal.SceneObject.Get<ModalPopup_Content>()!.SetTitleRibbonColors(sky);
        Close();

        Assert.Same(modal, Stage.Finish(Modals.OpenAsync(_question, _picture)));
        Assert.Equal(own, ribbon.ResolveColors());
        Assert.Equal(1, Part("Container").ChildCount);
    }

    [Fact]
    public void An_exit_of_a_parked_dialog_is_ignored()
    {
        Ask(_question);
        SceneObject dialog = Top;
        Close();
        dialog.ExitNearest();
        Stage.Pass(0.5);

        Ask(_question);
        Ask(_question);
        Assert.Equal(2, Frames.Count(frame => !frame.IsEmpty));
    }

    [Fact]
    public void A_flow_that_tidies_up_after_its_dialog_was_closed_does_not_close_it_again()
    {
        IModal dialog = Stage.Finish(Stage.Get<ModalOpener>().OpenAsync(ModalForm.Notice(TextForm.Literal("Tea?"))));
        Task flow = TidyUpAsync();
        CloseAsync().Forget();
        Stage.Pass(1);

        Assert.True(flow.IsCompletedSuccessfully);
        Assert.Empty(Popups.Frames);
        Assert.True(dialog.SceneObject.OnExitAsync().IsCompletedSuccessfully);

        async Task TidyUpAsync()
        {
            await dialog.WaitForInputAsync();
            dialog.SceneObject.ExitUnlessLeft();
        }

        async Task CloseAsync()
        {
            await Wait.Frame();
            dialog.SceneObject.ExitNearest();
        }
    }

    [Fact]
    public void A_form_that_cannot_be_shown_gives_its_frame_back()
    {
        Task<bool> answer = Ask(_question.Yes(3).YesGivesUp());

        Assert.Throws<InvalidOperationException>(() => Stage.Finish(answer));
        Assert.Empty(Frames);
    }

    [Fact]
    public void Escape_with_nothing_open_asks_whether_to_quit_unless_that_is_locked()
    {
        using (Stage.Get<QuitPopupLock>().Lock()) Stage.Tap(Key.Escape);
        Assert.Empty(Frames);

        Stage.Tap(Key.Escape);
        Stage.Pass(0.6);
        Assert.Contains("Leave the tower for now?", Texts());
        Assert.False(Part("Ribbon").IsActive);
        Assert.False(Stage.Session.WantsToQuit);

        Stage.Click(Part("YesButton"));
        Assert.True(Stage.Session.WantsToQuit);
    }

    Task<bool> Ask(ModalForm form)
    {
        Task<bool> answer = Modals.PromptAsync(form);
        Stage.Pass(0.6);
        return answer;
    }

    void Close()
    {
        Top.ExitNearest();
        Stage.Pass(0.5);
    }

    Node Part(string name) => Top.Node.FindDeep(name)!;

    (ButtonColorSet?, ButtonColorSet?) Looks() => (LookOf("YesButton"), LookOf("NoButton"));

    ButtonColorSet? LookOf(string button) => Part(button).SceneObject.Get<UIButtonGraphic>()!.ColorSet;

    IEnumerable<string> Texts()
    {
        List<LText> labels = [];
        Top.GetAllDown(labels, Search.ActiveAndEnabled);
        return labels.Select(label => label.ShownText.Replace('\n', ' '));
    }
}
