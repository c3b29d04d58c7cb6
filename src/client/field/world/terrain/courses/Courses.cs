using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws the rivers and roads of the map that is shown, with what grows beside them and the bridges where they meet. From far out they are
/// drawn wider than they are, so that they stay visible.
/// </summary>
public sealed class Courses : Component
{
    private const int ShimmerOrder = -188;
    private const int VergeOrder = -177;

    // If the camera is farther away than `GrowsFrom`, the width at which rivers and roads are drawn grows with the camera's distance to the
    // power of `GrowthPower`.
    private const float GrowsFrom = 2000;
    private const float GrowthPower = 0.5f;

    // If the camera is nearer than `RoadsShrinkFrom`, roads and all plants beside roads and rivers are drawn smaller, down to
    // `LeastRoadSize` times their full size.
    private const float RoadsShrinkFrom = 850;
    private const float LeastRoadSize = 0.24f;

    // The plants beside roads and rivers are drawn anew only when their size has changed by at least this fraction of their full size.
    private const float LeastChange = 0.06f;

    private readonly List<SceneObject> _pieces = [];
    private List<GroundStrip> _waters = [],
        _roads = [],
        _lanes = [];
    private SceneObject _verges = null!;
    private StrewnDrawings _plants = null!,
        _boats = null!;
    private float _plantSize;

    [Required]
    private Shimmer _shimmer;

    /// <summary>The component that draws the rivers and roads of the map that is shown; null when there is none.</summary>
    public static Courses? Current { get; private set; }

    protected override void OnCreated()
    {
        var terrain = TerrainManager.Instance;
        if (terrain.MapInfo is null)
            return;
        var layout = terrain.Landscape.Courses;
        terrain.RiverWays = layout.RiverWays;
        terrain.WaterWays = layout.WaterWays;
        terrain.RoadWays = layout.RoadWays;
        terrain.Detours = layout.Detours;
        terrain.BankTrees = layout.BankTrees;
        terrain.Bridges = layout.Bridges;
        _verges = new SceneObject("verges", Owner);
        _plants = new StrewnDrawings(_verges, VergeOrder);
        _boats = new StrewnDrawings(_verges, VergeOrder);
        foreach (var piece in layout.Plants.Select(static piece => piece.ToLookup(IsBoat)))
        {
            _plants.Add(piece[false]);
            _boats.Add(piece[true]);
        }
        foreach (var (way, width) in layout.Currents)
            _shimmer.Add(way, width, ShimmerOrder);
        _waters = layout.WaterStrips.ConvertAll(Lay);
        _roads = layout.RoadStrips.ConvertAll(Lay);
        _lanes = layout.LaneStrips.ConvertAll(Lay);
        layout.Pieces.ForEach(AddPiece);
        layout.Fords.ForEach(AddFord);
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Widen(change.Distance));
        Widen(CameraManager.Instance.DistanceFromViewPoint);
        Current = this;
    }

    protected override void OnDestroyed()
    {
        if (Current == this)
            Current = null;
    }

    /// <summary>Hides the boats in the area of a new ford, until `GiveBack` is called for the same area.</summary>
    public void ClearBoats(Area ford) => _boats.Clear(ford);

    public void GiveBack(Area ford) => _boats.GiveBack(ford);

    private static bool IsBoat(StrewnDrawings.Mark mark) => mark.Sprite.Name.StartsWith("boat", StringComparison.Ordinal);

    private GroundStrip Lay(CourseLayout.Strip strip) => new(Owner, strip.Way, strip.Picture, strip.Order, strip.Warmth, strip.IsMoonlit);

    private void AddPiece(CourseLayout.Piece piece)
    {
        var sprite = AddSprite(piece.Drawing, piece.Order);
        sprite.Size = new Vector2(piece.Width, 0);
        sprite.Mirror = piece.IsMirrored;
        sprite.Owner.Position = new Vector3(piece.Place, 0);
        sprite.Owner.LocalAngles = new Vector3(0, 0, piece.Turn);
    }

    private void AddFord(Waters.Crossing crossing) =>
        ClearBoats(Waters.LayFord(AddSprite("map/ford", Waters.FordOrder), crossing, crossing.Across));

    private WorldSprite AddSprite(string drawing, int order)
    {
        var sprite = new WorldSprite { SortingOrder = order, Sprite = FieldSprites.Get(drawing) };
        SceneObject.Detached("piece").Add(sprite);
        sprite.Owner.Place(Owner);
        _pieces.Add(sprite.Owner);
        return sprite;
    }

    /// <summary>Rivers and roads are drawn wider when the camera is far away. Returns the factor for this distance of the camera.</summary>
    public static float BreadthAt(float distance) => MathF.Pow(MathF.Max(distance / GrowsFrom, 1), GrowthPower);

    private void Widen(float distance)
    {
        var factor = BreadthAt(distance);
        var lane = Math.Clamp(distance / RoadsShrinkFrom, LeastRoadSize, 1);
        ScalePlants(CameraManager.Instance.IsFilterView ? 0 : lane);
        foreach (var strip in _waters)
            strip.Widen(factor);
        foreach (var strip in _roads)
            strip.Widen(factor * lane);
        foreach (var strip in _lanes)
            strip.Widen(factor > 1 ? 0 : lane);
        foreach (var bridge in _pieces)
            bridge.LocalScale = new Vector3(factor, factor, 1);
    }

    // Draws the plants beside roads and rivers at `size` times their full size; 0 hides them.
    private void ScalePlants(float size)
    {
        _verges.Active = size > 0;
        if (size == 0 || size == _plantSize || MathF.Abs(size - _plantSize) < LeastChange && size != 1)
            return;
        _plantSize = size;
        _plants.Scale(size, 1);
        _boats.Scale(size, 1);
    }
}
