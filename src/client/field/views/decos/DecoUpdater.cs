using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The ground that something on the map takes, on which no trees or rocks may be.</summary>
public readonly record struct TakenGround(Vector2 Place, float Radius)
{
    // An object's ground reaches at most this many map units up the map from the object's middle, and at most as many down. To the sides it
    // may reach farther: large cities are seen at an angle, and so are less deep than wide.
    private const float MostDepth = 15;

    // Map units of grass between an object and the trees around it.
    private const float Lawn = 2;

    // The free ground around an object is moved by this many map units towards the lower edge of the screen. Otherwise a tree in front of
    // the object would cover its lower part.
    private const float GladeShift = 1.5f;

    // Trees up to this far outside the free ground may be removed as well, in widths of a tree, so that its edge is uneven.
    private const float Raggedness = 0.8f;

    /// <summary>
    /// For the lair of a monster: how much ground armies need to fight it, in map units to each side. No wood, pond, orchard or shrine is
    /// shown there, since the armies would stand in it.
    /// </summary>
    public float Battleground { get; init; }

    /// <summary>The ground on which no tree of a wood may stand.</summary>
    public Glade Glade =>
        new(
            Place - new Vector2(0, GladeShift),
            MathF.Max(0, Radius - MostDepth) + Battleground,
            HalfDepth: 0,
            MathF.Min(Radius, MostDepth) + Lawn
        )
        {
            Raggedness = Raggedness,
        };

    public bool Touches(Vector2 place, float radius)
    {
        var offset = place - Place;
        var reach = Radius + radius;
        offset.Y *= reach / (MathF.Min(Radius, MostDepth) + radius);
        return offset.LengthSquared() < reach * reach;
    }
}

/// <summary>
/// Decides which groups of plants and rocks are shown on the map. It checks a few in each frame, and only after the camera's distance or
/// the objects on the map have changed.
/// </summary>
public sealed class DecoUpdater : ComponentSingleton<DecoUpdater>
{
    /// <summary>
    /// The woods are scaled anew when the camera's distance has changed by at least this part of its former value. The player doesn't
    /// notice smaller changes.
    /// </summary>
    public const float SeenZoom = 0.03f;

    // How many seconds of each frame may be used to check which plants are to be shown.
    private const double CheckSeconds = 0.001;

    // How many seconds of each frame may be used to remove the trees around objects in woods, while clouds hide the land.
    private const double OpeningSeconds = 0.004;

    // Trees are removed around objects in this many woods before the time that this takes is checked again.
    private const int OpenedAtOnce = 30;

    // When an object disappears from the map, its ground stays free of trees, so that a player who soon comes back finds it unchanged. This
    // is how many such clearings are kept.
    private const int MostClearings = 20;

    /// <summary>Groups of plants with at least this radius, in map units, are large: woods, fields and lakes.</summary>
    public const float LargeReach = 7;

    // Width of the ground on each side of a monster's lair that stays free of trees, in map units. Armies fight the monster there.
    private const float LairBattleground = 24;

    private readonly List<Wood> _woods = [];
    private readonly List<DecoGroupController> _groups = [];
    private readonly List<DecoGroupController> _fading = [],
        _large = [];
    private readonly Dictionary<FieldObjectBase, TakenGround> _fieldsToCullDeco = [];
    private readonly List<TakenGround> _taken = [];

    // All objects known from the server around which trees are removed. The trees are removed before an object comes into view, so that the
    // player doesn't see them fade.
    private readonly List<FieldObjectCommon> _places = [];

    // Groups of plants that are shown again after the camera was near a city. The trees around the objects in them have not been removed
    // yet.
    private readonly List<DecoGroupController> _unopened = [];

    // The ground of objects that disappeared while they were in view. It stays free of trees. If there are more than `MostClearings`, trees
    // come back to the oldest one that is out of view.
    private readonly List<TakenGround> _clearings = [];
    private float _lastDistance;

    // The index of the group of plants for which `OnFrame` last checked whether it is to be shown, and how many groups are left to check.
    private int _lastChecked,
        _leftToCheck;
    private bool _isTakenStale,
        _showsCountryside;

    public IReadOnlyList<DecoGroupController> Groups => _groups;

    /// <summary>
    /// True while trees still cover cities and camps, because they have not been removed yet. Clouds hide the land until then.
    /// </summary>
    public bool IsSettling => _unopened.Count > 0;

    /// <summary>
    /// The camera's distance for which the woods were last scaled. Very small changes of the distance are left out until the camera rests.
    /// </summary>
    public float GrownFor { get; private set; }

    /// <summary>
    /// The least number of groups of plants for which each frame checks whether they are to be shown. More are checked if there is time.
    /// </summary>
    public int GroupsInFrame { get; set; } = 60;

