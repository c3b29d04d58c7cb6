/*
 * Presents the outcome of a stage, with the presence of clear data deciding between victory and
 * defeat. `Show` sets the pictures that have to load, waits for them within limits, activates the
 * widget and hands over to `SetWin` or `SetDefeat`. Each of these fills in its texts, plays its
 * opening animation and only then subscribes its buttons, so a tap during the animation starts
 * nothing. The subscriptions and waits are bound to the lifetime given to `Show`.
 */
namespace Verdanth;

/// <summary>Shows a victory with its stars, or a defeat with its reason. The buttons work once the opening animation has ended.</summary>
public sealed class UIAdventureStageResult : UIWidget
{
    /// <summary>
    /// Also waited after the last star, so with three stars the glints start 0.9 seconds after the
    /// first star appears.
    /// </summary>
    private const double SecondsBetweenStars = 0.3;

    private const string WayToTraining = "SelectDesignatedBuilding(InfantryTraining,InfantryTraining,AccelerateSoldierTraining)";
    private const string WayToCommanders = "GotoCommanderScene(LevelUp)";
    private static readonly Color Missed = Color.Parse("#79746E");
    private static readonly Color Met = Color.Parse("#f7f1e3");

    [Required]
    private SceneObject _winRoot,
        _loseRoot,
        _light,
        _firstClear,
        _anniHilationTxt,
        _timeLimitTxt;

    // After a victory, the leader of the first of the player's undefeated troops.
    [Required]
    private UICommanderRenderTexture _hero;

    // After a defeat, the leader of the enemies.
    [Required]
    private Picture _victor;

    [Required]
    private UIBaseItemList _firstClearRewards;

    // The heading of the rewards for the first victory. After a chapter's last stage it tells how the story goes on.
    [Required]
    private Label _firstClearTitle;

    // After a defeat, advice for the next attempt.
    [Required]
    private Label _advice;

    [Required]
    private UIORVEKButton _winCloseBtn,
        _againBtn,
        _nextBtn,
        _retryBtn,
        _exitBtn,
        _trainBtn,
        _commandersBtn;

    // Light that runs over the stars again and again.
    private TweenPlayer? _glints;
    /// <summary>
    /// `SetWin` walks the keys of `_missions` and looks each of them up in `_stamps`, so a mission
    /// with a label needs a stamp too. `TimeAttack` has to be among the labels, because its text is
    /// set directly.
    /// </summary>
    private Map<EAdventureClearFlag, Label> _missions = [];
    private Map<EAdventureClearFlag, SceneObject> _stamps = [];
    private List<SceneObject> _stars = [];

    public async Task Show(AdventureFieldStateMachine field, Lifetime until)
    {
        var enemies = field.Stage.Enemies;
        // Without a boss the first slot stands for the enemies, so the stage needs at least one
        // enemy slot in that case.
        _victor.Sprite = TroopFaces.OfCommander(NPCTroopsSettingData.LeaderOf(enemies.Boss ?? enemies.Slots[0]));
        _firstClearRewards.ShowRewards(field.Stage.Area.Row.FirstClearRewardList);
        var patience = new ScenePatience();
        // The victor's picture and the rewards are set before this wait so that it can cover them.
        // The widget opens when nothing is still coming or when the patience is over, whichever is
        // first, so a slow image cannot hold back the result.
        await Wait.Until(() => !ArePicturesComing() || patience.IsOver, until.Token);
        Owner.Active = true;
        _winRoot.Active = field.Stage.ClearData is not null;
        _loseRoot.Active = !_winRoot.Active;
        _light.Active = _winRoot.Active;
        _hero.Owner.Active = _winRoot.Active;
        SoundManager.Instance.OnBattleResult(_winRoot.Active);
        await (field.Stage.ClearData is { } clear ? SetWin(field, clear, until) : SetDefeat(field, until));
    }

    /// <summary>
    /// Runs again on each poll of the wait in `Show`. The sprites are announced anew each time, so
    /// one that is assigned during the wait is counted from the next poll on.
    /// </summary>
    private bool ArePicturesComing()
    {
        foreach (var picture in FindAllBelow<Picture>())
            Assets.Expect(picture.Sprite);
        return Assets.HurryExpected();
    }

