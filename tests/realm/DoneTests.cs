/*
 * Runs one scenario for each kind of deed in a table of cases. A case first changes the player's
 * state so that nothing is left to do, which must make the realm report progress, and then undoes
 * this, which must make it report none. ToldAfter applies such a change and collects the progress
 * records from outgoing messages. After that the clock jumps ahead, and the mailed reward is
 * compared with the case's expected item and amount.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>
/// Tests that a task stays done once the player was told so, however it came about. In each case nothing is left to do that would count, and
/// then there is something again. The rewards that nobody claims must come by mail.
/// </summary>
[Collection(nameof(RealmHost))]
public sealed class DoneTests : IDisposable
{
    /// <summary>
    /// The delegates write to the state directly, without playing the deeds, and it is ToldAfter
    /// that makes the realm look at the result. They get the town as an argument because the table
    /// is shared by all runs.
    /// </summary>
    private static readonly Dictionary<DeedKind, Case> Cases = new()
    {
        [DeedKind.Scouted] = new(
            UseUp: static town => town.Realm.Feature<FogFeature>().UncoverAll(town.Player),
            Renew: static town => town.Player.Part<Explored>().Chunks.Clear(),
            DailyTask: 10,
            Owed: ("Reward_ActionPoint_100", 1)
        ),
        [DeedKind.StageCleared] = new(
            UseUp: static town =>
            {
                town.Find(EBuildingType.Temple).level = 2;
                town.Player.Part<AdventureProgress>().Stars[1] = [.. Enumerable.Repeat(3, 99)];
            },
            Renew: static town => town.Player.Part<AdventureProgress>().Stars.Clear(),
            DailyTask: null,
            Owed: ("Material_GoldenKey", 2)
        ),
        [DeedKind.Built] = new(
            UseUp: static town =>
            {
                foreach (var building in town.Player.Part<City>().Buildings.Values)
                    building.level = 99;
            },
            Renew: static town => town.Player.Part<City>().Buildings[new(1)] = new() { objectId = new(1), templateId = 101 },
            DailyTask: 1,
            // This is the reward of the pass's first level.
            Owed: ("Accelerate_ALL_15M", 2)
        ),
        [DeedKind.Researched] = new(
            UseUp: static town =>
            {
                // Covers each row of the research table, so no research remains that could still
                // be raised.
                foreach (var row in town.Realm.Tables.Research.DataList)
                    town.Player.Part<Researches>().Levels[row.TemplateId] = 99;
            },
            Renew: static town => town.Player.Part<Researches>().Levels.Clear(),
            DailyTask: 6,
            Owed: ("Accelerate_ALL_1M", 3)
        ),
        [DeedKind.Funded] = new(
            UseUp: static town =>
            {
                town.Realm.Alliances.Join(town.Realm.Alliances.All[0], town.Player.CharacterId);
                foreach (var row in town.Realm.Tables.AllianceResearch.DataList)
                    town.Realm.Alliances.All[0].Researches[row.TemplateId] = new() { templateId = row.TemplateId, level = 99 };
            },
            Renew: static town => town.Realm.Alliances.Leave(town.Realm.Alliances.All[0], town.Player.CharacterId),
            DailyTask: null,
            Owed: ("Material_SilverKey", 1)
        ),
    };

    private readonly HeldClock _clock = new();
    private readonly RealmFaults _faults = new();
    private readonly Town _town;

    public DoneTests() =>
        _town = new Town(
            new RealmHost(
                new RealmOptions
                {
                    Meter = new TrafficMeter(),
                    Clock = _clock,
                    Log = _ => { },
                    Failed = _faults.Add,
                }
            )
        );

    /// <summary>
    /// Each key becomes a run of its own, so a new entry in the table is tested without further
    /// changes.
    /// </summary>
    public static TheoryData<DeedKind> Kinds => [.. Cases.Keys];

    public void Dispose()
    {
        // Closing the town first lets faults that occur during closing be reported too.
        _town.Dispose();
        _faults.ThrowIfAny();
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Stays_done(DeedKind kind)
    {
        var (useUp, renew, dailyTask, owed) = Cases[kind];
        // The order matters: the second call shows something only because the first has already
        // told the player that the task is done.
        Assert.NotEmpty(ToldAfter(useUp));
        Assert.Empty(ToldAfter(renew));
        // Claiming shows that the realm itself still holds the daily task as done after the
        // renewal, not just that it kept silent. Cases without a daily task skip this.
        if (dailyTask is { } group)
        {
            _town.Client.Send(new CS_DAILY_QUEST_RECEIVE_REWARD { groupTemplateId = group });
            Assert.Equal(EResultCS.Success, _town.Client.Await<SC_DAILY_QUEST_RECEIVE_REWARD>().result);
        }
        _clock.Advance(TimeSpan.FromDays(29));
        // Gives the realm a turn at the new time before the mail is read.
        _town.InRealm(static () => { });
        // The amount must match exactly, so a reward that comes twice fails just like one that is
        // missing.
        Assert.Equal(owed.Amount, _town.Owed(owed.Item));
    }

    // Returns the quests of all kinds whose progress the player is told of after this.
    private List<AttainContentsSyncData> ToldAfter(Action<Town> change)
    {
        List<AttainContentsSyncData> told = [];
        _town.InRealm(() =>
        {
            // Looks through the public fields of each message for lists of progress records, so it
            // needs no knowledge of the message types. Null fields drop out in OfType, and the
            // message goes on unchanged.
            _town.Player.Twist = message =>
            {
                told.AddRange(
                    message
                        .GetType()
                        .GetFields()
                        .Select(field => field.GetValue(message))
                        .OfType<IEnumerable<AttainContentsSyncData>>()
                        .SelectMany(static records => records)
                );
                return message;
            };
            change(_town);
            // The change alone goes around the game's own actions, so the realm has to be told to
            // check this player's progress.
            _town.Realm.Feature<AttainmentFeature>().Touch(_town.Player);
        });
        // The hook comes off in a second call, so that messages sent after the first action but
        // before this one still count.
        _town.InRealm(() => _town.Player.Twist = null);
        return told;
    }

    /// <summary>
    /// DailyTask is the group whose reward is claimed by hand, or null for none. Owed is what must
    /// have come by mail at the end.
    /// </summary>
    private sealed record Case(Action<Town> UseUp, Action<Town> Renew, int? DailyTask, (string Item, int Amount) Owed);
}
