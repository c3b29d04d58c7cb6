using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Groups that grow about their common middle as the camera goes away. Near by, where trees fit the cities, a wood is smaller, but it never
/// comes apart.
/// </summary>
public sealed class Wood : Component
{
    // Sizes at which no group may lie on a river, a road or a mountain: all that a wood has, so close that none lies on one in between.
    private static readonly float[] Sizes = [1, 0.91f, 0.82f, 0.74f];

    /// <summary>Size at which its trees are chosen for the ground: between those that it has from near and from afar.</summary>
    public const float UsualSize = 0.84f;

    // A stand of trees has at least this radius, and hides one that is no farther away than so many units.
    private const float StandRadius = 10;
    private const float Hiding = 24;

    private readonly HashSet<DecoGroupController> _needed = [];

    /// <summary>Its trees, and what grows around them.</summary>
    [Below]
    public List<DecoGroupController> Groups { get; private set; } = [];

    /// <summary>Units from its middle that it reaches at its full size.</summary>
    [Required]
    private float _radius;

    /// <summary>How large it is at the far end of each zoom level; as drawn where nothing is said.</summary>
    private Map<ELevelOfDetail, float> ScalesAtMaxDistance = [];

    /// <summary>Of its full size, so much is left where the camera is nearest.</summary>
    public float NearSize => ScalesAtMaxDistance.Get(DecoGroupController.NearestLevel, 1);

    /// <summary>The chunk lies at a new place.</summary>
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
            foreach (var size in Sizes)
            {
                SetScale(size);
                foreach (var group in Groups)
                    group.KeepOffCourses(MathUtil.SwizzleXY(group.Owner.Position));
            }
        LeaveOutHidden();
        Grow();
    }

    /// <summary>
    /// From 0 on its sunny side to just below 1, so many units from its middle: the sun stands on the upper left of the screen, however the chunk is
    /// turned.
    /// </summary>
    public float ShadeAt(Vector2 fromMiddle) => Math.Clamp(0.5f + (fromMiddle.X - fromMiddle.Y) / _radius * 0.5f, 0, 0.99f);

    // Deep in a wood crowns hide one another several times over. A stand with others on all four sides would only cost time.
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
            if (other == group || other.IsHidden || other.IsOnCourse || other.CollisionRadius < StandRadius || way.Length() > Hiding)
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

    /// <summary>Follows the camera's distance.</summary>
    public void Grow() => SetScale(DecoGroupController.ScaleAt(CameraManager.Instance.DistanceFromViewPoint, ScalesAtMaxDistance));

    /// <summary>
    /// Where a part of a wood will be, and how large, as soon as the camera is where it is on its way to. Trees give way for that view at once: after
    /// it has come they would be seen to go.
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
