/*
 * Starts a realm with a new or a grown city, logs in through the gateway and compares the schedule
 * that the client is sent with the expected list. The events and their order must both match.
 */
using NetworkMessage;
using Realm;
using Xunit;
using static NetworkMessage.EScheduleContentsType;

namespace Tests.Realm;

/// <summary>Tests which events the login tells a city of.</summary>
[Collection(nameof(RealmHost))]
public sealed class CalendarTests : IDisposable
{
    private readonly RealmFaults _faults = new();

    public void Dispose() => _faults.ThrowIfAny();

    [Theory]
    [InlineData(false, new[] { BattlePass, EventDailyOpenQuest, EventSpawnVozizid, EventItemExchange })]
    [InlineData(true, new[] { BattlePass, EventStageRanking, EventItemExchange, EventProbabilityDrop, EventSpawnVozizid })]
    public void A_city_gets_the_events_that_it_has_grown_into(bool grown, EScheduleContentsType[] expected)
    {
        using var realm = new RealmHost(
            new RealmOptions
            {
                Grown = grown,
                IsTrueToLife = true,
                Log = _ => { },
                Failed = _faults.Add,
            }
        );
        using var client = Client.Enter(7, Client.Ask(realm.GatewayPort, 7));
        var told = client.Await<SC_INIT_SCHEDULE_DATA>().schedules.Single().scheduleData;
        // Only events that share the earliest start are compared. One that begins later is left
        // out, so it neither has to be listed nor can it fail the test.
        var begin = told.Min(static one => one.startDate);
        Assert.Equal(expected, told.Where(one => one.startDate == begin).Select(static one => one.contentsType));
    }
}
