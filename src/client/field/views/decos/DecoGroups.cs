using System.Numerics;

namespace Verdanth;

/// <summary>The groups of plants and rocks on one part of the map, a chunk. They stand upright however the chunk is turned.</summary>
public sealed class DecoGroupContainer : Component
{
    [Below]
    private List<Wood> _woods = [];

    [Below]
    private List<DecoGroupController> _childDecoGroups = [];
    private List<DecoGroupController>? _outsideWoods;

    protected override void OnActivated()
    {
        // Without a map, as in the tile editor, the plants keep the drawings of their template. On a map, their position decides which
        // drawings they get.
        if (!TerrainManager.IsCreated)
            return;
        var updater = DecoUpdater.Instance;
        _outsideWoods ??= [.. _childDecoGroups.Except(_woods.SelectMany(static wood => wood.Groups))];
        // Plants beside a city move outwards as the city's picture grows with the camera's distance. Their drawings depend on their
        // position, so the position at one fixed size of the picture is used. Otherwise they would look different at each visit.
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
/// A group of trees or rocks that is shown or hidden as a whole. It is hidden where cities or soldiers stand, and is drawn a little larger
/// as the camera moves away.
/// </summary>
public sealed class DecoGroupController : Component
{
    /// <summary>
    /// These groups of plants are never scaled for a nearer zoom level than this one. Up to this level `Countryside` shows other plants in
    /// their place.
    /// </summary>
    public const ELevelOfDetail NearestLevel = ELevelOfDetail.LOD3;

    /// <summary>The layer of all plants' drawings. It is hidden on the map at the farthest zoom.</summary>
    public static readonly int Layer = Layers.Named("Plants");

    // Rivers and roads are drawn with bends. They stray up to this many map units from the line that is stored for them.
    private const float CourseSwing = 6;

    // No group of plants except a wood may be nearer than this to a tall tree on a river bank, in map units. It would be drawn over the
    // tree's crown.
    private const float CrownReach = 8;

    // The least distance between the middles of two large groups of plants, as a fraction of the sum of their radii.
    private const float LeastSpacing = 0.85f;

    private readonly List<Vector3> _originalChildScales = [];

    [Below]
    private List<WorldSprite> _sprites = [];

    // The usual drawings of the plants. On some kinds of ground, such as snow, similar drawings are shown in their place.
    private readonly List<Sprite?> _drawings = [];

    private float _shownScale;

    // The opacity of the plants, from 0 to 1.
    private float _presence;

    // True when these plants are hidden because a larger group of plants is too near.
    private bool _isCrowded;

    // Whether the last check found that the plants are to be shown.
    private bool _isWanted;

    private Vector3 _stretch = Vector3.One;

    private Vector2 _place;

    /// <summary>The radius of the ground that the plants take, in map units.</summary>
    [Required]
    public float CollisionRadius { get; private set; }

    // For a sight, such as a shrine or a pond: the radius of its drawing, in map units. Sights are hidden where larger groups are too near
    // (`GiveWayTo`). 0 for everything else.
    private float _spread;

    // For a brook with its spring: how far it runs to each side, in map units. Nothing else may stand there. 0 for everything else.
    private float _length;

    // True for flowers, boulders and trails. They stay visible where an army camps.
    private bool _isLow;

    // Whether the drawing is made a little narrower or lower, and mirrored in about half of all positions, so that the player doesn't see
    // the same drawing again and again. In a wood it is never mirrored: the trees would seem to be lit from different sides.
    private bool _isVaried;

    // Drawings that are used in place of the template's own. The plants' position decides which one is shown. For trees in a wood, the
    // list begins with the drawing for the wood's sunny side and ends with the one for its shady side.
    private List<Sprite> _looks = [];

    // The farthest zoom level at which the plants are shown. Farther out, they would be too small to be seen.
    private ELevelOfDetail _lastLevel = ELevelOfDetail.LOD12;

    /// <summary>
    /// The plants' position in their wood, from 0 on the sunny side to nearly 1 on the shady side; null for plants outside woods. Plants in
    /// a wood are scaled together with the wood.
    /// </summary>
    public float? ShadeInWood { private get; set; }

    // The scale of the plants when the camera is at the far end of each zoom level. For a level without an entry, the scale is 1.
    private Map<ELevelOfDetail, float> ScalesAtMaxDistance = [];

    /// <summary>
    /// Chooses the plants' drawing when the plants are placed on the map. The drawing depends on the plants' position `place`, and on the
    /// kind of ground at the position `ground`, such as snow. Plants in a wood or beside a city shift when the wood or city is scaled for
    /// the camera's distance. Their `place` is the position at one fixed scale, so that the drawing stays the same.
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

    /// <summary>Hides the plants for good if a river, a road, a ridge, a stream or a track runs through their position.</summary>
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

    /// <summary>The radius of the group's drawing or of the ground that it takes, whichever is larger, in map units.</summary>
    public float Reach => MathF.Max(_spread, CollisionRadius);

    /// <summary>A wood is only shown if all ground within this radius is of one kind: grass, sand or snow.</summary>
    public float GroundReach => CollisionRadius * 1.3f;

    /// <summary>True while the group fades in or out.</summary>
    public bool IsFading => _presence != Goal;

    /// <summary>Whether the group is drawn, be it only faintly.</summary>
    public bool IsSeen => _presence > 0;

    /// <summary>
    /// Whether the land lets the plants grow here (see `IsOnCourse`), and no larger group of plants is too near.
    /// </summary>
    public bool Grows => !IsOnCourse && !_isCrowded;

    /// <summary>
    /// The drawing of the group of trees if single trees can be removed from it around soldiers and cities; null for other plants.
    /// </summary>
    public WorldSprite? Wood => _sprites.Count == 1 && WoodPicture.Of(_sprites[0].Sprite) is not null ? _sprites[0] : null;

    /// <summary>
    /// Returns which drawing the plants have at a position in their wood. `shade` tells the position: 0 is the wood's sunny side, and
    /// nearly 1 its shady side.
    /// </summary>
    public Sprite? LookAt(float shade) =>
        _looks.Count > 0 ? _looks[(int)(shade * _looks.Count)]
        : _drawings.Count > 0 ? _drawings[0]
        : _sprites[0].Sprite;

    /// <summary>Half the width of the plants' drawing at the camera's present distance, in map units.</summary>
    public float DrawnReach => _sprites is [{ } view, ..] ? WoodPicture.ReachOf(view) : 0;

    /// <summary>The part of the map that the group's drawing covers.</summary>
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

    /// <summary>Checks whether the group is to be shown. `taken` is the ground on which no trees or rocks may be.</summary>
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

    /// <summary>
    /// Begins to load the group's pictures, since the group may be seen soon. Returns true if all of them are loaded already.
    /// </summary>
    public bool ExpectPictures()
    {
        var areThere = true;
        foreach (var sprite in _sprites)
        {
            // A wood with soldiers or a city in it is drawn tree by tree. That needs another picture than the drawing of the whole wood.
            var drawing = sprite.Enabled ? sprite.Sprite : WoodPicture.Of(sprite.Sprite)?.Floor;
            Assets.Expect(drawing);
            areThere &= drawing is not { IsThere: false };
        }
        return areThere;
    }

    /// <summary>
    /// True if the plants cannot grow at their position: a river, a road or mountains are there, the ground is of a kind on which such
    /// plants don't grow, or two kinds of ground meet there.
    /// </summary>
    public bool IsOnCourse { get; private set; }

    /// <summary>True when the wood's other trees hide the group on all sides, so that it need not be drawn.</summary>
    public bool IsHidden { get; set; }

    /// <summary>
    /// True when an army's camp or a dragon's fire has removed this group, such as a hedge or a single tree. It comes back only while its
    /// position is out of view.
    /// </summary>
    public bool IsTrodden { get; set; }

    /// <summary>
    /// True while something stands in the wood, but the drawings of the wood's single trees are not loaded yet. The whole wood is hidden
    /// until then, since it would cover what stands in it.
    /// </summary>
    public bool AwaitsTrees { get; set; }

    /// <summary>
    /// Whether the group is hidden where an army camps. Armies that march or fight don't hide it. Woods are never hidden as a whole: only
    /// those of their trees are removed that stand where the army is.
    /// </summary>
    public bool CanBeTrodden => !_isLow && Wood is null;

    /// <summary>
    /// Whether troops march around the group, as they do for a shrine, an orchard or a rock, also beside a city. They don't avoid smaller
    /// groups, such as bushes.
    /// </summary>
    public bool IsSight => CanBeTrodden && (_spread > 0 || Reach >= DecoUpdater.LargeReach);

    /// <summary>
    /// Continues to fade the group in or out. The last call of `HandleAsyncUpdate` has decided whether it is to be shown.
    /// </summary>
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
    /// Hides this group if it is a sight (see `_spread`), and `other` is larger and too near, even while `other` itself is not shown.
    /// Otherwise the two groups of plants would replace each other again and again. Returns true if this call has hidden the group.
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
        var room = (Reach + other.Reach) * LeastSpacing;
        var isBehind = other.Reach > Reach || other.Reach == Reach && there.X < here.X;
        return isBehind && !other.IsOnCourse && Vector2.DistanceSquared(here, there) < room * room;
    }

    private bool IsCulledByCollision(List<TakenGround> taken)
    {
        // Woods are not hidden as a whole: `WoodParter` removes only those of their trees that stand on ground in `taken`.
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

    /// <summary>
    /// Returns the scale of plants for a distance of the camera. It changes evenly between the scales that `atMaxDistance` gives for the
    /// far ends of the zoom levels, and is 1 for a level without an entry.
    /// </summary>
    public static float ScaleAt(float distance, Map<ELevelOfDetail, float> atMaxDistance)
    {
        var camera = CameraManager.Instance;
        var seen = camera.GetLODByDistance(distance);
        // When the camera is nearer than `NearestLevel`, these plants are not shown. They already get the scale of that level, so that they
        // have the right size as soon as the camera is far enough away.
        var level = seen < NearestLevel ? NearestLevel : seen;
        if (!atMaxDistance.TryGetValue(level, out var to))
            return 1;
        var from = atMaxDistance.Get(level - 1, to);
        return from + (to - from) * Math.Clamp(camera.GetRatioByDistance(distance), 0, 1);
    }
}
