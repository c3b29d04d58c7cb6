using System.Numerics;

namespace Verdanth;

/// <summary>
/// A wood that consists of several groups of trees. It is scaled as a whole when the camera's distance changes, so that no gaps appear
/// between the groups. When the camera is near, the wood is smaller, so that its trees don't look too large beside cities.
/// </summary>
public sealed class Wood : Component
{
    // A wood's scale changes with the camera's distance. At each of these scales, the wood's groups of trees are checked: those on a river,
    // a road or a mountain are hidden. The list has to reach from the largest to the smallest scale in `Wood.xml`, in steps so small that
    // no group lies on a river at a scale between them.
    private static readonly float[] CheckedScales = [1, 0.91f, 0.82f, 0.74f];

    /// <summary>
    /// The kind of ground below a tree of a wood, such as snow, decides which drawing the tree gets. Since the trees shift when the wood is
    /// scaled for the camera's distance, the ground below them at this one scale is used. It lies between the scales that the wood has when
    /// the camera is near and when it is far away.
    /// </summary>
    public const float UsualSize = 0.84f;

    // Groups of trees with at least this radius, in map units, are not drawn if other trees hide them.
    private const float StandRadius = 10;

    // A group of trees can only be hidden by others that are at most this far away, in map units.
    private const float HidingDistance = 24;

    // Groups of trees that hide another group of trees, which is therefore not drawn. They must be drawn themselves, or the wood would have
    // a gap.
    private readonly HashSet<DecoGroupController> _needed = [];

    /// <summary>The wood's groups: its trees, and what grows around them.</summary>
    [Below]
    public List<DecoGroupController> Groups { get; private set; } = [];

    // The wood's radius at its full size, in map units.
    [Required]
    private float _radius;

    // The wood's scale when the camera is at the far end of each zoom level. For a level without an entry, the scale is 1.
    private Map<ELevelOfDetail, float> ScalesAtMaxDistance = [];

    /// <summary>The wood's scale when the camera is as near as it can be while woods are shown.</summary>
    public float NearSize => ScalesAtMaxDistance.Get(DecoGroupController.NearestLevel, 1);

    /// <summary>Chooses the wood's trees for the ground below them. Called when the wood is placed on the map.</summary>
    public void OnSpawned()
    {
        SetScale(1);
        var middle = MathUtil.SwizzleXY(Owner.Position);
        foreach (var group in Groups)
        {
            var place = MathUtil.SwizzleXY(group.Owner.Position);
            group.ShadeInWood = ShadeAt(place - middle);
            group.OnSpawned(place, middle + (place - middle) * UsualSize);
        }
        var land = TerrainManager.Instance;
        if (land.IsBare(middle, _radius) || land.IsRocky(middle, _radius + RockFaces.Overhang) || land.HasTrace(middle, _radius))
            foreach (var size in CheckedScales)
            {
                SetScale(size);
                foreach (var group in Groups)
                    group.KeepOffCourses(MathUtil.SwizzleXY(group.Owner.Position));
            }
        LeaveOutHidden();
        Grow();
    }

    /// <summary>
    /// Returns how far a position is towards the shady side of the wood: 0 on the sunny side, and nearly 1 on the shady one. `fromMiddle`
    /// is the position from the wood's middle, in map units. The light always comes from the upper left of the screen.
    /// </summary>
    public float ShadeAt(Vector2 fromMiddle) => Math.Clamp(0.5f + (fromMiddle.X - fromMiddle.Y) / _radius * 0.5f, 0, 0.99f);

    // Doesn't draw large groups of trees that have others on all four sides. They are almost completely hidden, so this saves time.
    private void LeaveOutHidden()
    {
        _needed.Clear();
        foreach (var group in Groups)
            group.IsHidden = false;
        foreach (var group in Groups)
            if (group.CollisionRadius >= StandRadius && !_needed.Contains(group))
                group.IsHidden = IsAmongOthers(group);
    }

    private bool IsAmongOthers(DecoGroupController group)
    {
        Span<DecoGroupController?> sides = [null, null, null, null];
        foreach (var other in Groups)
        {
            var way = MathUtil.SwizzleXY(other.Owner.LocalPosition - group.Owner.LocalPosition);
            if (
                other == group
                || other.IsHidden
                || other.IsOnCourse
                || other.CollisionRadius < StandRadius
                || way.Length() > HidingDistance
            )
                continue;
            sides[
                MathF.Abs(way.X) > MathF.Abs(way.Y)
                    ? way.X > 0
                        ? 0
                        : 1
                    : way.Y > 0
                        ? 2
                        : 3
            ] = other;
        }
        foreach (var side in sides)
            if (side is null)
                return false;
        foreach (var side in sides)
            _needed.Add(side!);
        return true;
    }

    /// <summary>Scales the wood for the camera's present distance.</summary>
    public void Grow() => SetScale(DecoGroupController.ScaleAt(CameraManager.Instance.DistanceFromViewPoint, ScalesAtMaxDistance));

    /// <summary>
    /// Returns the position and the scale that a part of a wood will have at the end of the camera's flight. Trees that will then be on the
    /// ground of soldiers or cities are removed during the flight, so that the player doesn't see them fade afterwards.
    /// </summary>
    public static (Vector2 Place, Vector2 Scale) FindAhead(SceneObject part)
    {
        var (place, scale) = (MathUtil.SwizzleXY(part.Position), MathUtil.SwizzleXY(part.Scale));
        var camera = CameraManager.Instance;
        if (camera.GoalDistance == DecoUpdater.Instance.GrownFor || part.FindAbove<Wood>() is not { } wood)
            return (place, scale);
        var middle = MathUtil.SwizzleXY(wood.Owner.Position);
        var growth = DecoGroupController.ScaleAt(camera.GoalDistance, wood.ScalesAtMaxDistance) / wood.Owner.LocalScale.X;
        return (middle + (place - middle) * growth, scale * growth);
    }

    private void SetScale(float scale) => Owner.LocalScale = new Vector3(scale, scale, 1);
}
