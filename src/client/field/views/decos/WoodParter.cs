using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Woods part around the troops that stand or march in them, so that soldiers are seen on the ground and not on the crowns, and around cities and
/// all else that stands there.
/// </summary>
[FrameOrder(100)]
public sealed class WoodParter : ComponentSingleton<WoodParter>
{
    // Which woods have somebody in them is looked at in so many steps, and which trees are in the way in so many.
    private const int StepsBetweenLooks = 12;
    private const int StepsBetweenTrees = 6;

    // While the camera rises or sinks, cities grow or shrink among the trees all the time. A wood is then looked at more rarely, and its trees go and
    // come faster, or it would never be at rest, which is when one picture serves for it.
    private const int StepsWhileZooming = 24;
    private const float PaceWhileZooming = 24;

    // A zoom is over so long after the last change that can be seen.
    private const double ZoomSeconds = 0.15;

    // While the game starts it has many frames that nobody sees. A long frame counts as several steps, or trees would go late, and many at once.
    private const double ShortestStep = 0.01;
    private const double UsualStep = 1 / 60.0;

    // Units of the map around fighters in which no tree comes back.
    private const float AroundFight = 15;

    // Units before a grove at which soldiers on their way to it have the picture of its single trees come.
    private const float Approach = 15;

    // Of its drawing, the part in which a camp treads a hedge or a lonely tree down.
    private const float Trodden = 0.7f;

    // Units around the middle of what grows alone. All that takes more ground is water, a hedge or a building.
    private const float LonelyTree = 4;

    private readonly List<Troop> _troops = [];

    // Of soldiers, fighters come first.
    private readonly List<Glade> _soldiers = [],
        _places = [],
        _near = [];
    private readonly Dictionary<WorldSprite, PartedWood> _parted = [];
    private readonly List<WorldSprite> _ended = [];

    // Pictures of single trees that are on their way.
    private readonly HashSet<Sprite> _coming = [];

    // Those of `_parted` that stand beside cities: only soldiers are in their way.
    private readonly HashSet<WorldSprite> _groves = [];
    private double _steppedAt,
        _zoomedAt;
    private float _distance;
    private int _step,
        _lastStep,
        _fighters,
        _soldiersNear;
    private bool _isPartingDue;

    // All soldiers are in it.
    private Area _army;

    /// <summary>Woods part around it until it is removed.</summary>
    public void Add(Troop troop) => _troops.Add(troop);

    public void Remove(Troop troop) => _troops.Remove(troop);

    /// <summary>The wood leaves the map, or gets another look.</summary>
    public void Forget(WorldSprite wood)
    {
        _groves.Remove(wood);
        if (_parted.Remove(wood, out var parted))
            parted.End();
    }

    /// <summary>The group may be seen soon: where somebody or something is in it, its trees are drawn one by one, from a page of their own.</summary>
    public void ExpectTrees(DecoGroupController group)
    {
        if (group.Wood is not { } wood)
            return;
        FindNear(wood);
        var (place, reach) = (Wood.FindAhead(wood.Owner).Place, WoodPicture.ReachOf(wood));
        // A flight down from the plan of the world, where no wood parts yet, waits for them too.
        if (_near.Count > 0 || DecoUpdater.Instance.Taken.Exists(ground => ground.Glade.IsNear(place, reach)))
            Assets.Expect(WoodPicture.Of(wood.Sprite)?.Floor);
    }

    /// <summary>The groups have just come: their trees are not seen going.</summary>
    public void Settle(IReadOnlyList<DecoGroupController> groups)
    {
        FindGlades();
        foreach (var group in groups)
        {
            if (!group.IsSeen || group.Wood is not { } wood || Settle(group, wood))
                continue;
            group.AwaitsTrees = true;
            DecoUpdater.Instance.LookAgain(group);
            group.EndFade();
        }
    }

    // False while the picture of the trees has yet to come, and a place lies among them. Soldiers are drawn above them, so their wood stays.
    private bool Settle(DecoGroupController group, WorldSprite wood)
    {
        Part(group, wood);
        if (!_parted.TryGetValue(wood, out var parted))
            return _near.Count == _soldiersNear;
        parted.Settle(_near);
        return true;
    }

