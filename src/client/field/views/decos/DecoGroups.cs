using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What grows on a chunk: groups that stand upright however the chunk is turned.</summary>
public sealed class DecoGroupContainer : Component
{
    [Below]
    private List<Wood> _woods = [];

    [Below]
    private List<DecoGroupController> _childDecoGroups = [];
    private List<DecoGroupController>? _outsideWoods;

    protected override void OnActivated()
    {
        // Away from the map, as in the tile editor, the groups stay as they are drawn.
        if (!TerrainManager.IsCreated)
            return;
        var updater = DecoUpdater.Instance;
        _outsideWoods ??= [.. _childDecoGroups.Except(_woods.SelectMany(static wood => wood.Groups))];
        // Beside a city they move out as its picture grows with the camera's distance. What stands there is chosen for one size of it, or there
        // would be something else after each visit.
        var city = FindAbove<City>();
        foreach (var group in _outsideWoods)
        {
            var place = city is null
                ? MathUtil.SwizzleXY(group.Owner.Position)
                : city.GetWorldPosition() + MathUtil.SwizzleXY(group.Owner.LocalPosition) * city.LandSize;
            group.OnSpawned(place, place);
            group.KeepOffCourses(place);
        }
        foreach (var wood in _woods)
        {
            wood.OnSpawned();
            updater.AddWood(wood);
        }
        updater.AddDecoGroups(_childDecoGroups);
    }

    protected override void OnDeactivated()
    {
        if (!TerrainManager.IsCreated)
            return;
        var updater = DecoUpdater.Instance;
        foreach (var wood in _woods)
            updater.DelWood(wood);
        updater.DelDecoGroups(_childDecoGroups);
    }
}

/// <summary>
/// Some trees or rocks that come and go together. They give way to cities and soldiers, and grow a little as the camera goes away.
/// </summary>
public sealed class DecoGroupController : Component
{
    /// <summary>Nearer by, all of them give way to the countryside's plants.</summary>
    public const ELevelOfDetail NearestLevel = ELevelOfDetail.LOD3;

    /// <summary>The layer of all their drawings, which the lens leaves out on the plan of the world.</summary>
    public static readonly int Layer = Layers.Named("Plants");

    // Units that a river or a road is drawn beside its bed.
    private const float CourseSwing = 6;

    // Units that a tall tree beside a river reaches over the ground behind it.
    private const float CrownReach = 8;

    // Two woods may touch by so much of their reach.
    private const float Touching = 0.85f;

    private readonly List<Vector3> _originalChildScales = [];

    [Below]
    private List<WorldSprite> _sprites = [];

    // As the template has them; the ground may ask for others of their kind.
    private readonly List<Sprite?> _drawings = [];

    private float _shownScale;

    // From 0 to 1: how much is seen of it on its way to being there or gone.
    private float _presence;

    private bool _isCrowded,
        _isWanted;
    private Vector3 _stretch = Vector3.One;

    private Vector2 _place;

    /// <summary>Of the ground that it takes.</summary>
    [Required]
    public float CollisionRadius { get; private set; }

    /// <summary>How far its drawing reaches, where that is much more than the ground that it takes.</summary>
    private float _spread;

    /// <summary>How far it runs to both sides of that ground: a brook with its spring, on which nothing stands.</summary>
    private float _length;

    /// <summary>Flowers, boulders and trails: armies camp among them.</summary>
    private bool _isLow;

    /// <summary>
    /// Its drawing is a little narrower or lower in each place, so that it is not known again, and mirrored in every second one. In a wood it
    /// is not: the same sun falls on all of its trees.
    /// </summary>
    private bool _isVaried;

    /// <summary>In place of its drawing, one of these, by the place. A wood's are in the order from its sunny side to the shady one.</summary>
    private List<Sprite> _looks = [];

    /// <summary>Beyond this zoom level it is too small to be seen.</summary>
    private ELevelOfDetail _lastLevel = ELevelOfDetail.LOD12;

    /// <summary>
    /// From 0 on the sunny side of its wood to just below 1 on the other. One in a wood grows with that, and not by itself. Null outside.
    /// </summary>
    public float? ShadeInWood { private get; set; }

    /// <summary>How large it is at the far end of each zoom level; as drawn where nothing is said.</summary>
    private Map<ELevelOfDetail, float> ScalesAtMaxDistance = [];

