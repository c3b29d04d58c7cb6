using System.Numerics;

namespace Realm;

/// <summary>Makes the computer-played neighbours, and describes them and the players in the same way.</summary>
public sealed class NeighbourFeature : Feature
{
    private const int Civilizations = 7;

    // The fewest and the most soldiers of each kind that a computer-played neighbour has, before `ArmyFactorOf` multiplies them for the
    // temple's level.
    private const int FewestOfKind = 100;
    private const int MostOfKind = 500;

    // The temples of computer-played neighbours near a player's new city have a level from 1 to this.
    private const int FirstLevels = 3;

    private static readonly string[] Names = (
        "Miru Drakon Selene Taro Ingrid Osric Yuna Calla Rurik Thalia Jiho Freya Darius Nerea Bjorn Sora Livia Hakon Mina Ajax "
        + "Edda Kaito Signe Tybalt Isolde Haneul Corvin Anouk Leif Zahra"
    ).Split(' ');

    private static readonly string[] WomensNames =
        "Miru Selene Ingrid Yuna Calla Thalia Freya Nerea Sora Livia Mina Edda Signe Isolde Haneul Anouk Zahra".Split(' ');

    // Rows of `ProfileImage`. The portrait with which every player begins is left out.
    private static readonly byte[] WomensPortraits = [2, 4, 14, 15, 16, 17, 18];
    private static readonly byte[] MensPortraits = [3, 5, 19, 20, 21, 22, 23];

    // When a world is loaded, computer-played neighbours whose portrait is used by another one within this many map units get a new one.
    private const float LeastPortraitDistance = 150;

    // Words that are put before computer-played neighbours' names. There are enough for all neighbours of a kingdom, so that no two have
    // the same name.
    private static readonly string[] Epithets =
        " Bold Old Red Swift Iron Wild Grim Fair Tall Sly Wise Merry Kind Loud Tiny Calm Brave".Split(' ');

    public IReadOnlyList<Neighbour> Neighbours => Realm.Part<Neighbourhood>().All;

    /// <summary>The players and the computer-played neighbours of this world.</summary>
    public IEnumerable<Person> All => Realm.Players.Select(Describe).Concat(Neighbours.Select(Describe));

    protected override void Begin()
    {
        foreach (var neighbour in Neighbours.Concat(Realm.Part<Neighbourhood>().Abroad))
            Arm(neighbour);
        foreach (var neighbour in Neighbours.Where(one => DistanceToSamePortrait(one, one.Image) < LeastPortraitDistance))
            neighbour.Image = PickPortrait(neighbour);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed.Kind == DeedKind.Killed)
            player.Part<Character>().Kills += deed.Amount;
    }

    /// <summary>
    /// Returns the computer-played neighbour with this id. Those who are away between two wars are found, too, since letters and reports
    /// still name them.
    /// </summary>
    public Neighbour? NeighbourOf(long characterId) =>
        Neighbours.FirstOrDefault(one => one.CharacterId == characterId)
        ?? Realm.Part<Neighbourhood>().Abroad.Find(one => one.CharacterId == characterId);

    /// <summary>
    /// Whether the character is a ruler of another kingdom who is only here for the war. Rankings and statistics leave such rulers out.
    /// </summary>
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

    /// <summary>Returns the temple's level of a computer-played neighbour near a player's new city.</summary>
    public static int FirstLevelOf(int number) => 1 + number % FirstLevels;

    /// <summary>
    /// Adds a computer-played neighbour at this place. Most have low levels; one that settles near a player's new city is as weak as the
    /// player.
    /// </summary>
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
        neighbour.Image = PickPortrait(neighbour);
        Arm(neighbour);
        Realm.Part<Neighbourhood>().All.Add(neighbour);
        return neighbour;
    }

    /// <summary>
    /// Brings in a ruler of another kingdom, whose name ends with that kingdom's number: one from an earlier war, or else a new one.
    /// </summary>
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

    /// <summary>Takes a ruler of another kingdom out of the world until the next war.</summary>
    public void SendAbroad(Neighbour foreigner)
    {
        Realm.Part<Neighbourhood>().All.Remove(foreigner);
        Realm.Part<Neighbourhood>().Abroad.Add(foreigner);
    }

    /// <summary>
    /// Raises the level of a computer-played neighbour's temple, and with it the neighbour's army. The caller has to update the city on the
    /// map.
    /// </summary>
    public void Raise(Neighbour neighbour, int templeLevel)
    {
        neighbour.TempleLevel = templeLevel;
        Arm(neighbour);
    }

    /// <summary>Returns `times` the army of an average computer-played neighbour with a temple of this level.</summary>
    public static List<SoldierData> ArmyOf(DataCenter.DataTables tables, int templeLevel, double times)
    {
        var average = (FewestOfKind + MostOfKind) / 2;
        return
        [
            .. KindsAt(tables, templeLevel)
                .Select(row => SoldierData.Of(row.TemplateId, (long)(times * ArmyFactorOf(templeLevel) * average))),
        ];
    }

    private static IEnumerable<DataCenter.Soldier.DataNode> KindsAt(DataCenter.DataTables tables, int templeLevel) =>
        tables.Soldier.DataList.Where(row => row.IsTrainable && row.UnitTier == 1 + (templeLevel - 1) / 6);

    // Returns the number by which the soldiers of a computer-played neighbour are multiplied at this level of the temple. Like players'
    // armies, it grows quickly at first.
    private static double ArmyFactorOf(int templeLevel) => templeLevel * Math.Pow(templeLevel < 7 ? 1.6 : 1.25, templeLevel - 7);

    // Returns a name that no other computer-played neighbour has. In worlds from older versions, the first choice may be taken.
    private string NameOf(int number)
    {
        var (first, name) = (number / Names.Length + number % Names.Length, Names[number % Names.Length]);
        var free = Enumerable
            .Range(first, Epithets.Length)
            .Select(place => Epithets[place % Epithets.Length] + name)
            .FirstOrDefault(whole => !Neighbours.Any(other => other.Name == whole));
        // When all names are taken, a number is added.
        return free ?? $"{Epithets[first % Epithets.Length]}{name}{2 + number * 31 % 97}";
    }

    // Returns the portrait whose other owners live farthest from this computer-played neighbour.
    private byte PickPortrait(Neighbour neighbour)
    {
        var faces = WomensNames.Contains(Names[neighbour.Number % Names.Length]) ? WomensPortraits : MensPortraits;
        return faces.MaxBy(face => DistanceToSamePortrait(neighbour, face));
    }

    private float DistanceToSamePortrait(Neighbour neighbour, byte face) =>
        Neighbours
            .Where(other => other != neighbour && other.Image == face)
            .Select(other => Vector2.Distance(other.Position, neighbour.Position))
            .DefaultIfEmpty(float.MaxValue)
            .Min();

    // Sets the computer-played neighbour's soldiers, commanders and power, which depend on `Number` and the temple's level.
    private void Arm(Neighbour neighbour)
    {
        var chance = new Random(neighbour.Number);
        var level = neighbour.TempleLevel;
        var soldiers = KindsAt(Realm.Tables, level).ToArray();
        neighbour.Soldiers =
        [
            .. soldiers.Select(row => SoldierData.Of(row.TemplateId, (long)(ArmyFactorOf(level) * chance.Next(FewestOfKind, MostOfKind)))),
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