    protected override void OnLateFrame()
    {
        var passed = GameClock.Time - _steppedAt;
        if (passed < ShortestStep)
            return;
        _steppedAt = GameClock.Time;
        KeepDistance();
        _lastStep = _step;
        _step += Math.Clamp((int)Math.Round(passed / UsualStep), 1, StepsBetweenTrees);
        if (IsTurn(StepsBetweenTrees))
            FindGlades();
        _isPartingDue |= HaveTreesCome() || IsTurn(StepsBetweenLooks);
        // Below closed clouds woods part piece by piece.
        if (_isPartingDue && !DecoUpdater.Instance.IsSettling)
            PartWoods();
        _ended.Clear();
        var isZooming = GameClock.Time < _zoomedAt + ZoomSeconds;
        var between = isZooming ? StepsWhileZooming : StepsBetweenTrees;
        var seconds = (float)passed * (isZooming ? PaceWhileZooming : 1);
        var turn = 0;
        foreach (var (whole, wood) in _parted)
        {
            // Each looks in another step.
            turn++;
            // Of a grove whose city is built anew.
            if (!whole.IsAlive())
            {
                _ended.Add(whole);
                continue;
            }
            var looks = IsTurn(between, turn);
            if (!looks && wood.IsAtRest)
            {
                wood.KeepColour();
                continue;
            }
            if (looks)
                FindNear(whole);
            wood.Update(looks ? _near : null, seconds, IsInSight(whole.Owner, WoodPicture.ReachOf(whole)));
            if (!wood.IsWhole || !looks || _near.Count > 0)
                continue;
            // Its drawing in one piece may have left meanwhile, and the wood would vanish until that is back.
            Assets.Expect(whole.Sprite);
            if (whole.Sprite is not { IsThere: false })
                _ended.Add(whole);
        }
        foreach (var wood in _ended)
            Forget(wood);
    }

    // Of what is done once in so many steps, and of several such things each in another one.
    private bool IsTurn(int steps, int shift = 0) => (_step + shift) / steps > (_lastStep + shift) / steps;

    // They are asked for in each step: between two looks they might leave again.
    private bool HaveTreesCome()
    {
        foreach (var floor in _coming)
            Assets.Expect(floor);
        // The camera stays over the plan of the world until they are there.
        if (MapPlan.Current is { HasWoods: true })
            Assets.HurryExpected();
        return _coming.RemoveWhere(static floor => floor.IsThere) > 0;
    }

    private void KeepDistance()
    {
        var distance = CameraManager.Instance.DistanceFromViewPoint;
        if (MathF.Abs(distance - _distance) < _distance * DecoUpdater.SeenZoom)
            return;
        (_distance, _zoomedAt) = (distance, GameClock.Time);
    }

    /// <summary>Soldiers have been there not long ago. A lane beside a fight stays open until that is over.</summary>
    public bool LiesFallow(ref double troddenAt, Vector2 place, float luck)
    {
        if (!GivingWay.IsInLane(troddenAt, luck))
            return false;
        for (var i = 0; i < _fighters; i++)
            if (_soldiers[i].IsNear(place, AroundFight))
                troddenAt = Math.Max(troddenAt, GameClock.Time);
        return true;
    }

    private static bool IsInSight(SceneObject one, float reach) =>
        CameraManager.Instance.ViewBox2D.Grown(reach).Contains(MathUtil.SwizzleXY(one.Position));

    private void FindGlades()
    {
        _soldiers.Clear();
        _fighters = 0;
        foreach (var troop in _troops)
            if (troop.FindGlade() is { } glade)
                AddSoldiers(glade);
        _places.Clear();
        // In flight the woods at its end are laid while the plan is still seen.
        if (LODViewResource.IsFilterView(TerrainManager.Instance.ShownLevel))
            return;
        foreach (var ground in DecoUpdater.Instance.Taken)
            _places.Add(ground.Glade);
    }

    private void AddSoldiers(in Glade glade)
    {
        var ground = Area.Around(glade.Place, new Vector2(2 * glade.Reach));
        _army = _soldiers.Count == 0 ? ground : Area.Between(Vector2.Min(_army.Min, ground.Min), Vector2.Max(_army.Max, ground.Max));
        _soldiers.Add(glade);
        if (!glade.IsFelled)
            return;
        (_soldiers[_fighters], _soldiers[^1]) = (glade, _soldiers[_fighters]);
        _fighters++;
    }

    private void PartWoods()
    {
        _isPartingDue = false;
        var groups = DecoUpdater.Instance.Groups;
        // Near other people's cities and camps woods are not drawn, but the next step back shows them.
        var mayBeSeen = TerrainManager.Instance.ShowsCountryside && !CameraManager.Instance.IsCurrentViewCityMine;
        for (var i = 0; i < groups.Count; i++)
        {
            var group = groups[i];
            if (group.CanBeTrodden)
            {
                var isTrodden = IsSeenTrodden(group) || IsInCamp(group);
                if (group.IsTrodden == isTrodden)
                    continue;
                group.IsTrodden = isTrodden;
                DecoUpdater.Instance.LookAgain(group);
                continue;
            }
            if (group.Wood is not { } wood)
                continue;
            if (group.AwaitsTrees && Settle(group, wood))
            {
                group.AwaitsTrees = false;
                DecoUpdater.Instance.LookAgain(group);
            }
            if (_parted.ContainsKey(wood) || !group.IsSeen && !mayBeSeen)
                continue;
            // What stands at a flight's end is told after its woods are laid.
            if (CameraManager.Instance.CameraLocked)
                Settle(group, wood);
            else
                Part(group, wood);
        }
    }

