using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>The first server that a client meets: it knows the account and names the game server, with a key that opens it once.</summary>
internal sealed class Gateway(RealmHost realm)
{
    public void Welcome(Peer peer) => peer.Received = message => Handle(peer, message);

    private void Handle(Peer peer, INetworkSerializable message)
    {
        realm.LogTraffic("<-", message);
        switch (message)
        {
            case CG_AUTH auth:
                Admit(peer, auth.publishserId, auth.bpToken);
                break;
            case CG_AUTH_WITH_CREATE auth:
                Admit(peer, auth.publishserId, auth.bpToken);
                break;
            case CG_RECONNECT_UTILITY auth when realm.Accounts.Knows(auth.publishserId, auth.bpToken):
                NameUtility(peer, auth.publishserId);
                break;
            case CG_RECONNECT_UTILITY:
                peer.Send(new GC_REGISTER_UTILITY { result = EResultCS.FailedAuthenticate, utilityPublicIp = "" });
                break;
            default:
                realm.Log($"The gateway has no answer to {MessageRegistry.Of(message).Name}.");
                break;
        }
    }

    private void Admit(Peer peer, long accountId, string token)
    {
        var result = realm.Accounts.Knows(accountId, token) ? realm.Refusal : EResultCS.FailedAuthenticate;
        if (result != EResultCS.Success)
        {
            peer.Send(new GC_AUTH { result = result, socialPublicIp = "" });
            return;
        }
        peer.Send(
            new GC_AUTH
            {
                oneTimeKey = realm.Accounts.NewKey(accountId),
                socialServerId = RealmHost.ServerId,
                socialPublicIp = "127.0.0.1",
                socialListenPort = (ushort)realm.GamePort,
            }
        );
        NameUtility(peer, accountId);
    }

    private void NameUtility(Peer peer, long accountId) =>
        peer.Send(
            new GC_REGISTER_UTILITY
            {
                oneTimeKey = realm.Accounts.UtilityKey(accountId),
                utilityPublicIp = "127.0.0.1",
                utilityListenPort = (ushort)realm.UtilityPort,
            }
        );
}
