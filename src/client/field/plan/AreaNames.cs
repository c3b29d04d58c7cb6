using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The names of the map's areas, written over the land and the clouds of the plan of the world.</summary>
public sealed class AreaNames : Component
{
    // From this distance of the camera the words are as large as they are written; from afar and from near by they have up to so many times that.
    private const float AsWritten = 36_000;
    private const float Least = 0.8f;
    private const float Most = 1.5f;

    // However fast the camera rises, they come and go no faster.
    private const double FadeSeconds = 0.6;

    // Of the ribbon, beside the words.
    private const float Ends = 52;

    /// <summary>Fills the screen.</summary>
    [Required]
    private AlphaGroup _names = null!;

    /// <summary>How clearly they are seen, by the camera's distance.</summary>
    private Curve _seen = Curve.Lines((0, 1));

    [Required]
    private AssetRef<Template> _name;

    private readonly List<(LayoutRect Rect, Vector2 Place)> _written = [];
    private Area _view;
    private float _shown;

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        var step = (float)(GameClock.Delta / FadeSeconds);
        var seen = camera.IsFilterView ? Math.Clamp(_seen.At(camera.DistanceFromViewPoint), _shown - step, _shown + step) : 0;
        if (camera.ViewBox2D == _view && seen == _shown)
            return;
        (_view, _shown) = (camera.ViewBox2D, seen);
        if (seen > 0 && !_names.Owner.Active)
            Write();
        _names.Owner.Active = seen > 0;
        _names.Alpha = seen;
        var scale = Math.Clamp(MathF.Sqrt(AsWritten / camera.DistanceFromViewPoint), Least, Most);
        foreach (var (rect, place) in _written)
        {
            rect.Owner.LocalScale = new Vector3(scale, scale, 1);
            rect.Offset = _names.Owner.MakeRect().FromScreen(camera.FieldToScreenPoint(new Vector3(place, 0)));
        }
    }

    // Anew each time, since the field may be another one.
    private void Write()
    {
        foreach (var (rect, _) in _written)
            ObjectPool.Keep(rect.Owner);
        _written.Clear();
        foreach (var area in TerrainManager.Instance.FieldAreas)
        {
            if (ObjectPool.Take(_name, _names.Owner) is not { } name)
                continue;
            // Wide apart, as on a painted map.
            var letters = (StringTable.GetAreaNameString(area.areaId) ?? "").ToUpperInvariant().ToCharArray();
            var words = name.FindBelow<Label>()!;
            words.Text = Markup.Literal(string.Join(' ', letters));
            var ribbon = name.MakeRect();
            ribbon.Extra = ribbon.Extra with { X = words.Measure(words.Text).X + Ends };
            _written.Add((ribbon, area.NamePlace));
        }
    }
}
