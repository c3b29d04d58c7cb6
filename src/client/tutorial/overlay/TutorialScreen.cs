using System.Numerics;

namespace Verdanth;

/// <summary>
/// Covers the game while the tutorial leads the player, and takes every touch. Only lines of speech, and the button at which the player is
/// held, are above it. It also has the clouds that hide a change of field, and the marker for things on the map.
/// </summary>
public sealed class TutorialScreen : Component
{
    // Seconds for which the tutorial waits for something, not counting the time in which the player has something to press.
    private const float MaxWaitSeconds = 15;

    // A touch that ends a spoken line may have been meant for the button that comes next. It counts for that button if the button appears
    // within this time.
    private const float TouchSeconds = 1.5f;

    [Required]
    public CloudCurtain Curtain { get; private set; }

    [Required]
    private GuideEffect _marker;

    /// <summary>
    /// Whether a question or a notice is open, such as whether to quit. The tutorial is hidden until the player has answered.
    /// </summary>
    public static bool IsInterrupted => UIManager.Instance.GetLastOpenedPopup() is UINoticePopup;

    /// <summary>Covers the game until the lifetime ends.</summary>
    public static TutorialScreen Open(Lifetime until)
    {
        var ui = UIManager.Instance;
        var screen = Assets.Get<Template>(nameof(TutorialScreen)).EndWith(until).Value!.Make<TutorialScreen>(ui.TutorialCanvas.Owner)!;
        screen.Owner.SiblingIndex = 0;
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
        until.OnEnd(() => screen.OrNull()?.Owner.Destroy());
        StepAside(until);
        return screen;
    }

    /// <summary>Hides the tutorial's canvas while a question or notice is open. Stops doing so when the lifetime ends.</summary>
    public static void StepAside(Lifetime until)
    {
        var canvas = UIManager.Instance.TutorialCanvas;
        until.Run(async token =>
        {
            while (true)
            {
                canvas.Owner.Active = !IsInterrupted;
                await Wait.NextFrame(token);
            }
        });
        until.OnEnd(() => canvas.OrNull()?.Owner.SetActiveSafe(true));
    }

    /// <summary>
    /// Waits for a condition that should be met without the player. Time in which the player has something to press or answer does not
    /// count.
    /// </summary>
    /// <exception cref="TimeoutException">The condition was not met within `MaxWaitSeconds`.</exception>
    public static async Task Expect(Func<bool> condition, string what, CancellationToken token)
    {
        for (var waited = 0f; !condition(); await Wait.NextFrame(token))
        {
            if (!IndicatorManager.Instance.HasGuideHolder && !IsInterrupted)
                waited += TimeUtil.DeltaTime;
            if (waited > MaxWaitSeconds)
                throw new TimeoutException($"The tutorial has waited in vain for {what}");
        }
    }

    public static GuideEffect? Registered(string guideId) =>
        ShortcutManager.Instance.TryGetGuideEffect(guideId, out var guide) ? guide : null;

    /// <summary>Returns the element's `GuideEffect`, and adds one if it has none.</summary>
    public static GuideEffect? GuideOn(SceneObject? element) =>
        element is null ? null : element.Find<GuideEffect>() ?? element.Add<GuideEffect>();

    /// <summary>
    /// Holds the player at a button until it is pressed. A button that disappears meanwhile, as when a list is refilled, is looked for
    /// again.
    /// </summary>
    public static async Task Press(
        Func<GuideEffect?> find,
        string what,
        float delay,
        CancellationToken token,
        UIManager.EAnchorPreset anchor = UIManager.EAnchorPreset.CenterMiddle,
        UIManager.EAnchorPreset? pointer = null
    )
    {
        var isPressed = false;
        while (!isPressed)
        {
            await Expect(() => Pressable() is not null, what, token);
            if (TakeTouch(Pressable()!))
                return;
            await Wait.Seconds(delay, token);
            if (Pressable() is not { } guide)
                continue;
            using var held = new Lifetime();
            guide.PlayGuideEffect(anchor, pointer, holds: true);
            guide.OnClickedGuideButton.Listen(held, _ => isPressed = true);
            held.OnEnd(static () => IndicatorManager.Instance.DeactiveGuideHolder());
            await Wait.NextFrame(token);
            await Wait.Until(() => isPressed || IsInterrupted || !IndicatorManager.Instance.HasGuideHolder, token);
        }

        GuideEffect? Pressable() =>
            !IsInterrupted && find().OrNull() is { } guide && guide.GetGuideButton() is { IsActive: true } ? guide : null;
    }

    // Presses the guide's button if the touch that ended the last spoken line was on it. When several buttons have the same `GuideId`, such
    // as the harvests of two farms, each of them counts.
    private static bool TakeTouch(GuideEffect guide)
    {
        var tutorial = ForcedTutorialManager.Instance;
        if (tutorial.TouchOnLine is not { } touch || GameClock.RealTime - touch.At > TouchSeconds)
            return false;
        var alike = guide.FindAbove<UIFloatingBase>()?.Owner.Parent?.FindAllBelow<GuideEffect>().Where(one => one.GuideId == guide.GuideId);
        var touched = (alike ?? []).Prepend(guide).Select(static one => one.GetGuideButton());
        if (touched.FirstOrDefault(one => one is { IsActive: true } && one.RectTransform.OnScreen.Contains(touch.Point)) is not { } button)
            return false;
        tutorial.TouchOnLine = null;
        ((ITakesClick)button).OnClick(new Finger(0) { Point = touch.Point });
        return true;
    }

    /// <summary>Holds the player at a position on the map until it is touched.</summary>
    public async Task Touch(Func<Vector2> place, float delay, CancellationToken token)
    {
        using var shown = new Lifetime();
        _marker.Owner.Active = true;
        shown.OnEnd(() => _marker.OrNull()?.Owner.SetActiveSafe(false));
        shown.Run(async following =>
        {
            while (true)
            {
                var seen = UIManager.Instance.GameWorldPositionToScreenPoint(new Vector3(place(), 0));
                _marker.Owner.LocalPosition = new Vector3(seen - UIManager.Instance.ScreenSize / 2, 0);
                await Wait.NextFrame(following);
            }
        });
        await Press(() => _marker, "the marker", delay, token);
    }
}