    private async Task SetWin(AdventureFieldStateMachine field, SC_ADVENTUREAREA_CLEAR clear, Lifetime until)
    {
        var (stage, next) = (field.Stage, field.GetNextArea());
        _nextBtn.Owner.Active = next is not null;
        // Another attempt is offered only while stars are missing: with three star objects, a
        // clear with two stars shows the button and one with three hides it.
        _againBtn.Owner.Active = clear.starCount < _stars.Count;
        var token = until.Token;
        var mine = stage.MyTroops.OrganizedSlots.ToList();
        // If all of the player's troops are defeated, the first organized slot is used. If there
        // is no slot or no placement, the commander's id becomes 0.
        var first = mine.Find(static slot => slot.FieldObjectTroop is { IsDefeated: false }) ?? mine.FirstOrDefault();
        var leader = first?.Placement?.PrimaryCommanderId ?? 0;
        _hero.SetCommander(CommanderManager.Instance.GetCommander(leader));
        _missions[EAdventureClearFlag.TimeAttack].Text = StringUtil.FormatUI(
            "Adventure_InStage_Missioninfo_ChallengeSec",
            stage.Area.Row.ChallengeSec
        );
        foreach (var (mission, text) in _missions)
        {
            // The mission's enum number is a bit position, and the shift is done before the `&`.
            // With a flag of 5, binary 101, missions 0 and 2 are met and mission 1 is missed.
            var isMet = (clear.starClearFlag & 1 << (int)mission) != 0;
            text.Color = isMet ? Met : Missed;
            _stamps[mission].Active = isMet;
        }
        _firstClear.Active = stage.IsFirstCleared;
        _firstClearTitle.Text = AdventureManager.Instance.GetClosingTale(stage.Area) ?? StringUtil.FormatUI("Adventure_FirstClear");
        // Puts out all stars before the opening animation, so that the loop below can light them
        // one by one.
        _stars.ShowFirst(0);
        // When `until` ends during the animation, this wait is cancelled and the buttons below are
        // never subscribed.
        await PlayAnim("WinOpen").WaitAsync(token);
        _hero.RaiseWeapon();
        if (next is not null)
            _nextBtn.OnClick.Listen(until, () => field.Challenge(next).Forget());
        _againBtn.OnClick.Listen(until, () => field.Challenge(stage.Area).Forget());
        _winCloseBtn.OnClick.Listen(until, () => LeaveStage("WinClose"));
        // The buttons are already subscribed here, so the player can move on without waiting for
        // the stars.
        for (var count = 1; count <= clear.starCount; count++)
        {
            _stars.ShowFirst(count);
            SoundManager.Instance.PlaySound("commander_star");
            await Wait.Seconds(SecondsBetweenStars, token);
        }
        _glints?.Play().Forget();
    }

    private async Task SetDefeat(AdventureFieldStateMachine field, Lifetime until)
    {
        // Null when no defeat data has been stored; then neither reason is shown.
        var reason = field.Stage.DefeatData?.defaultType;
        _anniHilationTxt.Active = reason == EAdventureDefaultType.Annihilation;
        _timeLimitTxt.Active = reason == EAdventureDefaultType.TimeLimit;
        // The advice depends on whether the player gave orders in the fight, not on the reason of
        // the defeat.
        _advice.Text = StringUtil.FormatUI(field.Stage.HasGivenOrders ? "Adventure_AdviceArmy" : "Adventure_AdviceCharge");
        await PlayAnim("LoseOpen").WaitAsync(until.Token);
        _retryBtn.OnClick.Listen(until, () => field.Challenge(field.Stage.Area).Forget());
        _exitBtn.OnClick.Listen(until, () => LeaveStage("LoseClose"));
        _trainBtn.OnClick.Listen(until, static () => AdventureFieldStateMachine.Prepare(WayToTraining).Forget());
        _commandersBtn.OnClick.Listen(until, static () => AdventureFieldStateMachine.Prepare(WayToCommanders).Forget());
    }

    // Leaves before the closing animation, so that no other stage opens if the player has just tapped a button for one.
    private void LeaveStage(string animation)
    {
        AdventureFieldStateMachine.Leave();
        PlayAnim(animation).Forget();
    }
}