    // If somebody or something is in it. `_near` tells who.
    private void Part(DecoGroupController group, WorldSprite wood)
    {
        FindNear(wood);
        if (_near.Count > 0)
            Part(wood, isSeen: group.IsSeen || group.AwaitsTrees);
    }

    private void Part(WorldSprite wood, bool isSeen)
    {
        if (_parted.ContainsKey(wood) || WoodPicture.Of(wood.Sprite) is not { } picture)
            return;
        // The trees' own page comes within the next frames.
        if (!picture.Floor.IsThere)
        {
            Assets.Expect(picture.Floor);
            _coming.Add(picture.Floor);
        }
        else if (isSeen)
            _parted[wood] = new PartedWood(wood, picture);
    }

    /// <summary>
    /// For trees beside cities, which belong to no wood of the map: whether soldiers are where such a drawing would be, at that size, or have
    /// been there not long ago. A grove parts instead, and is in nobody's way. `troddenAt` is the tree's own.
    /// </summary>
    public static bool IsInTheWay(WorldSprite tree, float size, ref double troddenAt)
    {
        if (!IsCreated || tree.Sprite is not { } drawing)
            return false;
        var grove = WoodPicture.Of(drawing);
        var (place, area) = (MathUtil.SwizzleXY(tree.Owner.Position), WoodPicture.AreaOf(drawing));
        var isInTheWay = troddenAt > 0 && Instance.LiesFallow(ref troddenAt, place, LuckAt(place));
        if (Instance._soldiers.Count == 0)
            return isInTheWay;
        var covered = Area.Between(place + area.Min * size, place + area.Max * size);
        foreach (var glade in Instance._soldiers)
        {
            if (grove is not null && glade.IsNear(covered.Centre, covered.Width + Approach))
                Assets.Expect(grove.Floor);
            if (!glade.Touches(covered))
                continue;
            if (grove is not null)
            {
                Instance.PartGrove(tree);
                return false;
            }
            isInTheWay = true;
            troddenAt = Math.Max(troddenAt, glade.TroddenAt);
        }
        return isInTheWay;
    }

    private void PartGrove(WorldSprite grove)
    {
        Part(grove, isSeen: grove.Owner.ActiveInTree);
        if (_parted.ContainsKey(grove))
            _groves.Add(grove);
    }

    /// <summary>Fire takes the bushes and lonely trees so near to a place, until nobody looks.</summary>
    public static void Burn(Vector2 place, float reach)
    {
        foreach (var group in DecoUpdater.Instance.Groups)
        {
            var isNear = Vector2.Distance(MathUtil.SwizzleXY(group.Owner.Position), place) <= reach;
            if (!isNear || group.IsTrodden || group.CollisionRadius > LonelyTree || !group.CanBeTrodden)
                continue;
            group.IsTrodden = true;
            DecoUpdater.Instance.LookAgain(group);
        }
    }

    private static float LuckAt(Vector2 place) => Noise.At((int)place.X, (int)place.Y, 6);

    // A camp has been there, and somebody would see it come back. Nobody does below the plan of the world.
    private static bool IsSeenTrodden(DecoGroupController group) =>
        group.IsTrodden && MapPlan.Current is not { HasWoods: true } && IsInSight(group.Owner, group.DrawnReach);

    private bool IsInCamp(DecoGroupController group)
    {
        _near.Clear();
        AddSoldiersNear(MathUtil.SwizzleXY(group.Owner.Position), group.DrawnReach);
        if (_near.Count == 0)
            return false;
        var cover = group.Cover;
        cover = Area.Around(cover.Centre, cover.Size * Trodden);
        foreach (var glade in _near)
            if (glade.IsCamp && glade.Touches(cover))
                return true;
        return false;
    }

    // Fills `_near` with those that may lie between its trees, soldiers first.
    private void FindNear(WorldSprite wood)
    {
        var (place, reach) = (Wood.FindAhead(wood.Owner).Place, WoodPicture.ReachOf(wood));
        _near.Clear();
        AddSoldiersNear(place, reach);
        _soldiersNear = _near.Count;
        if (!_groves.Contains(wood))
            AddNear(_places, place, reach);
    }

    private void AddSoldiersNear(Vector2 place, float reach)
    {
        if (_soldiers.Count > 0 && _army.Grown(reach).Contains(place))
            AddNear(_soldiers, place, reach);
    }

    private void AddNear(List<Glade> glades, Vector2 place, float reach)
    {
        foreach (var glade in glades)
            if (glade.IsNear(place, reach))
                _near.Add(glade);
    }
}
