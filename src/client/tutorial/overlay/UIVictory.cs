using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The story's victory: a banner with what was won, which then flies to where it is counted. A touch sends it off early.</summary>
public sealed class UIVictory : UIWidget, IStaysInTutorial, ITakesClick
{
    private const double LeastSeconds = 1.2;
    private const double MostSeconds = 3.6;
    private const double FlightSeconds = 1.1;

    [Required]
    private UIBaseItemList _spoils = null!;

    [Required]
    private TweenPlayer _leaves = null!;
    private bool _isTouched;

    /// <summary>Ends when the last thing has arrived.</summary>
    public static async Task Show(IEnumerable<IStuff> spoils, CancellationToken token)
    {
        var canvas = UIManager.Instance.TutorialCanvas.Owner;
        if (await UIManager.Instance.CreateAsync<UIVictory>(nameof(UIVictory), canvas).WaitAsync(token) is not { } banner)
            return;
        try
        {
            banner._spoils.ShowRewards(QuestRewards.Of(spoils));
            var shownAt = GameClock.Time;
            await Wait.Seconds((float)LeastSeconds, token);
            await Wait.Until(() => banner._isTouched || GameClock.Time - shownAt > MostSeconds, token);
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
