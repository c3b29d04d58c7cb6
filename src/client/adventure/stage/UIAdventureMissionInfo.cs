namespace Verdanth;

/// <summary>
/// The three missions of a stage. In the fight, the star of a missed mission goes out, and a tap shows the missions' texts.
/// </summary>
public sealed class UIAdventureMissionInfo : UIWidget
{
    [Required]
    private SceneObject _heroSurviveMissionStar,
        _challengeSecMissionStar,
        _inStageMissionInfoPanel;

    [Required]
    private Label _challengeSecMissionTxt;

    [Required]
    private UIORVEKButton _missionInfoBtn;

    private List<SceneObject> _stars = [];

    /// <summary>Shows the missions as they are before the fight.</summary>
    public void Show(AdventureAreaDataExtension area)
    {
        _heroSurviveMissionStar.Active = true;
        _inStageMissionInfoPanel.Active = true;
        ShowSecondsLeft(area.Row.ChallengeSec);
    }

    /// <summary>Updates the missions during the fight. Their texts are hidden at first, to keep the field free.</summary>
    public void Run(AdventureFieldContext stage, Lifetime until)
    {
        _inStageMissionInfoPanel.Active = false;
        var expiry = stage.StartTime.AddSeconds(stage.Area.Row.ChallengeSec);
        Util.PeriodicCall(Count, 0.25f).EndWith(until);
        TroopManager
            .Instance.OnTroopDespawned.AddListener(troop =>
            {
                if (!stage.MyTroops.Slots.Exists(slot => slot.ObjectId == troop.ObjectId))
                    return;
                _heroSurviveMissionStar.Active = false;
                CountStars();
            })
            .EndWith(until);

        // The time stops when the last enemy has no soldiers left, not when its troop leaves the field.
        void Count()
        {
            if (stage.Enemies.Slots.Exists(static slot => slot.FieldObjectTroop is { CurrentSoldierCount: > 0 }))
                ShowSecondsLeft((int)Math.Ceiling((expiry - TimeUtil.Now).TotalSeconds));
        }
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _missionInfoBtn.OnClick.Listen(_disposables, () => _inStageMissionInfoPanel.Active = !_inStageMissionInfoPanel.Active);
    }

    private void ShowSecondsLeft(int seconds)
    {
        _challengeSecMissionStar.Active = seconds > 0;
        _challengeSecMissionTxt.Text = StringUtil.FormatUI("Adventure_InStage_Missioninfo_ChallengeSec", Math.Max(0, seconds));
        CountStars();
    }

    private void CountStars() => _stars.ShowFirst(1 + (_heroSurviveMissionStar.Active ? 1 : 0) + (_challengeSecMissionStar.Active ? 1 : 0));
}
