using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Covers the screen while the player is held at a button: a click over that button acts as the button, all others are lost. What rests
/// meanwhile lies in the dusk.
/// </summary>
public sealed class UIGuideHolder : UIWidget, ITakesClick
{
    private const float DuskSeconds = 0.3f;
    private const float Margin = 18;

    // How much wider than a place the light on it is, so that its soft rim begins around what stands there.
    private const float PoolShare = 2.2f;

    /// <summary>To the left and right of the button, below and above it.</summary>
    [Required]
    private SceneObject _left = null!,
        _right = null!,
        _below = null!,
        _above = null!;

    /// <summary>The soft rim around the button, which leaves its middle clear; around a place of the map it is a pool of light.</summary>
    [Required]
    private SceneObject _rim = null!,
        _pool = null!;

    [Required]
    private AlphaGroup _dusk = null!;

    // Counts the holds: a click may lead to the next one, which must not end with this one.
    private int _hold;

    public GuideEffect? GuideEffect { get; private set; }

    private UIORVEKButton? HeldButton => GuideEffect.OrNull()?.GetGuideButton() is { IsActive: true } button ? button : null;

    // Its window still waits for pictures: there is nothing to light yet, and nothing to touch.
    private bool IsComing => GuideEffect.OrNull()?.Owner.Rect?.Canvas is { IsComing: true };

    public void SetData(GuideEffect guideEffect)
    {
        GuideEffect = guideEffect;
        _hold++;
        _dusk.Alpha = 0;
    }

    void ITakesClick.OnClick(Finger finger)
    {
        if (GuideEffect is not { } effect || HeldButton is not { } button || IsComing)
            return;
        if (!Catches(effect, button, finger.Point))
        {
            if ((FindBubble(effect, finger.Point) ?? FindWayOut(button, finger.Point)) is not { } alike)
            {
                IndicatorManager.Instance.Nudge();
                return;
            }
            button = alike;
        }
        var hold = _hold;
        ((ITakesClick)button).OnClick(finger);
        effect.OnClickedGuideButton.Raise(effect);
        if (hold == _hold)
            IndicatorManager.Instance.DeactiveGuideHolder();
    }

    // Nobody is held at a button that is gone.
    protected override void OnLateFrame()
    {
        if (HeldButton is not { } button)
        {
            IndicatorManager.Instance.DeactiveGuideHolder();
            return;
        }
        _dusk.Alpha = GuideEffect!.KeepsLight || IsComing ? 0 : Math.Min(1, _dusk.Alpha + TimeUtil.UnscaledDeltaTime / DuskSeconds);
        // A glow whose size is told is a ring: see `IndicatorManager`.
        var isPlace = GuideEffect.EffectScale != Vector3.One;
        _rim.Active = !isPlace;
        _pool.Active = isPlace;
        var area = button.RectTransform.OnScreen;
        var lit = isPlace
            ? Area.Around(area.Centre, new Vector2(PoolShare * Math.Max(area.Width, area.Height)))
            : area.Grown(Margin * UIManager.Instance.RootCanvas.Scale);
        var (min, max) = (
            Vector2.Clamp(lit.Min / Screen.Size, default, Vector2.One),
            Vector2.Clamp(lit.Max / Screen.Size, default, Vector2.One)
        );
        Span(_left, new(0, 0), new(min.X, 1));
        Span(_right, new(max.X, 0), new(1, 1));
        Span(_below, new(min.X, 0), new(max.X, min.Y));
        Span(_above, new(min.X, max.Y), new(max.X, 1));
        Span(_rim, min, max);
        // Its round shape holds beyond the screen's edge, too.
        Span(_pool, lit.Min / Screen.Size, lit.Max / Screen.Size);
    }

    private static void Span(SceneObject part, Vector2 min, Vector2 max)
    {
        var rect = part.MakeRect();
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
    }

    protected override void OnDeactivated() => GuideEffect = null;

    // Whoever is to take a harvest in may begin with any.
    private static UIORVEKButton? FindBubble(GuideEffect effect, Vector2 point)
    {
        if (!IsBubble(effect))
            return null;
        var bubbles = effect.FindAbove<Canvas>()?.FindAllBelow<GuideEffect>().Where(IsBubble) ?? [];
        return bubbles
            .Select(static one => one.GetGuideButton())
            .FirstOrDefault(button => button is { IsActive: true } && button.RectTransform.OnScreen.Contains(point));

        static bool IsBubble(GuideEffect one) =>
            one.GuideId.StartsWith(UIBuildingAcquireBalloonFloating.GuidePrefix, StringComparison.Ordinal);
    }

    // What the button only closes may be left by its cross or its arrow, too.
    private static UIORVEKButton? FindWayOut(UIORVEKButton button, Vector2 point)
    {
        var exit = button.FindAbove<UIWindowBase>()?.FindWayOutLike(button) ?? button.FindAbove<UIScene>()?.FindWayOutLike(button);
        return exit is { IsActive: true } && exit.RectTransform.OnScreen.Contains(point) ? exit : null;
    }

    private static bool Catches(GuideEffect effect, UIORVEKButton button, Vector2 point)
    {
        var area = button.RectTransform.OnScreen;
        var size = area.Size;
        if (effect.GetChildLargestSize)
            size = button.FindAllBelow<Picture>().Aggregate(Vector2.Zero, static (most, one) => Vector2.Max(most, one.Rect.OnScreen.Size));
        else if (effect.UseCustomSize && effect.CustomSize != default)
            size = effect.CustomSize * UIManager.Instance.RootCanvas.Scale;
        var away = Vector2.Abs(point - area.Centre);
        return away.X <= size.X / 2 && away.Y <= size.Y / 2;
    }
}