    /// <summary>
    /// Hides plants and rocks around an object until the object is removed. Does nothing for troops: `AddPlace` already keeps the ground of
    /// monsters' camps and lairs free, and all other troops may stand among trees.
    /// </summary>
    public void AddFieldObjectToCullDeco(FieldObjectBase view)
    {
        if (view is Troop || !_fieldsToCullDeco.TryAdd(view, default))
            return;
        MeasureAnew(view);
        view.OnPositionChanged.Listen(view.Use, _ => MeasureAnew(view));
    }

    /// <summary>Measures an object's ground again when it has moved or grown.</summary>
    public void MeasureAnew(FieldObjectBase view)
    {
        if (!_fieldsToCullDeco.ContainsKey(view))
            return;
        _fieldsToCullDeco[view] = new TakenGround(view.DecoPlace, view.DecoRadius);
        _isTakenStale = true;
        _leftToCheck = _groups.Count;
    }

    public void RemoveFieldObjectToCullDeco(FieldObjectBase view)
    {
        if (!_fieldsToCullDeco.Remove(view))
            return;
        _isTakenStale = true;
        _leftToCheck = _groups.Count;
    }

    /// <summary>
    /// Adds groups of plants and checks at once whether they are to be shown. Otherwise trees would be seen in a city for a moment.
    /// </summary>
    public void AddDecoGroups(List<DecoGroupController> groups)
    {
        foreach (var group in groups)
            Add(group);
        WoodParter.Instance.Settle(groups);
    }

    private void Add(DecoGroupController group)
    {
        _groups.Add(group);
        if (group.Reach >= LargeReach)
        {
            foreach (var other in _large)
            {
                group.GiveWayTo(other);
                // If the new group and another one are too near each other, the smaller one is hidden at once. The player would notice a
                // fade.
                if (!other.GiveWayTo(group))
                    continue;
                other.HandleAsyncUpdate(Taken);
                other.EndFade();
            }
            _large.Add(group);
            _leftToCheck = _groups.Count;
        }
        group.HandleAsyncUpdate(Taken);
        group.EndFade();
        if (!Assets.IsHurried)
            group.ExpectPictures();
    }

    /// <summary>
    /// Begins to load the pictures of all plant groups that are shown. Returns true when all are loaded and no wood is fading. When the
    /// camera is near a city, these groups are hidden, and nothing has to be loaded.
    /// </summary>
    public bool ExpectPlants()
    {
        if (_showsCountryside)
            return true;
        var areThere = true;
        foreach (var group in _groups)
        {
            areThere &= !group.AwaitsTrees && !(group.IsFading && group.Wood is not null);
            if (group.IsSeen)
                areThere &= group.ExpectPictures();
        }
        return areThere;
    }

    public void AddWood(Wood wood) => _woods.Add(wood);

    public void DelWood(Wood wood) => _woods.Remove(wood);

    /// <summary>Removes many groups of plants at once, which is quicker than one by one: there are thousands of them.</summary>
    public void DelDecoGroups(IEnumerable<DecoGroupController> groups)
    {
        var leaving = groups.ToHashSet();
        _groups.RemoveAll(leaving.Contains);
        _large.RemoveAll(leaving.Contains);
        _fading.RemoveAll(leaving.Contains);
        _unopened.RemoveAll(leaving.Contains);
        if (!WoodParter.IsCreated)
            return;
        foreach (var group in leaving)
            if (group.Wood is { } wood)
                WoodParter.Instance.Forget(wood);
    }

    // Returns the ground around an object on which no trees may stand; null if trees may stand beside the object.
    private static TakenGround? GroundOf(FieldObjectCommon one)
    {
        var place = one.GetWorldPosition();
        return one switch
        {
            FieldObjectCity city => new TakenGround(place, City.DecoRadiusOf(city)),
            FieldObjectStayableBase or FieldObjectMonsterNest => new TakenGround(place, one.GetSize(EFieldObjectSizeType.Collision)),
            FieldObjectBoss or FieldObjectNpcTroop { IsWandering: false, LevelNode.AppearanceType: EAppearanceType.SingleMonster } =>
                new TakenGround(place, MonsterTroop.LairReach * RaidBoss.SizeOf(one)) { Battleground = LairBattleground },
            FieldObjectNpcTroop { IsWandering: false } => new TakenGround(place, NpcTroop.CampReach),
            _ => null,
        };
    }

    private void AddPlace(FieldObjectCommon one)
    {
        if (GroundOf(one) is null)
            return;
        _places.Add(one);
        _isTakenStale = true;
        _leftToCheck = _groups.Count;
    }

    private void RemovePlace(FieldObjectCommon one)
    {
        if (!_places.Remove(one))
            return;
        if (GroundOf(one) is { } ground)
            LeaveClearing(ground);
        _isTakenStale = true;
        _leftToCheck = _groups.Count;
    }

    private void LeaveClearing(TakenGround ground)
    {
        if (FieldObjectContextManager.Instance.IsGoneForGood && IsInSight(ground))
            _clearings.Add(ground);
    }

    private static bool IsInSight(TakenGround ground) => CameraManager.Instance.ViewBox2D.Grown(ground.Glade.Reach).Contains(ground.Place);

