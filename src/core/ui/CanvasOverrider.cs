namespace Verdanth;

/// <summary>
/// Draws the canvas on its object over or under the nearest canvas among the ancestors, by a fixed difference in sorting order.
/// </summary>
[Listed]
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
