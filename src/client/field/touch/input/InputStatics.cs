using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>From when on a touch is a drag, a tap or a long press, and what lies under it on the map.</summary>
public static class InputStatics
{
    /// <summary>Centimetres that a finger strays before it drags.</summary>
    public const float MinPanningDistanceCm = 0.3f;

    /// <summary>Seconds: a shorter touch is a tap.</summary>
    public const float TapSensitivity = 0.2f;

    /// <summary>
    /// Seconds after which a resting finger takes hold. The ring that fills meanwhile has its time from the general settings.
    /// </summary>
    public const float TermOfLongpressFire = 0.5f;

    /// <summary>Seconds of dragging after which a toast tells how to give up.</summary>
    public const float GrabCancelNotifyDelay = 1.5f;

    public const float InchesToCentimeters = 2.54f;

    private const int MostAtOnePlace = 16;

    private static readonly int PickLayers = ~Layers.Mask("Ignore Raycast", CameraManager.CityCameraLayer);

    public static float ScreenPixelsPerCm => Screen.Density / InchesToCentimeters;

    public static float ToScreenCentimeters(float pixels) => pixels / ScreenPixelsPerCm;

    /// <summary>What takes touches at a point, the one that is meant first. Those of equal priority come oldest first.</summary>
    public static List<IInputReceiver> FindAllInputReceiver2D(Vector2 screenPoint, Vector2 fieldPoint)
    {
        var found = new List<(IInputReceiver Receiver, float Priority)>();
        var shapes = new AreaShape?[MostAtOnePlace];
        foreach (var shape in shapes.AsSpan(0, Areas.ShapesAt(fieldPoint, shapes, PickLayers)))
            if (shape!.FindAbove<IInputReceiver>() is { } receiver && receiver.IsInteractable(screenPoint))
                found.Add((receiver, receiver.GetPickPriority(fieldPoint)));
        return [.. found.OrderBy(static one => one.Priority).Select(static one => one.Receiver).Distinct()];
    }
}