    private void ForgetClearing()
    {
        if (_clearings.Count <= MostClearings)
            return;
        var oldest = _clearings.FindIndex(static ground => !IsInSight(ground));
        if (oldest < 0)
            return;
        _clearings.RemoveAt(oldest);
        _isTakenStale = true;
        _leftToCheck = _groups.Count;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var objects = FieldObjectContextManager.Instance;
        foreach (var one in objects.FieldObjects)
            AddPlace(one);
        objects.AddSpawnedListener(AddPlace).EndWith(Life);
        objects.OnDestroying.Listen(Life, RemovePlace);
        CameraManager.Instance.OnZoomChanged.Listen(
            Life,
            change =>
            {
                if (MathF.Abs(change.Distance - GrownFor) < GrownFor * SeenZoom)
                    return;
                GrowWoods();
            }
        );
    }

    // Scales all woods in the same frame. Otherwise trees of neighbouring woods would shift against one another.
    private void GrowWoods()
    {
        GrownFor = CameraManager.Instance.DistanceFromViewPoint;
        _leftToCheck = _groups.Count;
        foreach (var wood in _woods)
            wood.Grow();
    }

    // Hides all groups of plants when the camera comes near a city, where `Countryside` shows other plants. Shows them again when the
    // camera moves away.
    private void ChangeView(bool showsCountryside)
    {
        if (_showsCountryside == showsCountryside)
            return;
        _showsCountryside = showsCountryside;
        foreach (var group in _groups)
        {
            group.HandleAsyncUpdate(Taken);
            group.EndFade();
        }
        _unopened.Clear();
        if (showsCountryside)
            return;
        // A map with a single zoom level has no clouds that could hide the land while trees are removed. The trees around objects are
        // removed in this frame, which is quick enough, since there are few woods.
        if (TerrainManager.Instance.SingleLOD)
            WoodParter.Instance.Settle(_groups);
        else
            _unopened.AddRange(_groups);
    }

    // Removes the trees around objects in some of the woods where this is left to do. All woods would take too long for one frame.
    private void OpenWoods()
    {
        var latest = GameClock.WorkTime + OpeningSeconds;
        while (_unopened.Count > 0 && GameClock.WorkTime < latest)
        {
            var first = Math.Max(0, _unopened.Count - OpenedAtOnce);
            var some = _unopened[first..];
            _unopened.RemoveRange(first, some.Count);
            WoodParter.Instance.Settle(some);
        }
    }

    protected override void OnFrame()
    {
        ForgetClearing();
        var distance = CameraManager.Instance.DistanceFromViewPoint;
        if (distance == _lastDistance && distance != GrownFor)
            GrowWoods();
        _lastDistance = distance;
        // Removes trees only from woods that were shown in an earlier frame. Those that `ChangeView` shows now have to wait, or this frame
        // would take too long.
        OpenWoods();
        ChangeView(TerrainManager.Instance.ShowsCountryside);
        // Continues with the group of plants after the one that was checked last. Otherwise only the first groups would be checked while
        // the camera's distance keeps changing.
        var latest = GameClock.WorkTime + CheckSeconds;
        for (var i = 0; _leftToCheck > 0 && _groups.Count > 0 && (i < GroupsInFrame || GameClock.WorkTime < latest); i++, _leftToCheck--)
        {
            _lastChecked++;
            if (_lastChecked >= _groups.Count)
                _lastChecked = 0;
            LookAgain(_groups[_lastChecked]);
        }
        for (var i = _fading.Count - 1; i >= 0; i--)
        {
            _fading[i].Fade((float)GameClock.Delta);
            if (!_fading[i].IsFading)
                _fading.RemoveAt(i);
        }
    }

    /// <summary>Checks whether a group of plants is to be shown, and lets it fade in or out if that has changed.</summary>
    public void LookAgain(DecoGroupController group)
    {
        group.HandleAsyncUpdate(Taken);
        if (!group.IsFading)
            return;
        // Shows or hides the plants at once if the player would not see them fade: out of view, while the camera flies, or on the map at
        // the farthest zoom.
        var camera = CameraManager.Instance;
        if (
            camera.CameraLocked
            || MapPlan.Current is { HasWoods: true }
            || !camera.ViewBox2D.Contains(MathUtil.SwizzleXY(group.Owner.Position))
        )
            group.EndFade();
        else if (!_fading.Contains(group))
            _fading.Add(group);
    }

    /// <summary>All ground on which no plants or rocks may be.</summary>
    public List<TakenGround> Taken
    {
        get
        {
            if (!_isTakenStale)
                return _taken;
            _isTakenStale = false;
            _taken.Clear();
            _taken.AddRange(_fieldsToCullDeco.Values);
            _taken.AddRange(_clearings);
            foreach (var one in _places)
                if (GroundOf(one) is { } ground)
                    _taken.Add(ground);
            return _taken;
        }
    }
}
