using System.Numerics;

namespace Verdanth;

/// <summary>A grid of lines over the map, to measure distances by. The device remembers how far apart the lines are.</summary>
public sealed class CustomGrid : IDisposable
{
    private const int LinesEachWay = 100;
    private const float HalfLineLength = 50_000;

    // The lines' width for each unit of the camera's distance.
    private const float WidthByDistance = 0.0004f;
    private const string Key = "CustomGridDrawer_";
    private static readonly Vector2 MiddleOfMap = new(4000);

    private WorldLine? _drawer;

    public bool IsShown => _drawer.IsAlive() && _drawer.Owner.Active;

    public static Vector2 Distance
    {
        get => new(OrvekPlayerPrefs.GetFloatGlobal(Key + "distanceX", 100), OrvekPlayerPrefs.GetFloatGlobal(Key + "distanceY", 100));
        private set
        {
            OrvekPlayerPrefs.SetFloatGlobal(Key + "distanceX", value.X);
            OrvekPlayerPrefs.SetFloatGlobal(Key + "distanceY", value.Y);
        }
    }

    /// <summary>Hides the grid, or shows it around the middle of the map.</summary>
    public void Toggle()
    {
        if (IsShown)
            _drawer.SetActiveSafe(false);
        else
            Draw(MiddleOfMap);
    }

    public void Show(Vector2 distance, Vector2 offset)
    {
        Distance = distance;
        Draw(offset);
    }

    public void Dispose() => _drawer.OrNull()?.Owner.Destroy();

    // Draws the whole grid as one line that runs to and fro over the map. It turns back far outside the map, where nobody sees it.
    private void Draw(Vector2 offset)
    {
        var distance = Distance;
        var points = new Vector3[4 * LinesEachWay];
        for (var i = 0; i < LinesEachWay; i++)
        {
            var way = i % 2 == 0 ? HalfLineLength : -HalfLineLength;
            var line = offset + distance * (i - LinesEachWay / 2);
            points[2 * i] = new Vector3(offset.X - way, line.Y, 0);
            points[2 * i + 1] = new Vector3(offset.X + way, line.Y, 0);
            points[2 * (LinesEachWay + i)] = new Vector3(line.X, offset.Y + way, 0);
            points[2 * (LinesEachWay + i) + 1] = new Vector3(line.X, offset.Y - way, 0);
        }
        if (!_drawer.IsAlive())
            _drawer = MakeDrawer();
        _drawer.SetPoints(points);
        _drawer.Owner.Active = true;
    }

    private static WorldLine MakeDrawer()
    {
        var drawer = new SceneObject("CustomGridDrawer").Add<WorldLine>();
        drawer.OfWorld = true;
        drawer.Color = new Color(1, 0, 1, 0.8f);
        drawer.SortingLayerName = "Floating";
        drawer.Width = CameraManager.Instance.DistanceFromViewPoint * WidthByDistance;
        CameraManager.Instance.OnZoomChanged.Listen(drawer.Life, change => drawer.Width = change.Distance * WidthByDistance);
        return drawer;
    }
}
