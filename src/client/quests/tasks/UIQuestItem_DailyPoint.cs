namespace Verdanth;

/// <summary>A chest on the progress bar of the day's points.</summary>
public sealed class UIQuestItem_DailyPoint : UIWidget
{
    // The rewards are shown when the chest's opening is nearly over.
    private const double SecondsToRewards = 0.8 * 0.7;

    private Label? _txtmGoal;
    private UIQuestButtonGroup? _uiQuestButtonGroup;
    private TweenPlayer? _rewardAniamtor;
    private SceneObject? _fxOpen;

    public void SetData(QuestAttainment quest, QuestButtonActionsParam? actions, ReddotHandler? reddot)
    {
        _txtmGoal.SetTextSafe($"{quest.GoalAmount}");
        _uiQuestButtonGroup.OrNull()?.SetData(quest, actions, reddot);
    }

    /// <summary>
    /// Plays the chest's opening. Also ends when the window is closed meanwhile, so that the rewards are shown in any case.
    /// </summary>
    public async Task OnPlayReward()
    {
        if (IsDead || !IsActive || !_rewardAniamtor.IsAlive())
            return;
        _fxOpen.SetActiveSafe(true);
        _rewardAniamtor.Play().Forget();
        Audio.Play(Audio.Find("quest_chest"));
        await Wait.Seconds(SecondsToRewards, GameStarter.CancellationTokenOnGameExit);
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        _fxOpen.SetActiveSafe(false);
    }
}
