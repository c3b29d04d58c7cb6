using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// Places monsters and gather points, also those near a player's city, and brings them back after they were beaten or emptied.
/// </summary>
internal sealed partial class MapFeature
{
    private const int Monsters = 800;
    private const int GatherPoints = 800;

    // How many camps of each level are placed near a player's city.
    private const int CampsForCity = 2;
    private const float TroopRadius = 4;
    private const float PointRadius = 6;
    private const float MonsterSpeed = 8;

    /// <summary>The least distance between a beaten camp's new place and any army or recent fight, in map units.</summary>
    public const float FromArmies = 70;

    private static readonly TimeSpan ReturnTime = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan RestTime = TimeSpan.FromMinutes(1);

    // Around which place each camp comes back after a defeat: the city that it was placed for, or else its own first place. The camp's
    // object id is the key.
    private readonly Dictionary<long, Vector2> _grounds = [];

    // Where a nest, boss or called monster has just been beaten. No camp is placed near, since the winner's player still looks there.
    private readonly List<Vector2> _resting = [];

    /// <summary>Returns the rows of the monsters that live in camps all over the map.</summary>
    public static IEnumerable<DataCenter.NpcLevel.DataNode> HillfolkOf(IDataTables tables) =>
        tables.NpcLevel.DataList.Where(static row => row.RefNodeBy_GroupId()?.NpcType == ENPCType.Barbarian);

    private void PlaceWilds()
    {
        var monsters = HillfolkOf(Realm.Tables).ToArray();
        for (var i = 0; i < Monsters && monsters.Length > 0; i++)
            Monster(monsters[WeakFirst(monsters.Length, Realm.Random)].TemplateId);
        var points = Realm.Tables.FieldObjectGatherLevel.DataList;
        for (var i = 0; i < GatherPoints && points.Length > 0; i++)
            GatherPoint(points[Realm.Random.Next(points.Length)].TemplateId);
    }

    private static int WeakFirst(int count, Random chance) => (int)(Math.Pow(chance.NextDouble(), 1.5) * count);

    private void PlaceEasyTargets(Vector2 city)
    {
        for (var level = 1; level <= EasyLevel; level++)
            PlaceTargets(city, level, level);
    }

    // Places camps of one level and a gather point of each kind near a city.
    private void PlaceTargets(Vector2 city, int levelOfCamps, int levelOfPoints)
    {
        foreach (var row in HillfolkOf(Realm.Tables).Where(row => row.Level == levelOfCamps))
            for (var i = 0; i < CampsForCity; i++)
                Show(Monster(row.TemplateId, city));
        foreach (var row in Realm.Tables.FieldObjectGatherLevel.DataList.Where(row => row.Level == levelOfPoints))
            Show(GatherPoint(row.TemplateId, city));
    }

    private void Show(FieldObjectData? one)
    {
        if (one is not null)
            Sight.Follow(one);
    }

    // Reserves the place of a city or an alliance's building, and removes the camps and gather points around it that nobody uses.
    public void ClearAround(Vector2 place)
    {
        foreach (var one in FreeTargetsNear(place, EasyReach))
            Remove(one.objectId);
        Take(place);
    }

    // Returns the camps and gather points near a place that nobody uses, the nearest first.
    private List<FieldObjectData> FreeTargetsNear(Vector2 place, float reach = float.PositiveInfinity) =>
        [
            .. _objects
                .Values.Where(one => one is NPCData or GatherObjectData && Vector2.Distance(one.position, place) < reach && !IsInUse(one))
                .OrderBy(one => Vector2.Distance(one.position, place)),
        ];

    private bool IsInUse(FieldObjectData one) =>
        one is GatherObjectData { troopObjectId: not 0 } || _guests.ContainsKey(one.objectId) || MustStay(one);

    /// <summary>
    /// Whether the object may neither move nor vanish, because somebody fights it, a player's troop marches to it or gathers there, or a
    /// rally is called against it.
    /// </summary>
    public bool MustStay(FieldObjectData one) => Realm.Feature<BattleFeature>().IsFighting(one) || Marches.IsWanted(one.objectId);

    /// <summary>
    /// Places a monster with this row of `NpcLevel`, at `at` or on a free place near `near`. When a camp is beaten, the next one appears
    /// near `near` again. Returns null for an unknown row.
    /// </summary>
    public NPCData? Monster(int templateId, Vector2? near = null, Vector2? at = null, float? reach = null)
    {
        if (Realm.Tables.NpcLevel.GetDataNodeByIndex(templateId) is not { } row)
            return null;
        var monster = new NPCData
        {
            type = EFieldObjectType.NPC,
            radius = TroopRadius,
            npcType = row.RefNodeBy_GroupId()?.NpcType ?? ENPCType.Barbarian,
            npcTemplateId = row.TemplateId,
            npcLevel = row.Level ?? 1,
            spawnTime = Realm.Now.UtcDateTime,
        };
        Put(monster, Realm.NextId().objectId, at is { } place ? Take(place) : PlaceNear(near, reach ?? ReachForLevel(monster.npcLevel)));
        _grounds[monster.objectId] = near ?? monster.position;
        var preset = row.RefNodeBy_TroopPreset();
        var soldiers = preset?.SoldierList.Select(static one => (one.Id, (long)one.Count));
        ArmMonster(monster, monster.troop, preset?.RefNodeBy_MainCommanderBasicSet(), soldiers ?? []);
        return monster;
    }

