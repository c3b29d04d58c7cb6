/*
 * Fills the shared parts of a quest row from one quest. Derived rows call Show from their own
 * SetData, and Show hands the quest, actions and badge on to the button group, which chooses the
 * button.
 */
namespace Verdanth;

/// <summary>A quest in a list: what it asks, how far it is, what it pays, and its button.</summary>
public abstract class UIQuestItemBase : UIWidget
{
    private Label? _txtmQuestDesc;
    private Picture? _icon;
    private Slider? _bar;
    private SceneObject? _fxCanReceive;
    private AlphaGroup? _dimmed;
    private UIBaseItemList? _rewardItems;
    private UIQuestButtonGroup? _uiQuestButtonGroup;

    public void PlayRewardTrail() => _rewardItems.PlayTrails();

    protected void Show(QuestAttainment quest, Sprite? icon, QuestButtonActionsParam? actions, ReddotHandler? reddot)
    {
        _txtmQuestDesc.SetTextSafe(quest.Desc);
        _txtmQuestDesc.SetColorSafe(QuestResource.Instance.GetValueColor(quest.State));
        _icon.SetSpriteSafe(icon);
        _bar.SetValueSafe(quest.Share);
        _fxCanReceive.SetActiveSafe(quest.IsCompelete);
        // Writes 1 as well as 0.55, so a row reused for an unclaimed quest does not stay dimmed.
        if (_dimmed.IsAlive())
            _dimmed.Alpha = quest.IsRewareded ? 0.55f : 1;
        _rewardItems.ShowRewards(quest.RewardStuffParams);
        _uiQuestButtonGroup.OrNull()?.SetData(quest, actions, reddot);
    }
}
