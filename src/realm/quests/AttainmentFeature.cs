using DataCenter;
using NetworkMessage;
using AttainmentRow = DataCenter.Attainment.DataNode;

namespace Realm;

/// <summary>
/// Counts for quests of every kind. An attainment's first parameter is a `DeedKind`, whose deeds add up, or a `State`, which is read anew
/// each time; the second, if any, is the subject.
/// </summary>
public sealed class AttainmentFeature : Feature
{
    private enum State
    {
        BuildingLevel,

        /// <summary>Buildings that stand: a site does not count yet.</summary>
        BuildingCount,
        CommanderLevel,

        /// <summary>The highest level of a kind of monsters that was ever beaten.</summary>
        MonsterLevel,
        Point,

        /// <summary>The highest that the player has ever had.</summary>
        Power,

        /// <summary>1 once that level of a research is known.</summary>
        ResearchLevel,
    }

    private readonly HashSet<Player> _waiting = [];
    private ILookup<DeedKind, AttainmentRow> _counters = null!;

    /// <summary>A player's values may have changed. Raised after the request that changed them has been answered.</summary>
    public event Action<Player>? Changed;

    protected override void Begin()
    {
        var rows = Realm.Tables.Attainment.DataList;
        if (rows.FirstOrDefault(row => !IsCounter(row) && !Enum.TryParse<State>(KindOf(row), out _)) is { } unknown)
            throw new InvalidOperationException($"The attainment {unknown.Id} names nothing that can be counted.");
        _counters = rows.Where(IsCounter).ToLookup(row => Enum.Parse<DeedKind>(KindOf(row)));
    }

    public override void Hear(Player player, Deed deed)
    {
        var tally = player.Part<Tally>();
        if (deed.Kind == DeedKind.LoggedIn)
        {
            if (tally.LastDay == Realm.Now.UtcDateTime.Date)
                return;
            tally.LastDay = Realm.Now.UtcDateTime.Date;
        }
        // Hourglasses count by the piece, not by their seconds.
        var amount = deed.Kind == DeedKind.Accelerated ? deed.Level : deed.Amount;
        foreach (var row in _counters[deed.Kind])
            if (SubjectOf(row) is not { } subject || subject == deed.Subject)
                tally.Totals[row.TemplateId] = tally.Totals.GetValueOrDefault(row.TemplateId) + amount;
        Touch(player);
    }

    // Who plays through midnight has come by on the new day too.
    public override void NewDay(Player player)
    {
        if (player.IsOnline)
            Hear(player, new Deed(DeedKind.LoggedIn, 1, "", 0));
    }

    /// <summary>Raises `Changed` soon, once however often it is asked for meanwhile.</summary>
    public void Touch(Player player)
    {
        if (!_waiting.Add(player))
            return;
        Realm.Post(() =>
        {
            _waiting.Remove(player);
            Changed?.Invoke(player);
        });
    }

    /// <summary>A quest that counts from now on.</summary>
    public QuestState Start(Player player, int templateId, string attainmentId) =>
        new()
        {
            TemplateId = templateId,
            AttainmentId = attainmentId,
            Start = player.Part<Tally>().Totals.GetValueOrDefault(RowOf(attainmentId).TemplateId),
        };

    /// <summary>The quest has another attainment than when it began, so its beginning says nothing.</summary>
    public bool HasChanged(Player player, QuestState quest, string attainmentId)
    {
        if (quest.IsClaimed)
            return false;
        return quest.AttainmentId == ""
            ? quest.Start > player.Part<Tally>().Totals.GetValueOrDefault(RowOf(attainmentId).TemplateId)
            : quest.AttainmentId != attainmentId;
    }

    /// <summary>What the player has really done or reached.</summary>
    public long Count(Player player, string attainmentId) => Value(player, RowOf(attainmentId));

    /// <summary>
    /// How far a quest has come. Never more than the goal, since the client claims only what equals it. What nobody could do any more counts
    /// as done.
    /// </summary>
    public long Progress(Player player, QuestState quest, string attainmentId, long goal)
    {
        var row = RowOf(attainmentId);
        return quest.IsClaimed || IsUsedUp(player, row) ? goal : Math.Clamp(Value(player, row) - quest.Start, 0, goal);
    }

    /// <summary>The player has really done it, and could still claim it.</summary>
    public bool IsUnclaimed(Player player, QuestState quest, string attainmentId, long goal) =>
        !quest.IsClaimed && Count(player, attainmentId) - quest.Start >= goal;

    /// <summary>Pays a quest that is done and not yet claimed. The others are refused.</summary>
    public EResultCS Claim(Player player, QuestState quest, string attainmentId, long goal, IEnumerable<IStuff> rewards)
    {
        if (quest.IsClaimed || Progress(player, quest, attainmentId, goal) < goal)
            return EResultCS.FailedQuestNotReceivableState;
        quest.IsClaimed = true;
        Realm.Wallet.Reward(player, rewards);
        Touch(player);
        return EResultCS.Success;
    }

    private long Value(Player player, AttainmentRow row)
    {
        if (IsCounter(row))
            return player.Part<Tally>().Totals.GetValueOrDefault(row.TemplateId);
        var buildings = Realm.Feature<BuildingFeature>();
        return Enum.Parse<State>(KindOf(row)) switch
        {
            State.BuildingLevel => buildings.LevelOf(player, Subject<EBuildingType>()),
            State.BuildingCount => player
                .Part<City>()
                .Buildings.Values.Count(one => one.level > 0 && buildings.TypeOf(one) == Subject<EBuildingType>()),
            State.CommanderLevel => player.Part<Army>().Commanders.Values.Select(one => one.level).DefaultIfEmpty().Max(),
            State.MonsterLevel => player.Part<Trophies>().Levels.GetValueOrDefault(Subject<ENPCType>()),
            State.Point => player.Part<Wallet>().Points[Subject<EPointType>()].amount,
            State.ResearchLevel => Realm.Feature<ResearchFeature>().HasLevel(player, SubjectOf(row)!) ? 1 : 0,
            // Soldiers who fall undo no task.
            _ => Realm.Feature<ProfileFeature>().NotePower(player),
        };

        T Subject<T>()
            where T : struct => Enum.Parse<T>(SubjectOf(row)!);
    }

    // Nothing is left in the player's world that would count: no fog to explore, no level to build.
    private bool IsUsedUp(Player player, AttainmentRow row) =>
        IsCounter(row)
        && Enum.Parse<DeedKind>(KindOf(row)) switch
        {
            DeedKind.Scouted => Realm.Feature<FogFeature>().IsAllUncovered(player),
            DeedKind.Built => Realm.Feature<BuildingFeature>().IsAllBuilt(player),
            DeedKind.Researched => Realm.Feature<ResearchFeature>().IsAllKnown(player),
            DeedKind.StageCleared => Realm.Feature<AdventureFeature>().IsAllWon(player),
            DeedKind.Funded => Realm.Alliances.Of(player) is { } alliance && Realm.Feature<AllianceResearchFeature>().IsAllKnown(alliance),
            _ => false,
        };

    private AttainmentRow RowOf(string id) => Realm.Tables.Attainment.GetDataNode(id)!;

    private static bool IsCounter(AttainmentRow row) => Enum.TryParse<DeedKind>(KindOf(row), out _);

    private static string KindOf(AttainmentRow row) => row.ParameterList.FirstOrDefault()?.Value ?? "";

    private static string? SubjectOf(AttainmentRow row) => row.ParameterList.ElementAtOrDefault(1)?.Value;
}
