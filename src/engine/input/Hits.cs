using System.Numerics;

namespace Engine;

/// <summary>A graphic that lies under a point of the screen, with its object and its canvas.</summary>
public readonly record struct Hit(SceneObject Object, Graphic Graphic, Canvas Canvas);

/// <summary>
/// Finds what lies under a point of the screen, topmost first. Graphics that are clipped away, disabled or no target for fingers are left
/// out.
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

    /// <summary>Fills `hits` with all that lies under the point, after clearing the list.</summary>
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