    /// <summary>
    /// The chunk lies at a new place. The group's own is told for its wood or its city in one size, whatever the camera's distance. What it looks
    /// like is asked of the ground on which it is mostly seen.
    /// </summary>
    public void OnSpawned(Vector2 place, Vector2 ground)
    {
        if (_originalChildScales.Count == 0)
            foreach (var child in Owner.Children)
                _originalChildScales.Add(child.LocalScale);
        if (_drawings.Count == 0)
            _drawings.AddRange(_sprites.ConvertAll(static view => view.Sprite));
        foreach (var sprite in _sprites)
            sprite.Owner.Layer = Layer;
        _shownScale = 0;
        _isCrowded = IsTrodden = AwaitsTrees = false;
        _place = place;
        if (_isVaried)
            _stretch = StretchAt(place, canMirror: ShadeInWood is null);
        if (_looks.Count > 0)
            _drawings[0] = LookAt(ShadeInWood ?? Noise.At((int)place.X, (int)place.Y, 5));
        IsOnCourse = false;
        for (var i = 0; i < _drawings.Count; i++)
        {
            var fitting = _drawings[i] is { } drawing ? GroundDrawings.At(ground, drawing) : null;
            IsOnCourse |= fitting is null;
            _sprites[i].Sprite = fitting ?? _drawings[i];
        }
        if (Wood is { Sprite: { } trees } wood)
        {
            wood.HasPanes = GroundDrawings.IsGreen(trees);
            IsOnCourse |= !TerrainManager.Instance.IsOneGround(ground, GroundReach);
        }
        foreach (var child in Owner.Children)
            child.Rotation = Quaternion.Identity;
    }

    /// <summary>From now on it is not shown if a river, a road, a ridge or a trace runs below it.</summary>
    public void KeepOffCourses(Vector2 place)
    {
        var reach = MathF.Max(_spread, CollisionRadius * 1.4f) + CourseSwing;
        var land = TerrainManager.Instance;
        IsOnCourse |=
            land.IsBare(place, reach)
            || land.IsRocky(place, CollisionRadius)
            || Ridges.AreSeenAt(place, CollisionRadius)
            || Wood is null && (Ridges.HaveCrownsAt(place) || land.BankTrees.Exists(tree => Vector2.Distance(tree, place) < CrownReach))
            || land.HasTrace(place, CollisionRadius + CourseSwing)
            || land.Detours.Exists(point => Vector2.DistanceSquared(point, place) < reach * reach);
    }

    /// <summary>In map units. One with a spread of its own gives way to larger ones beside it.</summary>
    public float Reach => MathF.Max(_spread, CollisionRadius);

    /// <summary>So far around it a wood has grass, sand or snow alone.</summary>
    public float GroundReach => CollisionRadius * 1.3f;

    /// <summary>It has not yet come, or gone, as its last look at the ground asks.</summary>
    public bool IsFading => _presence != Goal;

    /// <summary>It is on the map, and has room there.</summary>
    public bool IsSeen => _presence > 0;

    /// <summary>It has room on the map, whether the camera's distance shows it or not.</summary>
    public bool Grows => !IsOnCourse && !_isCrowded;

    /// <summary>The drawing that may part around soldiers and cities; null for other things than woods.</summary>
    public WorldSprite? Wood => _sprites.Count == 1 && WoodPicture.Of(_sprites[0].Sprite) is not null ? _sprites[0] : null;

    /// <summary>What is drawn of it, so far from the sunny side of its wood, before the ground asks for another of that kind.</summary>
    public Sprite? LookAt(float shade) =>
        _looks.Count > 0 ? _looks[(int)(shade * _looks.Count)]
        : _drawings.Count > 0 ? _drawings[0]
        : _sprites[0].Sprite;

    /// <summary>How far its drawing reaches at the camera's distance.</summary>
    public float DrawnReach => _sprites is [{ } view, ..] ? WoodPicture.ReachOf(view) : 0;

    /// <summary>What its drawing covers of the map.</summary>
    public Area Cover
    {
        get
        {
            if (_sprites is not [{ Sprite: { } drawing } view, ..])
                return default;
            var (area, scale) = (WoodPicture.AreaOf(drawing), MathUtil.SwizzleXY(view.Owner.Scale));
            return Area.Around(MathUtil.SwizzleXY(view.Owner.Position) + area.Centre * scale, area.Size * Vector2.Abs(scale));
        }
    }

    private float Goal => _isWanted ? 1 : 0;

    /// <summary>Looks whether it has room.</summary>
    public void HandleAsyncUpdate(List<TakenGround> taken)
    {
        _isWanted =
            !TerrainManager.Instance.ShowsCountryside
            && !IsOnCourse
            && !_isCrowded
            && !IsTrodden
            && !AwaitsTrees
            && !IsHidden
            && TerrainManager.Instance.ShownLevel <= _lastLevel
            && !IsCulledByCollision(taken);
        if (_isWanted)
            UpdateChildDecos();
    }

