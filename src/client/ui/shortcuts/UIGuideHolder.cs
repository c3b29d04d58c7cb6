using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Covers the screen while the player is held at a button: a click over that button acts as the button, all others are lost.</summary>
public sealed class UIGuideHolder : UIWidget, ITakesClick
{
    // Counts the holds: a click may lead to the next one, which must not end with this one.
    private int _hold;

    public GuideEffect? GuideEffect { get; private set; }

    private UIORVEKButton? HeldButton => GuideEffect.OrNull()?.GetGuideButton() is { IsActive: true } button ? button : null;

    public void SetData(GuideEffect guideEffect)
    {
        GuideEffect = guideEffect;
        _hold++;
    }

    void ITakesClick.OnClick(Finger finger)
    {
        if (GuideEffect is not { } effect || HeldButton is not { } button)
            return;
        if (!Catches(effect, button, finger.Point))
        {
            IndicatorManager.Instance.Nudge();
            return;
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
        if (HeldButton is null)
            IndicatorManager.Instance.DeactiveGuideHolder();
    }

    protected override void OnDeactivated() => GuideEffect = null;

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
