using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using NetworkMessage;
using OBase.Network;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Tests that the realm can handle every request of the client. Otherwise a missing one would show only when a player presses its button.
/// </summary>
public class RulesTests : BootTest
{
    // The connection itself answers these requests, before there is a player.
    private static readonly string[] OfTheSession = ["CS_ACK", "CS_AUTH", "CS_GUEST_AUTH", "CS_CREATE_ACCOUNT", "CS_PING", "CS_RECONNECT_"];

    [Fact]
    public void The_realm_has_rules_for_every_request_that_the_client_names()
    {
        StartGame();
        StartRealm();
        using var client = new PEReader(File.OpenRead(typeof(Game).Assembly.Location));
        var metadata = client.GetMetadataReader();
        var named = metadata.TypeReferences.Select(type => metadata.GetString(metadata.GetTypeReference(type).Name)).ToHashSet();
        var requests = MessageRegistry
            .All.ToArray()
            .Where(message => message.Name.StartsWith("CS_") && named.Contains(message.Name))
            .ToList();
        requests.RemoveAll(request => OfTheSession.Any(request.Name.StartsWith));

        Assert.NotEmpty(requests);
        Assert.Empty(requests.Where(request => !Realm!.Requests.HasRulesFor(request.Id)).Select(static request => request.Name));
    }
}
