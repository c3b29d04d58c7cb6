namespace Verdanth;

/// <summary>Shows what the player has collected: pictures with numbers rise from the building, and fly to the power counter.</summary>
public sealed class UIBalloonAnimation : UIFloatingTypeBase<Building>
{
    [Required]
    private List<UIWorkResult> _results;

    // Seconds from the tap until what was collected flies to its counter.
    private float _duration = 0.9f;

    public static void CreateBalloonAnimation(Building building, TimerJob job) =>
        UIFloatingManager.Instance.CreateFloating(EFloatingId.BuildingWorkResults, building, job.Results);

    protected override void UpdateProperty() =>
        _results.ShowEach(ParamList is [IReadOnlyList<WorkResult> results] ? results : [], static (icon, result) => icon.SetData(result));

    protected override void BindProperty(Lifetime until) =>
        until.Run(async token =>
        {
            var hold = GovernorManager.Instance.HoldGodPower();
            await Wait.Seconds(_duration, token);
            foreach (var result in _results.Where(static one => one.Owner.Active))
            {
                TrailEffectManager.Instance.PlayBurst("balloon_ani_end", result.Owner);
                TimeJobManager.Instance.CountPowerFrom(result.Owner);
            }
            hold.Dispose();
            Close();
        });
}
