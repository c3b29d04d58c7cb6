using Engine;

namespace Verdanth;

/// <summary>Keeps the canvas on its object a fixed step over, or under, the one above it.</summary>
public sealed class CanvasOverrider : Component
{
    public int SortingOrderDelta;

    protected override void OnFirstFrame()
    {
        if (Find<Canvas>() is not { } own || Owner.Parent?.FindAbove<Canvas>() is not { } above)
            return;
        own.SortingLayer = above.SortingLayer;
        own.SortingOrder = above.SortingOrder + SortingOrderDelta;
    }
}
