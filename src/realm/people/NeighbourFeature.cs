using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>Who lives in the world: it makes the neighbours, and describes them and the players alike.</summary>
public sealed class NeighbourFeature : Feature
{
    private const int Civilizations = 7;

    // Of each kind of soldier, for each point of a city's size.
    private const int FewestOfKind = 100;
    private const int MostOfKind = 500;

    // Those who settle beside a player's new city have the first so many levels.
    private const int SmallestLevels = 3;

    private static readonly string[] Names = (
        "Miru Drakon Selene Taro Ingrid Osric Yuna Calla Rurik Thalia Jiho Freya Darius Nerea Bjorn Sora Livia Hakon Mina Ajax "
        + "Edda Kaito Signe Tybalt Isolde Haneul Corvin Anouk Leif Zahra"
    ).Split(' ');

    private static readonly string[] LadiesNames =
        "Miru Selene Ingrid Yuna Calla Thalia Freya Nerea Sora Livia Mina Edda Signe Isolde Haneul Anouk Zahra".Split(' ');

    // Of `ProfileImage`, without the face with which every player begins.
    private static readonly byte[] Ladies = [2, 4, 14, 15, 16, 17, 18];
    private static readonly byte[] Men = [3, 5, 19, 20, 21, 22, 23];

    // In a kept world, who has somebody with the same face as near as this gets another.
    private const float SightOfDouble = 150;

    // With the names they are enough for all who live in a kingdom, so that no two are called nearly the same.
    private static readonly string[] Epithets =
        " Bold Old Red Swift Iron Wild Grim Fair Tall Sly Wise Merry Kind Loud Tiny Calm Brave".Split(' ');

    public IReadOnlyList<Neighbour> Neighbours => Realm.Part<Neighbourhood>().All;

    /// <summary>The players and the neighbours.</summary>
    public IEnumerable<Person> All => Realm.Players.Select(Describe).Concat(Neighbours.Select(Describe));

