using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A wood of several groups of trees. It is scaled as a whole when the camera goes away, so that it never comes apart. From near it is
/// smaller, so that its trees fit the cities.
/// </summary>
public sealed class Wood : Component
{
    // Scales at which no group of a wood may lie on a river, a road or a mountain. They are so close together that the same is true for the
    // scales between them.
    private static readonly float[] CheckedScales = [1, 0.91f, 0.82f, 0.74f];

    /// <summary>
    /// The scale at which a wood's trees are chosen for the ground below them. It is between those that the wood has from near and from
    /// afar.
    /// </summary>
    public const float UsualSize = 0.84f;

    // The least radius of a group that counts as a stand of trees, in map units.
    private const float StandRadius = 10;

    // A stand of trees can hide another stand that is no farther away than this, in map units.
    private const float HidingDistance = 24;

    // Stands of trees that cover a stand which is left out. They have to be drawn, or a gap would be seen.
    private readonly HashSet<DecoGroupController> _needed = [];

    /// <summary>The wood's groups: its trees, and what grows around them.</summary>
    [Below]
    public List<DecoGroupController> Groups { get; private set; } = [];

    /// <summary>The wood's radius at its full size, in map units.</summary>
    [Required]
    private float _radius;

    /// <summary>The wood's scale at the far end of each zoom level; 1 for a level that is left out.</summary>
    private Map<ELevelOfDetail, float> ScalesAtMaxDistance = [];

    /// <summary>The wood's scale where the camera is nearest.</summary>
    public float NearSize => ScalesAtMaxDistance.Get(DecoGroupController.NearestLevel, 1);

    /// <summary>Called when the chunk gets a new place. Chooses the trees for the ground there.</summary>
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
    /// Returns how far a position is on the wood's shady side: from 0 on the sunny side to just below 1. `fromMiddle` is in map units. The
    /// sun stands on the upper left of the screen, however the chunk is turned.
    /// </summary>
    public float ShadeAt(Vector2 fromMiddle) => Math.Clamp(0.5f + (fromMiddle.X - fromMiddle.Y) / _radius * 0.5f, 0, 0.99f);

    // Leaves out stands of trees that have other stands on all four sides. Deep in a wood crowns cover one another several times over, and
    // drawing them all would only cost time.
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
    /// Returns the position and the scale that a part of a wood will have when the camera has reached its goal. Trees give way for that
    /// view at once, or they would be seen to fade after the camera has come.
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
