/*
 * Fills one row of the mission list from a quest object and shows the button or mark that fits its
 * state. SetData may run again on the same item for another mission, so the listeners and the
 * sprite are tied to `_shown`, which it clears first. A tap then either starts the mission's
 * shortcut or claims the reward and raises the caller's signal.
 */
namespace Verdanth;

/// <summary>One mission of the pass, with the button that fits its state.</summary>
public sealed class UIEventBattlePassMissionItem : UIShopWidget
{
    [Required]
    private UIORVEKButton _btnProgress;

    [Required]
    private UIORVEKButton _btnComplete;

    [Required]
    private SceneObject _trPassPoint;
    private SceneObject? _rewarded,
        _specialMissionTag;
    private Label? _txtQuestName,
        _txtRewardPoint;
    private Picture? _imgMission;
    private Slider? _bar;

    public void SetData(BattlePassQuestAttainmentData mission, Signal<(SceneObject From, long Amount)> claimed)
    {
        _shown.Clear();
        Owner.Name = $"Mission_{mission.TemplateId}";
        _txtQuestName.SetTextSafe(mission.Name);
        _txtRewardPoint.SetTextSafe($"+{mission.RewardExpPoint}");
        _imgMission.ShowSprite(mission.IconResourcePath, _shown);
        _bar?.SetQuietly(mission.Share);
        _specialMissionTag.SetActiveSafe(mission.isDailySpecial);
        // A mission in progress with an empty ShortcutCommand shows neither button.
        _btnProgress.SetActiveSafe(mission.State == EQuestState.Progress && mission.ShortcutCommand.Length > 0);
        _btnComplete.SetActiveSafe(mission.State == EQuestState.Complete);
        _rewarded.SetActiveSafe(mission.State == EQuestState.Rewarded);
        _btnProgress.OnClick.Listen(_shown, () => GoToTask(mission).Forget());
        _btnComplete.OnClick.Listen(_shown, () => Claim().Forget());

        async Task Claim()
        {
            // The widget may die while the request runs; the signal is then skipped, since its
            // start object belongs to this widget.
            if (await BattlePassManager.Instance.ReqMissionReward(mission) && !IsDead)
                claimed.Raise((_trPassPoint, mission.RewardExpPoint));
        }
    }

    private static async Task GoToTask(BattlePassQuestAttainmentData mission)
    {
        await UISceneManager.Instance.OpenScene("DefaultScene");
        ShortcutManager.Instance.StartShortcut(mission.ShortcutCommand);
    }
}
