using DataCenter;
using NetworkMessage;
using Realm;

namespace Tests.Balance;

/// <summary>
/// Simulates a keen player who never pays, from the data's tables alone. The player comes for two hours each evening, and on other days
/// also for a quarter of an hour in the morning and at noon. Every ten seconds the player does one thing: what the story asks for, raising
/// buildings that are more than two levels behind the temple, training up to the army that may march, fighting while there are action
/// points, or gathering the scarcest good. Hourglasses are used at once, and gems for the builder.
/// </summary>
internal sealed partial class KeenPlayer
{
    // Seconds from one thing that the player does to the next.
    private const int SecondsPerDeed = 10;
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;
    private const int EveningStart = 19 * Hour;
    private const int TutorialSeconds = 6 * Minute;

    private static readonly (int From, int To)[] Sittings =
    [
        (7 * Hour + 30 * Minute, 7 * Hour + 45 * Minute),
        (12 * Hour + 30 * Minute, 12 * Hour + 45 * Minute),
        (EveningStart, EveningStart + 2 * Hour),
    ];

    private readonly DataTables _tables;
    private readonly QuestBook _quests;
    private readonly Func<bool>[] _deeds;
    private readonly HashSet<string> _missions = [];
    private double _now = EveningStart + TutorialSeconds;
    private int _day = -1,
        _turn,
        _chapter;

    public KeenPlayer(DataTables tables)
    {
        _tables = tables;
        _city = [.. FirstBuildings.Select(first => tables.BuildingLevel.GetDataNode(first, 1)!)];
        Ledger = new Ledger(tables);
        _quests = new QuestBook(tables, Ledger, StateOf);
        _deeds = [Claim, Build, Hurry, Train, Claim, March, Study, Build, Hurry, March, Explore];
        Ledger.Earn("start", FirstThings);
        Ledger.Earn("start", tables.CivilizationBasic.DataList.First(static row => row.IsDefault).StartStuffList);
    }

    /// <summary>What a new player's city owns.</summary>
    public static IEnumerable<IStuff> FirstThings =>
        WalletFeature.FirstCurrencies.Select(static one => new Cost(EStuffType.Currency, one.Type.ToString(), one.Amount));

    public Ledger Ledger { get; }

    /// <inheritdoc cref="QuestBook.Days" />
    public IEnumerable<(int Temple, string Contest, double Points)> Days => _quests.Days;

    /// <summary>The time since the city was founded.</summary>
    public TimeSpan Age => TimeSpan.FromSeconds(_now - EveningStart);

    /// <summary>Plays until the temple has this level.</summary>
    public void RaiseTempleTo(int level)
    {
        const int MostDays = 400;
        while (LevelOf(EBuildingType.Temple) < level)
        {
            if (_day > MostDays)
                throw new InvalidOperationException(
                    $"Level {level} of the temple is out of reach. Next: {NextBuilding()?.Id}. Open: {string.Join(", ", OpenMissions().Select(static one => one.Id))}."
                );
            PlayOn();
        }
    }

    public void PlayUntil(TimeSpan age)
    {
        while (Age < age)
            PlayOn();
    }

    private void PlayOn()
    {
        if ((int)(_now / Day) != _day)
            BeginDay((int)(_now / Day));
        var clock = _now % Day;
        if (!Array.Exists(Sittings, one => clock >= one.From && clock < one.To))
        {
            var next = Sittings.Select(static one => (double)one.From).Where(from => from > clock).DefaultIfEmpty(Day).Min();
            Pass(next - clock);
            return;
        }
        Ledger.Note("played", "time", SecondsPerDeed);
        Look();
        for (var i = 0; i < _deeds.Length; i++)
            if (_deeds[_turn++ % _deeds.Length]())
                break;
        if (_lacking.Length > 0)
            Ledger.Note("short", "time", SecondsPerDeed);
        foreach (var good in _lacking)
            Ledger.Note("short", good, SecondsPerDeed);
        Pass(SecondsPerDeed);
    }

    private void Pass(double seconds)
    {
        _now += seconds;
        FinishJobs();
        Harvest(seconds);
        RestTroops(seconds);
    }

    private void BeginDay(int day)
    {
        _day = day;
        _silverChests = 0;
        var temple = LevelOf(EBuildingType.Temple);
        _quests.BeginDay(day, temple);
        var minutes = Sittings.Where(one => day > 0 || one.From >= EveningStart).Sum(static one => one.To - one.From) / Minute;
        var playTime = _tables
            .DailyLoginTimeReward.DailyRewardList.Where(row => row.StartLevel <= temple)
            .MaxBy(static row => row.StartLevel)!;
        foreach (var gift in playTime.RewardGroupList.Where(gift => gift.GoalTime <= minutes))
            Ledger.Earn("gifts", gift.RewardList);
        _vipPoints += _tables.VipDailyPoint.DataList[Math.Min(day, _tables.VipDailyPoint.DataList.Length - 1)].VipPointAmount;
        Ledger.Earn("gifts", _tables.Vip.DataList.First(row => row.RequirePoint > _vipPoints).DailyRewardList);
        var book = _tables.WeekAttendanceBook.DataNode;
        if (temple >= book.TempleLevel)
            Ledger.Earn("gifts", book.RewardInfoList[day % book.RewardInfoList.Length].RewardList);
    }

    private double StateOf(string kind, string subject) =>
        kind switch
        {
            "BuildingLevel" => LevelOf(Enum.Parse<EBuildingType>(subject)),
            "BuildingCount" => _city.Count(one => one.BuildingType == Enum.Parse<EBuildingType>(subject)),
            // There are always enough books for commanders, so their levels follow the temple's.
            "CommanderLevel" => 2 * LevelOf(EBuildingType.Temple),
            "MonsterLevel" => _beaten,
            "Power" => Power,
            "ResearchLevel" => Knows(subject) ? 1 : 0,
            _ => throw new ArgumentException($"Nobody knows the state {kind}."),
        };

    // Claims one reward, of the story or of another quest.
    private bool Claim()
    {
        if (_chapter == _tables.GuideMission.ChapterList.Length)
            return _quests.Claim();
        var chapter = _tables.GuideMission.ChapterList[_chapter];
        var mission = Array.Find(
            chapter.QuestList,
            row =>
                !_missions.Contains(row.Id)
                && (row.PrevQuest is null || _missions.Contains(row.PrevQuest))
                && _quests.ValueOf(row.AttainmentId) >= row.GoalAmount
        );
        if (mission is not null)
        {
            _missions.Add(mission.Id);
            Ledger.Earn("story", mission.QuestRewardList);
            return true;
        }
        if (!chapter.QuestList.All(row => _missions.Contains(row.Id)))
            return _quests.Claim();
        Ledger.Earn("story", chapter.RewardList);
        _chapter++;
        return true;
    }

    private IEnumerable<DataCenter.GuideMission.QuestNode> OpenMissions() =>
        _tables
            .GuideMission.ChapterList.Skip(_chapter)
            .Take(1)
            .SelectMany(static chapter => chapter.QuestList)
            .Where(row => _quests.ValueOf(row.AttainmentId) < row.GoalAmount);
}
