using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Ground on which something stands.</summary>
public readonly record struct TakenGround(Vector2 Place, float Radius)
{
    // Units behind and before its middle that a large city takes. It is seen at an angle, and wider than deep.
    private const float MostDepth = 15;

    // Units of grass around it. A tree before it would reach up into its picture, so there are more of them on that side.
    private const float Lawn = 2;
    private const float Before = 1.5f;
    private const float Raggedness = 0.8f;

    /// <summary>
    /// Units to both sides of it where armies fight who lives there: no wood, pond, orchard or shrine is there, or they would stand in it.
    /// </summary>
    public float Battleground { get; init; }

    /// <summary>Where no tree of a wood may stand.</summary>
    public Glade Glade =>
        new(
            Place - new Vector2(0, Before),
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
/// Looks which decorations are to be seen, a few in each frame, and only after something has changed: the camera's distance, or what stands
/// among them.
/// </summary>
public sealed class DecoUpdater : ComponentSingleton<DecoUpdater>
{
    /// <summary>Smaller changes of the camera's distance make no difference to be seen, in parts of the distance.</summary>
    public const float SeenZoom = 0.03f;

    private const double SliceSeconds = 0.001;

    // Of a frame in which woods part below closed clouds, and how many are looked at between two looks at the clock.
    private const double SettlingSeconds = 0.004;
    private const int SettledAtOnce = 30;

    // Whoever comes back to a place soon finds it as he left it.
    private const int MostClearings = 20;

    /// <summary>From this reach on a group is a wood, a field or a lake.</summary>
    public const float LargeReach = 7;

    // Who lives in a lair never leaves it for a fight.
    private const float AroundLair = 24;

    private readonly List<Wood> _woods = [];
    private readonly List<DecoGroupController> _groups = [];
    private readonly List<DecoGroupController> _fading = [],
        _large = [];
    private readonly Dictionary<FieldObjectBase, TakenGround> _fieldsToCullDeco = [];
    private readonly List<TakenGround> _taken = [];

    // Places that the server has told of. Woods give way to them before they are seen, or trees would be there first and then go.
    private readonly List<FieldObjectCommon> _places = [];

    // Groups that stand on the map again, as the camera has left the city, and whose woods have yet to part.
    private readonly List<DecoGroupController> _unsettled = [];

    // Places that were left for good, in sight. Trees come back to the oldest when there are many, and nobody looks.
    private readonly List<TakenGround> _clearings = [];
    private float _lastDistance;
    private int _next,
        _left;
    private bool _isTakenStale,
        _showsCountryside;

    public IReadOnlyList<DecoGroupController> Groups => _groups;

    /// <summary>Some woods still stand over cities and camps: clouds hide them until then.</summary>
    public bool IsSettling => _unsettled.Count > 0;

    /// <summary>The camera's distance for which woods have their size: the last small step of a zoom follows when the camera rests.</summary>
    public float GrownFor { get; private set; }

    /// <summary>How many groups are looked at in one frame at least; more while there is time.</summary>
    public int GroupsInFrame { get; set; } = 60;

    /// <summary>
    /// Decorations around it are hidden. The ground of camps and lairs is known before they are seen, and all other troops fight among trees: also
    /// raiders, and who comes out of a nest.
    /// </summary>
    public void AddFieldObjectToCullDeco(FieldObjectBase view)
    {
        if (view is Troop || !_fieldsToCullDeco.TryAdd(view, default))
            return;
        MeasureAnew(view);
        view.OnPositionChanged.Listen(view.Use, _ => MeasureAnew(view));
    }

    /// <summary>One of them has moved or grown.</summary>
    public void MeasureAnew(FieldObjectBase view)
    {
        if (!_fieldsToCullDeco.ContainsKey(view))
            return;
        _fieldsToCullDeco[view] = new TakenGround(view.DecoPlace, view.DecoRadius);
        _isTakenStale = true;
        _left = _groups.Count;
    }

    public void RemoveFieldObjectToCullDeco(FieldObjectBase view)
    {
        if (!_fieldsToCullDeco.Remove(view))
            return;
        _isTakenStale = true;
        _left = _groups.Count;
    }

    /// <summary>They are looked at at once, so that no tree flashes up in a city.</summary>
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
                // At once: it has hardly been seen yet, and would be noticed as it fades.
                if (!other.GiveWayTo(group))
                    continue;
                other.HandleAsyncUpdate(Taken);
                other.EndFade();
            }
            _large.Add(group);
            _left = _groups.Count;
        }
        group.HandleAsyncUpdate(Taken);
        group.EndFade();
        if (!Assets.IsHurried)
            group.ExpectPictures();
    }

    /// <summary>
    /// Asks for the pictures of all that is about to be seen. True when they are there, and no wood is still coming or going. Beside a city none of
    /// them is seen.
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

    /// <summary>All at once: there are thousands of groups, and many chunks may leave in one frame.</summary>
    public void DelDecoGroups(IEnumerable<DecoGroupController> groups)
    {
        var leaving = groups.ToHashSet();
        _groups.RemoveAll(leaving.Contains);
        _large.RemoveAll(leaving.Contains);
        _fading.RemoveAll(leaving.Contains);
        _unsettled.RemoveAll(leaving.Contains);
        if (!WoodParter.IsCreated)
            return;
        foreach (var group in leaving)
            if (group.Wood is { } wood)
                WoodParter.Instance.Forget(wood);
    }

    // Null for what leaves the trees around it.
    private static TakenGround? GroundOf(FieldObjectCommon one)
    {
        var place = one.GetWorldPosition();
        return one switch
        {
            FieldObjectCity city => new TakenGround(place, City.DecoRadiusOf(city)),
            FieldObjectStayableBase or FieldObjectMonsterNest => new TakenGround(place, one.GetSize(EFieldObjectSizeType.Collision)),
            FieldObjectBoss or FieldObjectNpcTroop { IsWandering: false, LevelNode.AppearanceType: EAppearanceType.SingleMonster } =>
                new TakenGround(place, MonsterTroop.LairReach * RaidBoss.SizeOf(one)) { Battleground = AroundLair },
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
        _left = _groups.Count;
    }

    private void RemovePlace(FieldObjectCommon one)
    {
        if (!_places.Remove(one))
            return;
        if (GroundOf(one) is { } ground)
            LeaveClearing(ground);
        _isTakenStale = true;
        _left = _groups.Count;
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
        _left = _groups.Count;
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

    // All at once, or trees would shift against their neighbours.
    private void GrowWoods()
    {
        GrownFor = CameraManager.Instance.DistanceFromViewPoint;
        _left = _groups.Count;
        foreach (var wood in _woods)
            wood.Grow();
    }

    // Beside a city other plants stand there, and they change places at once.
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
        _unsettled.Clear();
        if (showsCountryside)
            return;
        // On a field without clouds they are few, and nobody may see them part.
        if (TerrainManager.Instance.SingleLOD)
            WoodParter.Instance.Settle(_groups);
        else
            _unsettled.AddRange(_groups);
    }

    // All in one frame would hold it up.
    private void SettleWoods()
    {
        var latest = GameClock.WorkTime + SettlingSeconds;
        while (_unsettled.Count > 0 && GameClock.WorkTime < latest)
        {
            var first = Math.Max(0, _unsettled.Count - SettledAtOnce);
            var some = _unsettled[first..];
            _unsettled.RemoveRange(first, some.Count);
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
        // The frame that changes the view has enough to do, so woods part from the next one on.
        SettleWoods();
        ChangeView(TerrainManager.Instance.ShowsCountryside);
        // It goes on where it was, or a zoom that lasts would always begin with the same ones.
        var latest = GameClock.WorkTime + SliceSeconds;
        for (var i = 0; _left > 0 && _groups.Count > 0 && (i < GroupsInFrame || GameClock.WorkTime < latest); i++, _left--)
        {
            _next++;
            if (_next >= _groups.Count)
                _next = 0;
            LookAgain(_groups[_next]);
        }
        for (var i = _fading.Count - 1; i >= 0; i--)
        {
            _fading[i].Fade((float)GameClock.Delta);
            if (!_fading[i].IsFading)
                _fading.RemoveAt(i);
        }
    }

    /// <summary>It comes or goes if it has to.</summary>
    public void LookAgain(DecoGroupController group)
    {
        group.HandleAsyncUpdate(Taken);
        if (!group.IsFading)
            return;
        // Out of sight, below a camera in flight and among the woods of the plan, nobody sees it come or go.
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

    /// <summary>The ground that those in the way take.</summary>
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
