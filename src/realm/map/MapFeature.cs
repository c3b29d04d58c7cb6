using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>The map around the cities: neighbours, monsters, gather points, and who marches between them.</summary>
internal sealed partial class MapFeature : Feature
{
    private const float Surroundings = 1100;
    private const int Neighbours = 380,
        Monsters = 800,
        GatherPoints = 800,
        Wanderers = 140;

    // So long a new world protects its weakest neighbours.
    private const int DaysOfPeace = 3;

    // A newcomer's nearest neighbours, near enough to be seen from the first step out of the city.
    private const int Company = 5;
    private const float CompanyReach = 110;

    // Around each player's city stand monsters and gather points of every level up to this one.
    private const int EasyLevel = 3;
    private const float EasyReach = 130;

    // From this level of the temple on, each new one brings so many camps of hillfolk a level below it, and gather points so many levels below.
    private const int FirstChallenge = 5,
        ChallengingCamps = 2,
        PoorerGround = 5;

    // So much farther away each further try looks for a free place.
    private const float Widening = 4;
    private const float TroopRadius = 4,
        PointRadius = 6,
        Room = 34;

    // A player's fields lie so far around the city: no road runs through them.
    private const float Fields = 32;

    private const float MonsterSpeed = 8;

    private static readonly TimeSpan ReturnTime = TimeSpan.FromSeconds(30);

    private readonly Dictionary<long, FieldObjectData> _objects = [];
    private readonly List<Vector2> _places = [];

    public Marches Marches { get; private set; } = null!;
    public Sight Sight { get; private set; } = null!;

    protected override void Begin()
    {
        Sight = new Sight(Realm, this);
        Marches = new Marches(Realm, this);
        Realm.Feature<BattleFeature>().RoundPlayed += fight => _haveWildsChanged |= fight.Attacker.Owner is not null;
        On<CS_LOAD_NEIGHBORS>(Look);
        On<CS_GET_CITY_OBJECT_DATA>(DescribeCity);
        On<CS_SEARCH_FIELD>(Search);
        Marches.Begin();
        Populate();
    }

    public IEnumerable<FieldObjectData> Objects => _objects.Values;

    public FieldObjectData? Find(long id) => _objects.GetValueOrDefault(id);

    public CityData CityOf(Player player) => (CityData)Find(player.Part<Character>().CityId.objectId)!;

    public override void Create(Player player) => Settle(player, isNew: true);

    public override void Return(Player player) => Settle(player, isNew: !IsRestored);

    private void Settle(Player player, bool isNew)
    {
        var character = player.Part<Character>();
        if (character.Position == Vector2.Zero)
        {
            character.Position = LeaveRoads(FreePlace(Realm.Options.HomeReach, Realm.Random));
            if (!Realm.Options.Grown && Realm.Players.Count() == 1)
                MatchNeighbours(character.Position);
        }
        // Its troops are about to come back, and friends let them in by its alliance.
        var alliance = Realm.Alliances.Of(player);
        var city = new CityData
        {
            characterId = player.CharacterId,
            type = EFieldObjectType.City,
            allianceId = alliance?.Id ?? 0,
            allianceInitial = alliance?.Initial ?? "",
        };
        if (isNew)
            ClearAround(character.Position);
        else
            Take(character.Position);
        Put(city, character.CityId.objectId, character.Position);
        Describe(player, city);
        Marches.LeadAround();
        while (Realm.People.Neighbours.Count(one => one.SettledFor == player.CharacterId) < Company)
            Settle(Realm.People.Add(FreePlace(CompanyReach, Realm.Random, character.Position), player.CharacterId));
        foreach (var neighbour in Realm.People.Neighbours.Where(one => one.SettledFor == player.CharacterId))
            Marches.Wander((CityData)_objects[neighbour.CityId], Realm.Random.NextSingle());
        if (isNew)
            PlaceEasyTargets(character.Position);
        // Only now it is known who lives beside the player.
        NewDay();
    }

    // The world's first player finds nobody next door who is too large for him.
    private void MatchNeighbours(Vector2 home)
    {
        foreach (var neighbour in Realm.People.Neighbours.Where(one => Vector2.Distance(one.Position, home) < EasyReach))
            Resize(neighbour, Math.Min(neighbour.TempleLevel, NeighbourFeature.FirstLevelOf(neighbour.Number)));
    }

