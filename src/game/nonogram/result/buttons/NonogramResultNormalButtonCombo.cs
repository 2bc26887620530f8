using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The next level with its toll, and the key that leads home.</summary>
public sealed class NonogramResultNormalButtonCombo : Component
{
    [TemplateField] NonogramHomeButtonView _subButton = null!;
    [TemplateField] UIIcon _costIcon = null!;
    [TemplateField] LText _costLabel = null!;

    /// <returns>Where the home key leads.</returns>
    public NonogramGameExitMode FillContent(
        Money nextLevelCost, Sprite costIcon, UserData userData, IQuestProgressibleResolver questProgressible)
    {
        _costIcon.Sprite = costIcon;
        _costLabel.SetText(nextLevelCost.Amount);
        FillSubButton(userData.PremiumCatGathering, questProgressible);
        return _subButton.Mode;
    }

    public bool IsSubButton(Clickable clickable) => clickable.SceneObject.GetUp<NonogramHomeButtonView>() == _subButton;

    void FillSubButton(PremiumCatGatheringModel gathering, IQuestProgressibleResolver quests)
    {
        if (gathering.Any(out CatType cat) && gathering.IsFull())
            _subButton.Fill_PremiumCatGathering(cat);
        else if (!quests.Resolve(out QuestProgressibleType progressibleType))
            _subButton.Fill_Default();
        else if (progressibleType == QuestProgressibleType.NewCat)
            _subButton.Fill_NewCat();
        else
            _subButton.Fill_InteriorShop(
                mainMission: quests.ResolveMissionRequesterOfAffordableRequirement()?.IsPremium() != true);
    }
}
