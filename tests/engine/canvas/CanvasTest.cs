/*
 * Gives canvas tests a running engine with one outermost canvas, and helpers to make rectangles on
 * it and compare areas.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

/// <summary>A canvas of 1280 x 720 units on a screen of the same size, without a window.</summary>
public abstract class CanvasTest : EngineTest
{
    protected readonly Canvas Canvas;

    protected CanvasTest() => Canvas = new SceneObject("canvas").Add<Canvas>();

    protected LayoutRect Make(string name, float width = 0, float height = 0, LayoutRect? parent = null)
    {
        var rect = new SceneObject(name, (parent ?? Canvas.Rect).Owner).MakeRect();
        // Extra is added to the span of the anchors, so with stretched anchors it may be negative.
        rect.Extra = new Vector2(width, height);
        return rect;
    }

    /// <summary>
    /// Compares corners, as scaling leaves small rounding errors.
    /// </summary>
    protected static void Near(Area expected, Area actual) =>
        Assert.True(
            Vector2.Distance(expected.Min, actual.Min) < 0.01f && Vector2.Distance(expected.Max, actual.Max) < 0.01f,
            $"expected {expected}, got {actual}"
        );
}
