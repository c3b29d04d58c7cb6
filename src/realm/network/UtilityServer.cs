/*
 * Answers requests by looking up a handler under the message's id. Features of the realm register
 * handlers with `On`, and `Welcome` gives each connection a closure that holds its login state. A
 * connection must first send `CU_AUTH` with a valid key; other messages before that close it.
 */
using OBase.Network;

namespace Realm;

/// <summary>The server for requests outside the game itself, such as the list of kingdoms.</summary>
internal sealed class UtilityServer(RealmHost realm)
{
    /// <summary>
    /// `Add` throws on a duplicate key, so a message type can have one handler at most, whichever
    /// `On` registers it.
    /// </summary>
    private readonly Dictionary<ushort, Func<Player?, INetworkSerializable, INetworkSerializable?>> _answers = [];
    private readonly HashSet<Peer> _peers = [];

    public void On<T>(Func<T, INetworkSerializable?> answer)
        where T : INetworkSerializable => _answers.Add(MessageRegistry.Of<T>().Id, (_, message) => answer((T)message));

    /// <summary>Adds a handler whose reply depends on the player who asks. An account without a character gets no reply.</summary>
    public void On<T>(Func<Player, T, INetworkSerializable?> answer)
        where T : INetworkSerializable =>
        _answers.Add(MessageRegistry.Of<T>().Id, (player, message) => player is null ? null : answer(player, (T)message));

    /// <summary>Closes all connections.</summary>
    public void Close()
    {
        foreach (var peer in _peers)
            peer.Close();
    }

    public void Welcome(Peer peer)
    {
        _peers.Add(peer);
        peer.Closed = () => _peers.Remove(peer);
        bool isKnown = false;
        long accountId = 0;
        peer.Received = message =>
        {
            realm.LogTraffic("<-", message);
            var info = MessageRegistry.Of(message);
            if (message is CU_AUTH auth)
            {
                // A later `CU_AUTH` replaces the earlier outcome, even a success by a failure.
                // After a failure the connection stays open for another try.
                isKnown = realm.Accounts.OpensUtility(auth.publisherId, auth.oneTimeKey);
                accountId = auth.publisherId;
                peer.IsKnown = isKnown;
                peer.Send(new UC_AUTH { result = isKnown ? EResultCS.Success : EResultCS.FailedAuthenticate });
            }
            else if (!isKnown)
                peer.Close();
            else if (_answers.TryGetValue(info.Id, out var answer))
            {
                // The player is looked up for each request, so a character founded after the login
                // counts at once.
                if (answer(realm.PlayerOf(accountId), message) is { } reply)
                    peer.Send(reply);
            }
            else if (realm.Requests.RefuseUnknown(info) is { } refusal)
                peer.Send(refusal);
        };
    }
}
