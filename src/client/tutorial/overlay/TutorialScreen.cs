using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Lies over the game while the player is led, and takes every touch: only lines and held guides lie above it. It is also the curtain
/// before a change of field, and carries the marker for things on the map.
/// </summary>
public sealed class TutorialScreen : Component
{
    // After this long without anything to press, what is waited for will not come.
    private const float Patience = 15;

    // A touch that ended a line was meant for the button that the player is held at so soon afterwards.
    private const float TouchSeconds = 1.5f;

    [Required]
    public CloudCurtain Curtain { get; private set; } = null!;

    [Required]
    private GuideEffect _marker = null!;

    /// <summary>A question or a notice is open, such as whether to quit: the tutorial steps aside until it is answered.</summary>
    public static bool IsInterrupted => UIManager.Instance.GetLastOpenedPopup() is UINoticePopup;

    /// <summary>Holds the screen until the lifetime ends.</summary>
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

    /// <summary>Until the lifetime ends, whatever is said or shown waits out of sight while the tutorial is interrupted.</summary>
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

    /// <summary>Waits for something that should follow by itself. The time that the player takes does not count.</summary>
    /// <exception cref="TimeoutException">It has not come.</exception>
    public static async Task Expect(Func<bool> condition, string what, CancellationToken token)
    {
        for (var waited = 0f; !condition(); await Wait.NextFrame(token))
        {
            if (!IndicatorManager.Instance.HasGuideHolder && !IsInterrupted)
                waited += TimeUtil.DeltaTime;
            if (waited > Patience)
                throw new TimeoutException($"The tutorial has waited in vain for {what}");
        }
    }

    public static GuideEffect? Registered(string guideId) =>
        ShortcutManager.Instance.TryGetGuideEffect(guideId, out var guide) ? guide : null;

    /// <summary>A guide for an element that has none of its own.</summary>
    public static GuideEffect? GuideOn(SceneObject? element) =>
        element is null ? null : element.Find<GuideEffect>() ?? element.Add<GuideEffect>();

    /// <summary>Holds the player at a button until it is pressed. One that goes meanwhile is looked for again: lists refill.</summary>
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

    // Of several that bear the same guide, such as the harvests of two farms, any may have been meant.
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

    /// <summary>Holds the player at a place of the map until it is touched.</summary>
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