    public override void Grow(Player player)
    {
        ShowCity(player);
        if (!Realm.Options.IsTrueToLife)
            return;
        ClearAround(player.Part<Character>().Position);
        for (var temple = FirstChallenge; temple <= CityOf(player).templeLevel; temple++)
            Challenge(player, temple);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple), Level: >= FirstChallenge })
            Challenge(player, deed.Level);
    }

    // The land around a city grows with it: stronger hillfolk and richer ground come near, and the neighbours who settled with it have not
    // slept either.
    private void Challenge(Player player, int temple)
    {
        foreach (var row in HillfolkOf(Realm.Tables).Where(row => row.Level == temple - 1).ToArray())
            for (var i = 0; i < ChallengingCamps; i++)
                if (Monster(row.TemplateId, player.Part<Character>().Position) is { } camp)
                    Sight.Follow(camp);
        foreach (var row in Realm.Tables.FieldObjectGatherLevel.DataList.Where(row => row.Level == temple - PoorerGround))
            if (GatherPoint(row.TemplateId, player.Part<Character>().Position) is { } point)
                Sight.Follow(point);
        foreach (var (place, neighbour) in Realm.People.Neighbours.Where(one => one.SettledFor == player.CharacterId).Index())
            Raise(neighbour, temple - 1 - place);
    }

    /// <summary>A neighbour's city grows to this level of its temple, unless it is as large already.</summary>
    public void Raise(Neighbour neighbour, int temple)
    {
        if (neighbour.TempleLevel < temple)
            Resize(neighbour, temple);
    }

    private void Resize(Neighbour neighbour, int temple)
    {
        if (_objects[neighbour.CityId] is not CityData city)
            return;
        Realm.People.Raise(neighbour, temple);
        city.templeLevel = neighbour.TempleLevel;
        city.radius = CityRadiusAt(city.templeLevel);
        Shield(city, isOn: false);
        ShowCity(city);
        Realm.Alliances.ShowMember(neighbour.CharacterId);
    }

    /// <summary>The rows of those who live in camps all over the map.</summary>
    public static IEnumerable<DataCenter.NpcLevel.DataNode> HillfolkOf(IDataTables tables) =>
        tables.NpcLevel.DataList.Where(static row => row.RefNodeBy_GroupId()?.NpcType == ENPCType.Barbarian);

    // What stands next to a player's city is what a newcomer can manage.
    public void ClearAround(Vector2 place)
    {
        foreach (var one in FreeTargetsNear(place).TakeWhile(one => Vector2.Distance(one.position, place) < EasyReach))
            Remove(one.objectId);
        Take(place);
    }

    // Camps and gather points that are nobody's, the nearest first.
    private List<FieldObjectData> FreeTargetsNear(Vector2 place) =>
        [
            .. _objects
                .Values.Where(one => one is NPCData or GatherObjectData && !IsInUse(one))
                .OrderBy(one => Vector2.Distance(one.position, place)),
        ];

    private bool IsInUse(FieldObjectData one) =>
        one is GatherObjectData { troopObjectId: not 0 }
        || _guests.ContainsKey(one.objectId)
        || Realm.Feature<BattleFeature>().IsFighting(one);

    private void PlaceEasyTargets(Vector2 city)
    {
        var monsters = HillfolkOf(Realm.Tables).ToArray();
        for (var level = 1; level <= EasyLevel; level++)
        {
            foreach (var row in monsters.Where(row => row.Level == level))
            {
                Monster(row.TemplateId, city);
                Monster(row.TemplateId, city);
            }
            foreach (var row in Realm.Tables.FieldObjectGatherLevel.DataList.Where(row => row.Level == level))
                GatherPoint(row.TemplateId, city);
        }
    }

    public override void Login(Player player)
    {
        Sight.Forget(player);
        var city = Describe(player, (CityData)_objects[player.Part<Character>().CityId.objectId]);
        player.Send(new SC_INIT_CHARACTER_OBJECT_DATA { objects = [city, .. Marches.Of(player)] });
    }

    /// <summary>A city has been told of anew: what its owner has on the map may bear another name or tag by now.</summary>
    public event Action<CityData>? CityShown;

    /// <summary>The city changed its looks: its owner and all others see it.</summary>
    public void ShowCity(Player player) => ShowCity(Describe(player, (CityData)_objects[player.Part<Character>().CityId.objectId]), player);

    public void ShowCity(CityData city, Player? player = null)
    {
        Sight.Tell(
            new UpdateCityData
            {
                objectId = city.objectId,
                characterName = city.characterName,
                characterImage = city.characterImage,
                templeLevel = city.templeLevel,
                civilType = city.civilType,
                commanderId = city.commanderId,
                allianceId = city.allianceId,
                allianceInitial = city.allianceInitial,
                buildingState = city.buildingState,
                usingPeaceShield = city.usingPeaceShield,
                kingdomTitleTemplateId = city.kingdomTitleTemplateId,
                effects = city.effects,
            },
            player
        );
        CityShown?.Invoke(city);
    }

    // A city's size goes by its age.
    private float CityRadiusAt(int templeLevel) =>
        PlaceFeature.RadiusOf(Realm.Tables, EFieldObjectType.City, BuildingFeature.AgeOf(Realm.Tables, templeLevel).ToString());

    /// <summary>Whether a circle touches the ground that a memorial, or any object but one, keeps free around itself.</summary>
    public bool IsTaken(Vector2 place, float radius, FieldObjectData? except = null)
    {
        var memorial = PlaceFeature.RadiusOf(Realm.Tables, EFieldObjectType.Memorial);
        return _objects.Values.Any(one => one != except && KeepsGround(one) && Touches(one.position, GroundOf(one)))
            || Realm.Ground.Spots(EFieldObjectType.Memorial).Any(spot => Touches(Ground.PlaceOf(spot), memorial));

        bool Touches(Vector2 other, float ground) => Vector2.Distance(other, place) < radius + ground;
    }

    // The radius in a record says how near others come to act. Only that of cities and alliance buildings is their ground too.
    private float GroundOf(FieldObjectData one) =>
        one is CityData or AllianceBuildingData
            ? one.radius
            : PlaceFeature.RadiusOf(Realm.Tables, one.type, (one as NPCData)?.npcType.ToString());

    // Neither a city nor a building can be placed on its ground. Who stays inside a place takes none.
    private static bool KeepsGround(FieldObjectData one) =>
        GroundRules.KeepsGround(one.type)
        && one is not (UserTroopData { stayAt: not 0 } or RallyObjectData { state: ERallyStateType.Ready });

    /// <summary>Nothing new comes to where it stands.</summary>
    public void Put(FieldObjectData one, long id, Vector2 position)
    {
        one.serverId = Realm.WorldId;
        one.objectId = id;
        one.position = position;
        one.battleData ??= new FieldObjectBattleData();
        _objects[id] = one;
        _haveWildsChanged |= one is not UserTroopData;
        if (one is AllianceBuildingData && !_places.Contains(position))
            _places.Add(position);
    }

    public void Remove(long id)
    {
        if (!_objects.Remove(id, out var gone))
            return;
        _guests.Remove(id);
        if (gone is not UserTroopData)
        {
            _places.Remove(gone.position);
            _haveWildsChanged = true;
        }
        Sight.Leave(id);
    }

    /// <summary>
    /// A beaten monster and an empty gather point come back after a while, where they were or beside what stands there by now: those near a city
    /// stay near it.
    /// </summary>
    public void Replace(FieldObjectData gone)
    {
        // What has come through a feature of its own comes back through that, if at all.
        var wild = _guests.ContainsKey(gone.objectId) ? null : Pack(gone);
        Remove(gone.objectId);
        if (wild is null)
            return;
        BringBack(
            wild.Value,
            ReturnTime,
            () =>
            {
                FieldObjectData? next = gone switch
                {
                    NPCData monster => Monster(monster.npcTemplateId, gone.position, reach: 0),
                    GatherObjectData point => GatherPoint(point.gatherObjectLevelTemplateId, gone.position, reach: 0),
                    _ => null,
                };
                if (next is not null)
                    Sight.Follow(next);
            }
        );
    }

    private CityData Describe(Player player, CityData city)
    {
        var character = player.Part<Character>();
        city.characterName = player.Name;
        city.characterImage = character.Image;
        city.civilType = character.Civilization;
        city.templeLevel = Math.Max(1, Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple));
        city.radius = CityRadiusAt(city.templeLevel);
        city.allianceInitial ??= "";
        city.usingPeaceShield = Realm.Feature<BuffFeature>().Has(player, EBuffType.PeaceShield);
        city.effects = Realm.Feature<BuffFeature>().EffectsOf(player);
        city.buildingState = player.Part<Wall>().State;
        return city;
    }

    private void DescribeCity(Player player, CS_GET_CITY_OBJECT_DATA message) =>
        player.Send(
            _objects.GetValueOrDefault(message.objectId) is CityData city && Realm.People.Find(city.characterId) is { } person
                ? new SC_GET_CITY_OBJECT_DATA
                {
                    characterName = city.characterName,
                    characterImage = city.characterImage,
                    allianceName = Realm.Feature<TerritoryFeature>().HolderOf(city.characterId)?.Name ?? "",
                    godPower = person.Power,
                    killsCount = person.Kills,
                }
                : new SC_GET_CITY_OBJECT_DATA { result = EResultCS.FailedFieldObjectInvalidPosition }
        );

    private void Populate()
    {
        _places.AddRange(Realm.People.Neighbours.Select(one => one.Position));
        if (Realm.People.Neighbours.Count == 0)
            AddOutlanders();
        while (Realm.People.Neighbours.Count < Neighbours)
            Realm.People.Add(FreePlace(Surroundings, Realm.Random));
        foreach (var neighbour in Realm.People.Neighbours)
            Settle(neighbour);
        if (!Restore())
            PlaceWilds();
        var cities = _objects.Values.OfType<CityData>().ToArray();
        for (var i = 0; i < Wanderers; i++)
            Marches.Wander(cities[Realm.Random.Next(cities.Length)], Realm.Random.NextSingle());
    }

    private void PlaceWilds()
    {
        var monsters = HillfolkOf(Realm.Tables).ToArray();
        for (var i = 0; i < Monsters && monsters.Length > 0; i++)
            Monster(monsters[WeakFirst(monsters.Length, Realm.Random)].TemplateId);
        var points = Realm.Tables.FieldObjectGatherLevel.DataList;
        for (var i = 0; i < GatherPoints && points.Length > 0; i++)
            GatherPoint(points[Realm.Random.Next(points.Length)].TemplateId);
    }

    public override void NewDay()
    {
        foreach (var neighbour in Realm.People.Neighbours)
            if (Find(neighbour.CityId) is CityData city && !Realm.Feature<BattleFeature>().IsSacked(city.objectId) && Age(city, neighbour))
                ShowCity(city);
    }

    // A young world protects its weakest, but for those who live beside a player, and there was war here and there. True when the city's looks
    // have changed.
    private bool Age(CityData city, Neighbour neighbour)
    {
        var before = (city.usingPeaceShield, city.buildingState);
        var day = (Realm.Now.UtcDateTime.Date - Realm.Founded).Days;
        var isWeak = neighbour is { SettledFor: 0, TempleLevel: <= EasyLevel } && neighbour.Number % 3 == 0;
        Shield(city, day < DaysOfPeace && isWeak && !Realm.Players.Any(IsBeside));
        city.buildingState = (day, neighbour.Number % 13) switch
        {
            (0, 9) => ESocialBuildingState.Smoking,
            (0, 11) => ESocialBuildingState.Burning,
            _ => ESocialBuildingState.Normal,
        };
        return before != (city.usingPeaceShield, city.buildingState);

        bool IsBeside(Player player) => Vector2.Distance(player.Part<Character>().Position, neighbour.Position) < EasyReach;
    }

    // The city's other effects are those of its ruler's title.
    private static void Shield(CityData city, bool isOn)
    {
        const long Effect = 1;
        city.usingPeaceShield = isOn;
        city.effects = isOn ? city.effects | Effect : city.effects & ~Effect;
    }

    public void Settle(Neighbour neighbour)
    {
        var city = new CityData
        {
            characterId = neighbour.CharacterId,
            characterName = neighbour.Name,
            characterImage = neighbour.Image,
            radius = CityRadiusAt(neighbour.TempleLevel),
            type = EFieldObjectType.City,
            civilType = neighbour.Civilization,
            templeLevel = neighbour.TempleLevel,
            allianceInitial = "",
        };
        Age(city, neighbour);
        Put(city, neighbour.CityId, neighbour.Position);
        if (neighbour.Kingdom > 0)
            city.serverId = neighbour.Kingdom;
    }

    private static int WeakFirst(int count, Random chance) => (int)(Math.Pow(chance.NextDouble(), 1.5) * count);

    /// <summary>
    /// A troop's gather point from an earlier run. Where it has not come back with the map, it takes the place of the monsters and points that
    /// stand there now. Null for an unknown row.
    /// </summary>
    public GatherObjectData? PutGatherPoint(int templateId, Vector2 place, long amount)
    {
        var there = _objects.Values.OfType<GatherObjectData>().FirstOrDefault(one => one.position == place);
        if (there?.gatherObjectLevelTemplateId == templateId)
            return there;
        if (GatherPoint(templateId) is not { } point)
            return null;
        foreach (
            var other in _objects.Values.Where(one => one != point && one is NPCData or GatherObjectData { troopObjectId: 0 }).ToArray()
        )
            if (Vector2.Distance(other.position, place) < Room)
                Remove(other.objectId);
        _places.Remove(point.position);
        _places.Add(place);
        (point.position, point.amount) = (place, amount);
        return point;
    }

    // Those of level 1 take the nearest room there is, so that a newcomer's troop is there and back within a minute.
    private static float ReachForLevel(int level) => level == 1 ? Room : EasyReach;

    private Vector2 PlaceNear(Vector2? near, float reach) =>
        near is null ? FreePlace(Surroundings, Realm.Random) : FreePlace(reach, Realm.Random, near, widening: 0.2f);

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

    /// <summary>Puts a monster of that row of `NpcLevel` on a free place, or where it is told; null for an unknown row.</summary>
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
            troop = new TroopData(),
            ownerName = "",
        };
        Put(monster, Realm.NextId().objectId, at is { } place ? Take(place) : PlaceNear(near, reach ?? ReachForLevel(monster.npcLevel)));
        var preset = row.RefNodeBy_TroopPreset();
        var soldiers = preset?.SoldierList.Select(static one => (one.Id, (long)one.Count));
        ArmMonster(monster, monster.troop, preset?.RefNodeBy_MainCommanderBasicSet(), soldiers ?? []);
        return monster;
    }

    /// <summary>Gives a monster that has been put on the map its leader and its soldiers.</summary>
    public void ArmMonster(
        FieldObjectData monster,
        TroopData troop,
        DataCenter.CommanderBasicSet.DataNode? leader,
        IEnumerable<(string Id, long Count)> soldiers
    )
    {
        troop.soldierData =
        [
            .. soldiers.Select(one => new SoldierData
            {
                templateId = Realm.Tables.Soldier.GetDataNode(one.Id)?.TemplateId ?? 0,
                amount = one.Count,
            }),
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

    // The last free place moves to the nearest one where no road runs through a city's fields, if there is any.
    private Vector2 LeaveRoads(Vector2 place)
    {
        _places.Remove(place);
        for (var away = 0f; away <= Fields; away += 4)
        for (var turn = 0f; turn < MathF.Tau; turn += MathF.Tau / 12)
        {
            var beside = place + new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * away;
            var isFree = Realm.Ground.IsOpen(beside, Room / 2) && !Realm.Ground.IsAtRoad(beside, Fields);
            if (!isFree || _places.Exists(other => Vector2.Distance(other, beside) < Room))
                continue;
            _places.Add(beside);
            return beside;
        }
        _places.Add(place);
        return place;
    }

    /// <summary>A place near the middle of the map with room around it.</summary>
    public Vector2 FreePlace(float spread, Random chance, Vector2? around = null, float widening = Widening)
    {
        var centre = around ?? new Vector2(Ground.WorldSize / 2);
        for (var tries = 0; ; tries++)
        {
            var reach = spread + tries * widening;
            var place = centre + new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f) * 2 * reach;
            place = Vector2.Clamp(place, new Vector2(100), new Vector2(Ground.WorldSize - 100));
            if (_places.Exists(other => Vector2.DistanceSquared(other, place) < Room * Room) || !Realm.Ground.IsOpen(place, Room / 2))
                continue;
            _places.Add(place);
            return place;
        }
    }
}
