using System.Numerics;

namespace Verdanth;

/// <summary>
/// Covers the screen while the player may press only one button. A click on that button gets through, and all others are lost. The rest of
/// the screen is darkened.
/// </summary>
public sealed class UIGuideHolder : UIWidget, ITakesClick
{
    // How long the screen takes to darken.
    private const float DuskSeconds = 0.3f;

    // How long the screen takes to brighten again. It begins slowly, since the next button to press often follows at once.
    private const double DawnSeconds = 0.6;

    // The gap between the button and the darkened part of the screen, in canvas units.
    private const float Margin = 18;

    // The width of the light around a place on the map, in widths of that place. So the light's soft rim begins around what stands there.
    private const float PoolWidthFactor = 2.2f;

    // The dark areas around the button.
    [Required]
    private SceneObject _left,
        _right,
        _below,
        _above;

    // The soft edge of the darkened part of the screen: `_rim` around a button, `_pool` around a place on the map. Only one is shown.
    [Required]
    private SceneObject _rim,
        _pool;

    [Required]
    private AlphaGroup _dusk;
    private readonly TweenSlot _brightening = new();

    // Counts the calls of `SetData`. If a click has raised this number, the guide already points at the next button, so the cover stays.
    private int _holdCount;

    public GuideEffect? GuideEffect { get; private set; }

    private UIORVEKButton? HeldButton => GuideEffect.OrNull()?.GetGuideButton() is { IsActive: true } button ? button : null;

    // Whether the button's window still waits for its pictures. Until they are there, nothing is darkened, and no click gets through.
    private bool IsComing => GuideEffect.OrNull()?.Owner.Rect?.Canvas is { IsComing: true };

    public void SetData(GuideEffect guideEffect)
    {
        GuideEffect = guideEffect;
        _holdCount++;
        _brightening.Kill();
        // Puts the dark areas beside the cover: they still fade when the cover has been switched off.
        _dusk.Owner.SetParent(Owner.Parent, keepWorld: false);
        _dusk.Owner.SiblingIndex = 0;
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
        var hold = _holdCount;
        ((ITakesClick)button).OnClick(finger);
        effect.OnClickedGuideButton.Raise(effect);
        if (hold == _holdCount)
            IndicatorManager.Instance.DeactiveGuideHolder();
    }

    // Uncovers the screen when the button to press is gone, since the player could not go on otherwise.
    protected override void OnLateFrame()
    {
        if (HeldButton is not { } button)
        {
            IndicatorManager.Instance.DeactiveGuideHolder();
            return;
        }
        var step = TimeUtil.UnscaledDeltaTime / DuskSeconds;
        if (GuideEffect!.KeepsLight || IsComing)
        {
            _dusk.Alpha = Math.Max(0, _dusk.Alpha - step);
            return;
        }
        _dusk.Alpha = Math.Min(1, _dusk.Alpha + step);
        // An effect with a scale of its own is a ring around a place on the map: see `IndicatorManager`.
        var isPlace = GuideEffect.EffectScale != Vector3.One;
        _rim.Active = !isPlace;
        _pool.Active = isPlace;
        var area = button.RectTransform.OnScreen;
        var lit = isPlace
            ? Area.Around(area.Centre, new Vector2(PoolWidthFactor * Math.Max(area.Width, area.Height)))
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
        // The pool of light keeps its round shape beyond the screen's edge.
        Span(_pool, lit.Min / Screen.Size, lit.Max / Screen.Size);
    }

    private static void Span(SceneObject part, Vector2 min, Vector2 max)
    {
        var rect = part.MakeRect();
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
    }

    protected override void OnDeactivated()
    {
        GuideEffect = null;
        _brightening.Start(() =>
            Tween.Float(Life, () => _dusk.Alpha, alpha => _dusk.Alpha = alpha, 0, DawnSeconds).Ease(Ease.InQuad).OnRealTime()
        );
    }

    // If the guide points at a balloon with goods to collect, returns any such balloon under the finger: the player may begin with any of
    // them.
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

    // Returns another way to close the window: its close or back button. Null when the finger is not on that, or when the guide's button
    // does more than close.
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