    /// <summary>It may be seen soon. True when its pictures are there.</summary>
    public bool ExpectPictures()
    {
        var areThere = true;
        foreach (var sprite in _sprites)
        {
            // A wood that has parted is drawn tree by tree.
            var drawing = sprite.Enabled ? sprite.Sprite : WoodPicture.Of(sprite.Sprite)?.Floor;
            Assets.Expect(drawing);
            areThere &= drawing is not { IsThere: false };
        }
        return areThere;
    }

    /// <summary>A river, a road or mountains are there, or ground on which nothing like it grows, or the border of two.</summary>
    public bool IsOnCourse { get; private set; }

    /// <summary>Its wood hides it on all sides, so that it need not be drawn.</summary>
    public bool IsHidden { get; set; }

    /// <summary>An army camps where a hedge or a lonely tree stands: from its next look at the ground on it is gone, until nobody looks.</summary>
    public bool IsTrodden { get; set; }

    /// <summary>
    /// Something stands in the wood, and the picture of its single trees has not come yet: until then, from its next look at the ground on, it is
    /// gone. In one piece it would cover what stands there, and then be seen to vanish around it.
    /// </summary>
    public bool AwaitsTrees { get; set; }

    /// <summary>It goes where an army camps, and stays where one marches or fights. Woods part instead.</summary>
    public bool CanBeTrodden => !_isLow && Wood is null;

    /// <summary>A shrine, an orchard or a rock: whoever marches goes around it. Those beside a city take little ground.</summary>
    public bool IsSight => CanBeTrodden && (_spread > 0 || Reach >= DecoUpdater.LargeReach);

    /// <summary>Comes or goes a little further.</summary>
    public void Fade(float seconds) => SetPresence(GivingWay.Step(_presence, _isWanted, seconds));

    public void EndFade() => SetPresence(Goal);

    private void SetPresence(float presence)
    {
        _presence = presence;
        Owner.Active = presence > 0;
        foreach (var sprite in _sprites)
            sprite.Alpha = presence;
    }

    private static Vector3 StretchAt(Vector2 place, bool canMirror)
    {
        var (x, y) = ((int)place.X, (int)place.Y);
        var side = canMirror && Noise.At(x, y, 1) < 0.5f ? -1 : 1;
        return new Vector3(side * (0.86f + 0.2f * Noise.At(x, y, 2)), 0.86f + 0.2f * Noise.At(x, y, 3), 1);
    }

    /// <summary>
    /// A large group has come, this one or another. It does not matter which of them are seen, or they would come and go in turns. True when
    /// this one must go.
    /// </summary>
    public bool GiveWayTo(DecoGroupController other)
    {
        if (_isCrowded || _spread == 0 || other == this || !IsCrowdedBy(other))
            return false;
        _isCrowded = true;
        return true;
    }

    private bool IsCrowdedBy(DecoGroupController other)
    {
        var (here, there) = (_place, other._place);
        var room = (Reach + other.Reach) * Touching;
        var isBehind = other.Reach > Reach || other.Reach == Reach && there.X < here.X;
        return isBehind && !other.IsOnCourse && Vector2.DistanceSquared(here, there) < room * room;
    }

    private bool IsCulledByCollision(List<TakenGround> taken)
    {
        // A wood parts tree by tree.
        if (LODViewResource.IsFilterView(TerrainManager.Instance.ShownLevel) || Wood is not null)
            return false;
        var here = MathUtil.SwizzleXY(Owner.Position);
        foreach (var ground in taken)
        {
            var nearest = here with { X = Math.Clamp(ground.Place.X, here.X - _length, here.X + _length) };
            if (ground.Touches(nearest, CollisionRadius + (IsSight ? ground.Battleground : 0)))
                return true;
        }
        return false;
    }

    private void UpdateChildDecos()
    {
        var scale = ShadeInWood is not null ? 1 : ScaleAt(CameraManager.Instance.DistanceFromViewPoint, ScalesAtMaxDistance);
        if (scale == _shownScale)
            return;
        _shownScale = scale;
        for (var i = 0; i < _originalChildScales.Count && i < Owner.Children.Count; i++)
            Owner.Children[i].LocalScale = _originalChildScales[i] * _stretch * scale;
    }

    /// <summary>The size at a distance of the camera, from those at the far end of each zoom level.</summary>
    public static float ScaleAt(float distance, Map<ELevelOfDetail, float> atMaxDistance)
    {
        var camera = CameraManager.Instance;
        var seen = camera.GetLODByDistance(distance);
        // They are as large at once when the camera rises to that level.
        var level = seen < NearestLevel ? NearestLevel : seen;
        if (!atMaxDistance.TryGetValue(level, out var to))
            return 1;
        var from = atMaxDistance.Get(level - 1, to);
        return from + (to - from) * Math.Clamp(camera.GetRatioByDistance(distance), 0, 1);
    }
}
