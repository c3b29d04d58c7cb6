using System.Numerics;

namespace Verdanth;

/// <summary>The game's title, which grows and fades in when the game starts.</summary>
public sealed class SplashScreen : Component
{
    private const double GrowSeconds = 0.2;
    private const float FirstScale = 0.86f;

    private static SplashScreen? _shown;

    private readonly TweenSlot _growing = new();

    /// <summary>True when no title is being animated.</summary>
    public static bool IsFinished => !_shown.IsAlive() || !_shown._growing.IsBusy;

    protected override void OnActivated()
    {
        // After a restart the title is on the screen already, as a part of the loading scene.
        if (GameStarter.HasRestarted)
            return;
        _shown = this;
        var group = Find<AlphaGroup>() ?? Owner.Add<AlphaGroup>();
        _growing.Start(() => Tween.Float(Shown, () => group.Alpha, Set, 1, GrowSeconds).Ease(Ease.OutCubic).OnRealTime().From(0));

        void Set(float part)
        {
            group.Alpha = part;
            var scale = FirstScale + (1 - FirstScale) * part;
            Owner.LocalScale = new Vector3(scale, scale, 1);
        }
    }
}
