using DataCenter;

namespace Verdanth;

/// <summary>
/// The banner after the tutorial's battle, with what was won. Then the rewards fly to their counters; a touch lets them fly earlier.
/// </summary>
public sealed class UIVictory : UIWidget, IStaysInTutorial, ITakesClick
{
    private const double MinShownSeconds = 1.2;
    private const double MaxShownSeconds = 3.6;
    private const double FlightSeconds = 1.1;

    [Required]
    private UIBaseItemList _spoils;

    [Required]
    private TweenPlayer _leaves;
    private bool _isTouched;

    /// <summary>Shows the banner. Ends when the last reward has arrived at its counter.</summary>
    public static async Task Show(IEnumerable<IStuff> spoils, CancellationToken token)
    {
        var canvas = UIManager.Instance.TutorialCanvas.Owner;
        if (await UIManager.Instance.CreateAsync<UIVictory>(nameof(UIVictory), canvas).WaitAsync(token) is not { } banner)
            return;
        try
        {
            banner._spoils.ShowRewards(QuestRewards.Of(spoils));
            var shownAt = GameClock.Time;
            await Wait.Seconds((float)MinShownSeconds, token);
            await Wait.Until(() => banner._isTouched || GameClock.Time - shownAt > MaxShownSeconds, token);
            banner._spoils.PlayTrails();
            banner._leaves.Play().Forget();
            await Wait.Seconds((float)FlightSeconds, token);
        }
        finally
        {
            if (!IsExiting && !banner.IsDead)
                banner.Close();
        }
    }

    void ITakesClick.OnClick(Finger finger) => _isTouched = true;
}
