using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Writes the names of the map's areas over the land and the clouds at the farthest zoom.</summary>
public sealed class AreaNames : Component
{
    // The camera's distance at which the names have their normal size. If the camera is nearer, they are larger; if it is farther away,
    // they are smaller.
    private const float TemplateSizeDistance = 36_000;

    // The smallest scale of the names.
    private const float MinScale = 0.8f;

    // The largest scale of the names.
    private const float MaxScale = 1.5f;

    // Seconds in which the names fade in or out at the fastest, however fast the camera moves.
    private const double FadeSeconds = 0.6;

    // How much wider the ribbon behind a name is than the name, in canvas units.
    private const float RibbonMargin = 52;

    // Holds all names, and fills the screen.
    [Required]
    private AlphaGroup _names;

    // The opacity of the names, by the camera's distance.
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
        var scale = Math.Clamp(MathF.Sqrt(TemplateSizeDistance / camera.DistanceFromViewPoint), MinScale, MaxScale);
        foreach (var (rect, place) in _written)
        {
            rect.Owner.LocalScale = new Vector3(scale, scale, 1);
            rect.Offset = _names.Owner.MakeRect().FromScreen(camera.FieldToScreenPoint(new Vector3(place, 0)));
        }
    }

    // Creates the names. They are created again each time that they appear, since the player may be in another field by then.
    private void Write()
    {
        foreach (var (rect, _) in _written)
            ObjectPool.Keep(rect.Owner);
        _written.Clear();
        foreach (var area in TerrainManager.Instance.FieldAreas)
        {
            if (ObjectPool.Take(_name, _names.Owner) is not { } name)
                continue;
            // The letters stand wide apart, as on a painted map.
            var letters = (StringTable.GetAreaNameString(area.areaId) ?? "").ToUpperInvariant().ToCharArray();
            var words = name.FindBelow<Label>()!;
            words.Text = Markup.Literal(string.Join(' ', letters));
            var ribbon = name.MakeRect();
            ribbon.Extra = ribbon.Extra with { X = words.Measure(words.Text).X + RibbonMargin };
            _written.Add((ribbon, area.NamePlace));
        }
    }
}