    protected override void Begin()
    {
        foreach (var neighbour in Neighbours.Concat(Realm.Part<Neighbourhood>().Abroad))
            Arm(neighbour);
        foreach (var neighbour in Neighbours.Where(one => WayToDouble(one, one.Image) < SightOfDouble))
            neighbour.Image = FaceOf(neighbour);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed.Kind == DeedKind.Killed)
            player.Part<Character>().Kills += deed.Amount;
    }

    /// <summary>Also one who is abroad: letters and reports still name him.</summary>
    public Neighbour? NeighbourOf(long characterId) =>
        Neighbours.FirstOrDefault(one => one.CharacterId == characterId)
        ?? Realm.Part<Neighbourhood>().Abroad.Find(one => one.CharacterId == characterId);

    /// <summary>A ruler of another kingdom, who is here for a war alone. He has no part in what this one counts and ranks.</summary>
    public bool IsForeign(long characterId) => NeighbourOf(characterId) is { Kingdom: > 0 };

    public Player? PlayerOf(long characterId) => Realm.Players.FirstOrDefault(one => one.CharacterId == characterId);

    public Person? Find(long characterId)
    {
        if (PlayerOf(characterId) is { } player)
            return Describe(player);
        return NeighbourOf(characterId) is { } neighbour ? Describe(neighbour) : null;
    }

    public Person Describe(Player player)
    {
        var character = player.Part<Character>();
        var temple = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        var power = Realm.Features.Sum(feature => feature.PowerOf(player));
        return new(
            player.CharacterId,
            player.Name,
            character.Image,
            character.Civilization,
            temple,
            power,
            character.Kills,
            character.CityId.objectId,
            character.Position
        );
    }

    public static Person Describe(Neighbour one) =>
        new(one.CharacterId, one.Name, one.Image, one.Civilization, one.TempleLevel, one.Power, one.Kills, one.CityId, one.Position);

    /// <summary>The temple's level of somebody who lives beside a player's new city.</summary>
    public static int FirstLevelOf(int number) => 1 + number % SmallestLevels;

    /// <summary>A new neighbour at a place that the map has chosen. Most are weak, and who settles beside a player's new city is as small.</summary>
    public Neighbour Add(Vector2 place, long settledFor = 0)
    {
        var number = Neighbours.Count + Realm.Part<Neighbourhood>().Abroad.Count;
        var highest = Realm.Tables.BuildingTemple.DataList.Max(row => row.Level);
        var level = settledFor == 0 ? 1 + (int)(Math.Pow(Realm.Random.NextDouble(), 1.5) * highest) : FirstLevelOf(number);
        var neighbour = new Neighbour
        {
            Number = number,
            Name = NameOf(number),
            Civilization = ECivilizationType.Common + 1 + Realm.Random.Next(Civilizations),
            TempleLevel = level,
            CityId = Realm.NextId().objectId,
            Position = place,
            SettledFor = settledFor,
        };
        neighbour.Image = FaceOf(neighbour);
        Arm(neighbour);
        Realm.Part<Neighbourhood>().All.Add(neighbour);
        return neighbour;
    }

    /// <summary>Somebody of another kingdom, whose name tells it: one who has been here before, or a new one.</summary>
    public Neighbour AddForeigner(Vector2 place, int kingdom, int templeLevel)
    {
        var neighbourhood = Realm.Part<Neighbourhood>();
        var neighbour = neighbourhood.Abroad.Find(one => one.Kingdom == kingdom);
        if (neighbour is null)
        {
            neighbour = Add(place);
            (neighbour.Kingdom, neighbour.Name) = (kingdom, $"{neighbour.Name}#{kingdom}");
        }
        else
        {
            neighbourhood.Abroad.Remove(neighbour);
            neighbourhood.All.Add(neighbour);
            neighbour.Position = place;
        }
        Raise(neighbour, Math.Max(1, templeLevel));
        return neighbour;
    }

    /// <summary>Somebody of another kingdom leaves until the next war.</summary>
    public void SendAbroad(Neighbour foreigner)
    {
        Realm.Part<Neighbourhood>().All.Remove(foreigner);
        Realm.Part<Neighbourhood>().Abroad.Add(foreigner);
    }

    /// <summary>A neighbour's temple has grown, and its army with it. The map has to show the city anew.</summary>
    public void Raise(Neighbour neighbour, int templeLevel)
    {
        neighbour.TempleLevel = templeLevel;
        Arm(neighbour);
    }

    /// <summary>Soldiers as an average neighbour of that temple has them, so many times.</summary>
    public static List<SoldierData> ArmyOf(DataCenter.DataTables tables, int templeLevel, double times)
    {
        var average = (FewestOfKind + MostOfKind) / 2;
        return
        [
            .. KindsAt(tables, templeLevel).Select(row => SoldierData.Of(row.TemplateId, (long)(times * HostOf(templeLevel) * average))),
        ];
    }

    private static IEnumerable<DataCenter.Soldier.DataNode> KindsAt(DataCenter.DataTables tables, int templeLevel) =>
        tables.Soldier.DataList.Where(row => row.IsTrainable && row.UnitTier == 1 + (templeLevel - 1) / 6);

    // An army grows with each level of the temple as its players' do: quickly at first.
    private static double HostOf(int templeLevel) => templeLevel * Math.Pow(templeLevel < 7 ? 1.6 : 1.25, templeLevel - 7);

    // An older world has given some of the names to others.
    private string NameOf(int number)
    {
        var (first, name) = (number / Names.Length + number % Names.Length, Names[number % Names.Length]);
        var free = Enumerable
            .Range(first, Epithets.Length)
            .Select(place => Epithets[place % Epithets.Length] + name)
            .FirstOrDefault(whole => !Neighbours.Any(other => other.Name == whole));
        // Who finds all taken adds a number, a different one each time.
        return free ?? $"{Epithets[first % Epithets.Length]}{name}{2 + number * 31 % 97}";
    }

    // Whoever has the same face lives as far away as can be.
    private byte FaceOf(Neighbour neighbour)
    {
        var faces = LadiesNames.Contains(Names[neighbour.Number % Names.Length]) ? Ladies : Men;
        return faces.MaxBy(face => WayToDouble(neighbour, face));
    }

    private float WayToDouble(Neighbour neighbour, byte face) =>
        Neighbours
            .Where(other => other != neighbour && other.Image == face)
            .Select(other => Vector2.Distance(other.Position, neighbour.Position))
            .DefaultIfEmpty(float.MaxValue)
            .Min();

    // What follows from his number and his temple.
    private void Arm(Neighbour neighbour)
    {
        var chance = new Random(neighbour.Number);
        var level = neighbour.TempleLevel;
        var soldiers = KindsAt(Realm.Tables, level).ToArray();
        neighbour.Soldiers =
        [
            .. soldiers.Select(row => SoldierData.Of(row.TemplateId, (long)(HostOf(level) * chance.Next(FewestOfKind, MostOfKind)))),
        ];
        var commanders = Realm
            .Tables.CommanderBasic.DataList.Where(row => row.UseAble)
            .OrderBy(_ => chance.Next())
            .Take(2 + level / 8)
            .ToArray();
        neighbour.Commanders = [.. commanders.Select((row, place) => Commander(row, Math.Max(1, 2 * level - 1 - 3 * place)))];
        var ofBuildings = Realm
            .Tables.BuildingLevel.DataList.Where(row => row.Level == Math.Max(1, level - 1))
            .Sum(row => (long)row.GodPower);
        var ofSoldiers = soldiers.Zip(neighbour.Soldiers, (row, group) => row.GodPower * group.amount).Sum();
        neighbour.Power = ofBuildings + ofSoldiers + commanders.Sum(row => row.GodPower);
        neighbour.Kills = (level - 1) * (level - 1) * chance.Next(20, 200);
    }

    private CommanderData Commander(DataCenter.CommanderBasic.DataNode row, int wantedLevel)
    {
        var level = Realm
            .Tables.CommanderLevel.DataList.Where(one => one.Rarity == row.Rarity && one.Level <= wantedLevel)
            .MaxBy(one => one.Level);
        var grade = Math.Max(1, level?.NeedGrade ?? 1);
        return new CommanderData
        {
            templateId = row.TemplateId,
            level = level?.Level ?? 1,
            grade = grade,
            blessLevel = 1,
            skillLevels =
            [
                .. row.SkillList.Select(
                    (skill, index) => new CommanderSkillLevel { index = index, level = skill.SkillNeedGrade <= grade ? 1 : 0 }
                ),
            ],
        };
    }
}
