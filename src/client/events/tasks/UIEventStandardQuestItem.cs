using Engine;

namespace Verdanth;

/// <summary>A quest of an event in its list.</summary>
public sealed class UIEventStandardQuestItem : UIWidget
{
    private Label? _txtmQuestDesc;
    private Picture? _icon;
    private Slider? _bar;
    private SceneObject? _fxCanReceive;
    private AlphaGroup? _dimmed;
    private UIBaseItemList? _rewardItems;
    private UIQuestButtonGroup? _uiQuestButtonGroup;

    public void SetData(QuestAttainment quest, QuestButtonActionsParam actions, ReddotHandler reddot)
    {
        _txtmQuestDesc.SetTextSafe(quest.Desc);
        _txtmQuestDesc.SetColorSafe(QuestResource.Instance.GetValueColor(quest.State));
        _icon.SetSpriteSafe(EventResource.Instance.GetQuestIcon(quest));
        _bar.SetValueSafe(quest.Share);
        _fxCanReceive.SetActiveSafe(quest.IsCompelete);
        if (_dimmed.IsAlive())
            _dimmed.Alpha = quest.IsRewareded ? 0.55f : 1;
        _rewardItems.ShowRewards(quest.RewardStuffParams);
        actions.AddAction(QuestButtonActionsParam.ButtonState.Complete, _rewardItems.PlayTrails);
        _uiQuestButtonGroup.OrNull()?.SetData(quest, actions, reddot);
    }
}
