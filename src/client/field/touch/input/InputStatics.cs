using System.Numerics;

namespace Verdanth;

/// <summary>The limits that tell a drag, a tap and a long press apart, and a search for the objects at a point of the map.</summary>
public static class InputStatics
{
    /// <summary>Centimetres that a finger must move on the screen to drag.</summary>
    public const float MinPanningDistanceCm = 0.3f;

    /// <summary>Seconds: a touch that is shorter is a tap.</summary>
    public const float TapSensitivity = 0.2f;

    /// <summary>
    /// Seconds for which a finger must rest on an object to pick it up, or on open ground to pick that position. The circle that fills
    /// meanwhile takes its time from `EGeneralSetting.LongPressTime`, which should be the same.
    /// </summary>
    public const float TermOfLongpressFire = 0.5f;

    /// <summary>Seconds of dragging after which a message tells how to cancel it.</summary>
    public const float GrabCancelNotifyDelay = 1.5f;

    public const float InchesToCentimeters = 2.54f;

    // At most this many touchable areas are looked at for one point of the map.
    private const int MaxAreas = 16;

    private static readonly int PickLayers = ~Layers.Mask("Ignore Raycast", CameraManager.CityCameraLayer);

    public static float ScreenPixelsPerCm => Screen.Density / InchesToCentimeters;

    public static float ToScreenCentimeters(float pixels) => pixels / ScreenPixelsPerCm;

    /// <summary>
    /// Returns the objects that take touches at a point, with the best match first. Of equally good ones the oldest comes first.
    /// </summary>
    public static List<IInputReceiver> FindAllInputReceiver2D(Vector2 screenPoint, Vector2 fieldPoint)
    {
        var found = new List<(IInputReceiver Receiver, float Priority)>();
        var shapes = new AreaShape?[MaxAreas];
        foreach (var shape in shapes.AsSpan(0, Areas.ShapesAt(fieldPoint, shapes, PickLayers)))
            if (shape!.FindAbove<IInputReceiver>() is { } receiver && receiver.IsInteractable(screenPoint))
                found.Add((receiver, receiver.GetPickPriority(fieldPoint)));
        return [.. found.OrderBy(static one => one.Priority).Select(static one => one.Receiver).Distinct()];
    }
}
