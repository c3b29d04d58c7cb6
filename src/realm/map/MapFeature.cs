using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>The map: all that stands on it, and the cities of players and neighbours.</summary>
internal sealed partial class MapFeature : Feature
{
    private const float Surroundings = 1100;
    private const int Neighbours = 380;
    private const int Wanderers = 140;

    // So long a new world protects its weakest neighbours.
    private const int DaysOfPeace = 3;

    // A newcomer's nearest neighbours, near enough to be seen from the first step out of the city.
    private const int Company = 5;
    private const float CompanyReach = 110;

    // Around each player's city stand monsters and gather points of every level up to this one.
    private const int EasyLevel = 3;
    private const float EasyReach = 130;

    // From this level of the temple on, each new one brings camps of hillfolk a level below it, and gather points so many levels below.
    private const int FirstChallenge = 5;
    private const int PoorerGround = 5;

    private readonly Dictionary<long, FieldObjectData> _objects = [];
    private readonly List<Vector2> _places = [];

    public Marches Marches { get; private set; } = null!;
    public Sight Sight { get; private set; } = null!;

    protected override void Begin()
    {
        Sight = new Sight(Realm, this);
        Marches = new Marches(Realm, this);
        Realm.Feature<BattleFeature>().Ended += fight => _haveWildsChanged |= fight.Attacker.Owner is not null;
        On<CS_LOAD_NEIGHBORS>(Look);
        On<CS_LOD_CHANGE>(Sight.Widen);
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
            character.Position = FindHome();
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
        Sight.Follow(city);
        Marches.LeadAround();
        while (Realm.People.Neighbours.Count(one => one.SettledFor == player.CharacterId) < Company)
            Settle(Realm.People.Add(FindPlaceBeside(character.Position), player.CharacterId));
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
        PlaceTargets(Realm.Part<Season>().HomeOf(CityOf(player)), temple - 1, temple - PoorerGround);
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

    public override void Login(Player player)
    {
        Sight.Begin(player);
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
        Sight.Follow(city);
    }
}
