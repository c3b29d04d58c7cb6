using DataCenter;
using AttainmentRow = DataCenter.Attainment.DataNode;

namespace Realm;

/// <summary>
/// Counts how far players have come in all kinds of quests. An `Attainment` row tells what is counted: its first parameter is a `DeedKind`,
/// whose deeds are added up, or a `State`, which is read whenever it is needed. Its second parameter, if any, narrows that down, for
/// example to one kind of building.
/// </summary>
public sealed class AttainmentFeature : Feature
{
    private enum State
    {
        BuildingLevel,

        /// <summary>The number of finished buildings of a kind. Those that are still being built don't count.</summary>
        BuildingCount,
        CommanderLevel,

        /// <summary>The highest level of the monsters that the player has beaten, of the kind that the row names.</summary>
        MonsterLevel,
        Point,

        /// <summary>The highest power that the player has ever had.</summary>
        Power,

        /// <summary>1 when the player has researched the level that the row names, otherwise 0.</summary>
        ResearchLevel,
    }

    private readonly HashSet<Player> _waiting = [];
    private ILookup<DeedKind, AttainmentRow> _counters = null!;

    /// <summary>Raised when a player's progress may have changed, after the reply to the request that changed it has been sent.</summary>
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
        // Items that shorten a waiting time are counted by their number, not by their seconds.
        var amount = deed.Kind == DeedKind.Accelerated ? deed.Level : deed.Amount;
        foreach (var row in _counters[deed.Kind])
            if (SubjectOf(row) is not { } subject || subject == deed.Subject)
                tally.Totals[row.TemplateId] = tally.Totals.GetValueOrDefault(row.TemplateId) + amount;
        Touch(player);
    }

    // A player who is online at midnight counts as logged in on the new day.
    public override void NewDay(Player player)
    {
        if (player.IsOnline)
            Hear(player, new Deed(DeedKind.LoggedIn, 1, "", 0));
    }

    /// <summary>Raises `Changed` soon. Several calls before that raise it once.</summary>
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

    /// <summary>Returns the state of a new quest, which counts from now on.</summary>
    public QuestState Start(Player player, int templateId, string attainmentId) =>
        new()
        {
            TemplateId = templateId,
            AttainmentId = attainmentId,
            Start = player.Part<Tally>().Totals.GetValueOrDefault(RowOf(attainmentId).TemplateId),
        };

    /// <summary>Whether the quest's row has changed since the quest began, so that its saved `Start` no longer fits.</summary>
    public bool HasChanged(Player player, QuestState quest, string attainmentId)
    {
        if (quest.IsClaimed)
            return false;
        return quest.AttainmentId == ""
            ? quest.Start > player.Part<Tally>().Totals.GetValueOrDefault(RowOf(attainmentId).TemplateId)
            : quest.AttainmentId != attainmentId;
    }

    /// <summary>Returns the player's total for this attainment, without regard to when a quest began.</summary>
    public long Count(Player player, string attainmentId) => Value(player, RowOf(attainmentId));

    /// <summary>
    /// Returns how far a quest has come, at most `goal`, since the client only lets the player claim a quest with exactly that value. When
    /// there is nothing left that would count, the quest is done.
    /// </summary>
    public long Progress(Player player, QuestState quest, string attainmentId, long goal)
    {
        var row = RowOf(attainmentId);
        return quest.IsClaimed || quest.IsUsedUp || IsUsedUp(player, row) ? goal : Math.Clamp(Value(player, row) - quest.Start, 0, goal);
    }

    /// <summary>
    /// Returns the quest's `Progress`, to be told to the player. A quest that is done because nothing is left that would count stays done
    /// from then on, if the player is there to be told.
    /// </summary>
    public long NoteProgress(Player player, QuestState quest, string attainmentId, long goal)
    {
        var isThere = player.Session is not null && Realm.Missed == TimeSpan.Zero;
        quest.IsUsedUp |= isThere && IsUsedUp(player, RowOf(attainmentId));
        return Progress(player, quest, attainmentId, goal);
    }

    /// <summary>
    /// Whether the quest is done, but its reward not claimed. One that is done because nothing is left that would count is so only if the
    /// player has been told.
    /// </summary>
    public bool IsUnclaimed(Player player, QuestState quest, string attainmentId, long goal) =>
        !quest.IsClaimed && (quest.IsUsedUp || Count(player, attainmentId) - quest.Start >= goal);

    /// <summary>Pays the reward of a quest that is done and not yet claimed. Other quests are refused.</summary>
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
            // The highest power counts, so that a player who loses soldiers loses no progress.
            _ => Realm.Feature<ProfileFeature>().NotePower(player),
        };

        T Subject<T>()
            where T : struct => Enum.Parse<T>(SubjectOf(row)!);
    }

    // Whether nothing is left that would count, such as fog to uncover or buildings to upgrade.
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
