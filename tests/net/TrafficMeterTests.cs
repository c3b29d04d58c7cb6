/*
 * Checks that a meter keeps the traffic of one client port apart by server, and that closing a
 * line drops what is still under way on it.
 */
using NetworkMessage;
using Xunit;

namespace Tests.Net;

public class TrafficMeterTests
{
    [Fact]
    public void Connections_of_one_port_to_two_servers_are_counted_apart()
    {
        var meter = new TrafficMeter();
        // Server 1 comes twice, so a pair that was closed must count afresh.
        foreach (var server in (int[])[1, 2, 1])
        {
            // The server may hang up before the client has begun.
            meter.LineOf(5, server, isClient: false).Close();
            var ours = meter.LineOf(5, server, isClient: true);
            var other = meter.LineOf(5, server + 2, isClient: true);
            ours.Begin(10);
            other.Begin(3);
            ours.Close();
            Assert.False(meter.IsQuiet);
            other.End(3);
            Assert.True(meter.IsQuiet);
        }
    }
}