    /// <summary>Gives a monster on the map its leader and its soldiers.</summary>
    public void ArmMonster(
        FieldObjectData monster,
        TroopData troop,
        DataCenter.CommanderBasicSet.DataNode? leader,
        IEnumerable<(string Id, long Count)> soldiers
    )
    {
        troop.soldierData =
        [
            .. soldiers.Select(one => SoldierData.Of(Realm.Tables.Soldier.GetDataNode(one.Id)?.TemplateId ?? 0, one.Count)),
        ];
        troop.targetRelationData = new FieldObjectTargetRelationData();
        troop.moveData = new FieldObjectMoveData
        {
            path = [monster.position],
            targetPosition = monster.position,
            speed = MonsterSpeed,
        };
        monster.battleData.commanderId = troop.commanderId = leader?.RefNodeBy_CommanderBasicId()?.TemplateId ?? 0;
        monster.battleData.maxSoldierAmount = monster.battleData.curSoldierAmount = troop.soldierData.Sum(static one => one.amount);
    }

    private GatherObjectData? GatherPoint(int templateId, Vector2? near = null, Vector2? at = null, float? reach = null)
    {
        if (Realm.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(templateId) is not { } row)
            return null;
        var point = new GatherObjectData
        {
            type = EFieldObjectType.GatherObject,
            radius = PointRadius,
            gatherType = row.GatherObjectType,
            gatherObjectLevelTemplateId = row.TemplateId,
            amount = row.ResourceDeposit,
        };
        Put(point, Realm.NextId().objectId, at is { } place ? Take(place) : PlaceNear(near, reach ?? ReachForLevel(row.Level)));
        return point;
    }

    private Vector2 PlaceNear(Vector2? near, float reach) =>
        near is null ? FreePlace(SettledReach, Realm.Random) : FreePlace(reach, Realm.Random, near, widening: 0.2f);

    // Returns how far from a city monsters and gather points of this level are placed. Level 1 is nearest, so that a new player's troop is
    // back within a minute.
    private static float ReachForLevel(int level) => level == 1 ? Room : EasyReach;

    /// <summary>
    /// Removes a beaten monster or an empty gather point, and places it again after a while: a monster elsewhere on its ground, a gather
    /// point at the same place or beside it.
    /// </summary>
    public void Replace(FieldObjectData gone)
    {
        // Nests, bosses and called monsters are brought back by their own features, if at all.
        var wild = _guests.ContainsKey(gone.objectId) ? null : Pack(gone);
        Remove(gone.objectId);
        if (wild is null)
        {
            _resting.Add(gone.position);
            Realm.After(RestTime, () => _resting.Remove(gone.position));
            return;
        }
        BringBack(
            wild.Value,
            Realm.Now.UtcDateTime + ReturnTime,
            () =>
                Show(
                    gone switch
                    {
                        NPCData monster => MoveCamp(monster, wild.Value.Around),
                        GatherObjectData point => GatherPoint(point.gatherObjectLevelTemplateId, gone.position, reach: 0),
                        _ => null,
                    }
                )
        );
    }

    // Places a beaten monster's camp anew on its ground, away from armies and recent fights. A city that has moved a little way takes the
    // camps around it along.
    private NPCData? MoveCamp(NPCData beaten, Vector2 ground)
    {
        var armies = Marches.All.Where(static march => march.Troop.stayAt == 0).Select(march => Marches.Present(march.Troop).position);
        Vector2[] busy = [beaten.position, .. _resting, .. _returning.Select(static one => one.Place), .. armies];
        var city = CityBeside(ground);
        var place = FreePlace(
            ReachForLevel(beaten.npcLevel),
            Realm.Random,
            city ?? ground,
            // Near a city hardly any ground is free. With a slow widening the search finds the small gaps there.
            widening: city is null ? 0.2f : 0.02f,
            suits: place => !Array.Exists(busy, other => Vector2.Distance(other, place) < FromArmies)
        );
        return Monster(beaten.npcTemplateId, ground, place);
    }

    // Returns the position of the nearest player's city, if the place is near enough to belong to its surroundings.
    private Vector2? CityBeside(Vector2 place) =>
        Realm
            .Players.Select(static player => (Vector2?)player.Part<Character>().Position)
            .Where(city => Vector2.Distance(city!.Value, place) < 1.5f * EasyReach)
            .MinBy(city => Vector2.Distance(city!.Value, place));
}
