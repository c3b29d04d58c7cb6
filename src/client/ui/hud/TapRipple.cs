using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows a ring that spreads on the ground under a finger. So city and map respond to a touch even where there is nothing to select.
/// </summary>
public sealed class TapRipple : Component
{
    private const double Seconds = 0.35;
    private const float FirstScale = 0.3f;

    [Required]
    private Picture _ring;
    private readonly TweenSlot _spread = new();

    protected override void OnActivated() => Fingers.Pressed.Listen(Use, Spread);

    private void Spread(Finger finger)
    {
        if (finger.BeganOverUi || Owner.Rect is not { } ground)
            return;
        _spread.Kill();
        _ring.Rect.Offset = ground.FromScreen(finger.Point);
        _ring.Owner.Active = true;
        _spread.Start(() => Tween.Float(Use, static () => 0, Show, 1, Seconds).Ease(Ease.OutQuad)).OnEnd(() => _ring.Owner.Active = false);
    }

    private void Show(float part)
    {
        _ring.Owner.LocalScale = new Vector3(new Vector2(float.Lerp(FirstScale, 1, part)), 1);
        _ring.Color = Color.White with { A = 1 - part * part };
    }
}
