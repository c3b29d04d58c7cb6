using System.Numerics;

namespace Realm;

/// <summary>The map with everything that stands on it, and the cities of players and computer-played neighbours.</summary>
internal sealed partial class MapFeature : Feature
{
    // Half the side of the square in the map's middle that a new world fills with cities, monsters and gather points, in map units.
    private const float SettledReach = 1100;

    // The number of computer-played neighbours in a new world. Those who settle near players come on top.
    private const int Neighbours = 380;

    // How many computer-played neighbours' troops are on their way when the realm starts.
    private const int TravellingTroops = 140;

    // For how many days a new world protects its weakest computer-played neighbours with peace shields.
    private const int DaysOfPeace = 3;

    // How many computer-played neighbours settle near each player's new city, so that the player sees them on first leaving the city.
    private const int Company = 5;

    // Map units from the player's new city within which its `Company` of computer-played neighbours settles.
    private const float CompanyReach = 110;

    // The highest level of the monsters and gather points that a new player finds near the city.
    private const int EasyLevel = 3;

    // Map units from a new player's city within which monsters and gather points are placed for that player.
    private const float EasyReach = 130;

    // From this level on, each new level of the temple brings stronger hillfolk and gather points near the city.
    private const int FirstChallengeTemple = 5;

    // How many levels below the temple's the new gather points are.
    private const int GatherPointLag = 5;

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

    public override void Return(Player player)
    {
        Settle(player, isNew: !IsRestored);
        RecallCamps(player.Part<Character>().Position);
    }

    private void Settle(Player player, bool isNew)
    {
        var character = player.Part<Character>();
        if (character.Position == Vector2.Zero)
        {
            character.Position = FindHome();
            if (!Realm.Options.Grown && Realm.Players.Count() == 1)
                MatchNeighbours(character.Position);
        }
        // Without the city's alliance, allies wouldn't take in the player's troops, which are restored later.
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
        // Updates the computer-played neighbours' peace shields, which depend on whether they live near a player.
        NewDay();
    }

    // Makes the cities near the world's first player as small as a new player's.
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
        for (var temple = FirstChallengeTemple; temple <= CityOf(player).templeLevel; temple++)
            Challenge(player, temple);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple), Level: >= FirstChallengeTemple })
            Challenge(player, deed.Level);
    }

    // Places stronger hillfolk and gather points near a city whose temple has grown, and lets the computer-played neighbours who settled
    // with it grow, too.
    private void Challenge(Player player, int temple)
    {
        PlaceTargets(Realm.Part<Season>().HomeOf(CityOf(player)), temple - 1, temple - GatherPointLag);
        foreach (var (place, neighbour) in Realm.People.Neighbours.Where(one => one.SettledFor == player.CharacterId).Index())
            Raise(neighbour, temple - 1 - place);
    }

    /// <summary>Raises a computer-played neighbour's temple to this level, unless it is as high already.</summary>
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

    /// <summary>
    /// Raised when a city's name, alliance or looks have been sent to players. Its owner's troops on the map show the same name and
    /// alliance.
    /// </summary>
    public event Action<CityData>? CityShown;

    /// <summary>Sends the player's city to all who see it, after its looks have changed.</summary>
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

    // Returns the radius of a city, which depends on its age, and so on its temple's level.
    private float CityRadiusAt(int templeLevel) =>
        PlaceFeature.RadiusOf(Realm.Tables, EFieldObjectType.City, BuildingFeature.AgeOf(Realm.Tables, templeLevel).ToString());

    /// <summary>Puts an object on the map. An alliance's building keeps its place free of new objects.</summary>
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
        _grounds.Remove(id);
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
            Realm.People.Add(FreePlace(SettledReach, Realm.Random));
        foreach (var neighbour in Realm.People.Neighbours)
            Settle(neighbour);
        if (!Restore())
            PlaceWilds();
        var cities = _objects.Values.OfType<CityData>().ToArray();
        for (var i = 0; i < TravellingTroops; i++)
            Marches.Wander(cities[Realm.Random.Next(cities.Length)], Realm.Random.NextSingle());
    }

    public override void NewDay()
    {
        foreach (var neighbour in Realm.People.Neighbours)
            if (Find(neighbour.CityId) is CityData city && !Realm.Feature<BattleFeature>().IsSacked(city.objectId) && Age(city, neighbour))
                ShowCity(city);
    }

    // Sets how a computer-played neighbour's city looks on this day of the world. In the first days some weak cities have peace shields,
    // unless a player lives near. On the first day some cities burn or smoke. Returns whether the city's looks have changed.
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

    // Switches the city's peace shield and the effect that shows it. Its other effects belong to its ruler's title.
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
        };
        Age(city, neighbour);
        Put(city, neighbour.CityId, neighbour.Position);
        if (neighbour.Kingdom > 0)
            city.serverId = neighbour.Kingdom;
        Sight.Follow(city);
    }
}
