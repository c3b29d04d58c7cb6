using System.Numerics;

namespace Engine;

/// <summary>What lies under a point of the screen, and the canvas that it is on.</summary>
public readonly record struct Hit(SceneObject Object, Graphic Graphic, Canvas Canvas);

/// <summary>
/// Asks the canvases what lies under a point: by layer, order and place on the canvas, topmost first. What is clipped away, disabled or no
/// target is left out.
/// </summary>
public static class Hits
{
    private static readonly List<Canvas> Canvases = [];
    private static readonly List<Hit> Found = [];

    public static Hit? First(Vector2 screenPoint)
    {
        Found.Clear();
        Collect(screenPoint, Found, onlyFirst: true);
        Hit? first = Found.Count > 0 ? Found[0] : null;
        Found.Clear();
        return first;
    }

    /// <summary>Fills the caller's list, which it clears first.</summary>
    public static void All(Vector2 screenPoint, List<Hit> hits)
    {
        hits.Clear();
        Collect(screenPoint, hits, onlyFirst: false);
    }

    private static void Collect(Vector2 point, List<Hit> hits, bool onlyFirst)
    {
        Canvases.Clear();
        Drawing.Current.CanvasesFromTop(Canvases);
        foreach (var canvas in Canvases)
        {
            canvas.Hit(point, hits, onlyFirst);
            if (onlyFirst && hits.Count > 0)
                break;
        }
        Canvases.Clear();
    }
}
