/*
 * Answers the first messages of a client with the addresses and keys of the world that it should
 * play in. `Welcome` hooks `Handle` to the connection, and `Handle` sorts the messages by type.
 * Both kinds of login go through `Check`, then either `Refuse` sends the reason or the last
 * `Admit` stores the choice of character and sends the game server's key. `NameUtility` ends each
 * successful login, and also serves a client that only needs the utility server again.
 */
using OBase.Network;

namespace Realm;

/// <summary>
/// The server that clients connect to first. It checks the account, and tells the client which game server to use and a key for one login
/// there.
/// </summary>
internal sealed class Gateway(RealmHost realm)
{
    public void Welcome(Peer peer) => peer.Received = message => Handle(peer, message);

    private void Handle(Peer peer, INetworkSerializable message)
    {
        realm.LogTraffic("<-", message);
        switch (message)
        {
            case CG_AUTH auth:
                Admit(peer, auth);
                break;
            case CG_AUTH_WITH_CREATE auth:
                Admit(peer, auth);
                break;
            // The token alone decides here, without the other tests of `Check`. The world is that
            // of the character which `Admit` stored with `Choose`. With a wrong token the message
            // falls to the next case.
            case CG_RECONNECT_UTILITY auth when realm.Accounts.Knows(auth.publishserId, auth.bpToken):
                NameUtility(peer, auth.publishserId, WorldOf(auth.publishserId, realm.Accounts.ChosenBy(auth.publishserId)));
                break;
            case CG_RECONNECT_UTILITY:
                peer.Send(new GC_REGISTER_UTILITY { result = EResultCS.FailedAuthenticate });
                break;
            default:
                realm.Complaints.Add($"The gateway has no answer to {MessageRegistry.Of(message).Name}.");
                break;
        }
    }

    // Lets an account play. A character that it doesn't have is ignored, since the client may remember one from another realm.
    private void Admit(Peer peer, CG_AUTH auth)
    {
        var account = auth.publishserId;
        var result = Check(account, auth.bpToken);
        var character = Find(account, auth.characterId)?.characterId ?? Accounts.AnyCharacter;
        if (result == EResultCS.Success)
            Admit(peer, account, character, WorldOf(account, character));
        else
            Refuse(peer, result);
    }

    private void Admit(Peer peer, CG_AUTH_WITH_CREATE auth)
    {
        var account = auth.publishserId;
        var result = Check(account, auth.bpToken);
        // Room is looked for only once the account has passed, so a failed `Check` keeps its own
        // result.
        if (result == EResultCS.Success)
            result = realm.Feature<WorldsFeature>().CheckRoom(account, auth.serverId);
        if (result == EResultCS.Success)
            Admit(peer, account, Accounts.NewCharacter, realm.World(auth.serverId));
        else
            Refuse(peer, result);
    }

    private EResultCS Check(long accountId, string token)
    {
        // The order decides what the client is told: a wrong token hides a keeping fault, and a
        // keeping fault hides `realm.Refusal`.
        if (!realm.Accounts.Knows(accountId, token))
            return EResultCS.FailedAuthenticate;
        return realm.KeepingFault is null ? realm.Refusal : EResultCS.FailedInvalidDbJob;
    }

    private static void Refuse(Peer peer, EResultCS result) => peer.Send(new GC_AUTH { result = result });

    private AccountCharacterData? Find(long accountId, long characterId) =>
        realm.Part<Roster>().Of(accountId).Find(one => one.characterId == characterId);

    /// <summary>
    /// Without a matching character, as for an account that has none yet, this realm's own world is
    /// used.
    /// </summary>
    private RealmHost WorldOf(long accountId, long characterId) => realm.World(Find(accountId, characterId)?.serverId ?? realm.WorldId);

    private void Admit(Peer peer, long accountId, long characterId, RealmHost world)
    {
        realm.Accounts.Choose(accountId, characterId);
        // `Listener` closes old connections whose `IsKnown` is false when too many have come after
        // them.
        peer.IsKnown = realm.Accounts.Owns(accountId);
        peer.Send(
            new GC_AUTH
            {
                oneTimeKey = realm.Accounts.NewKey(accountId),
                socialServerId = world.WorldId,
                socialPublicIp = "127.0.0.1",
                socialListenPort = (ushort)world.GamePort,
            }
        );
        NameUtility(peer, accountId, world);
    }

    private void NameUtility(Peer peer, long accountId, RealmHost world) =>
        peer.Send(
            new GC_REGISTER_UTILITY
            {
                oneTimeKey = realm.Accounts.UtilityKey(accountId),
                utilityPublicIp = "127.0.0.1",
                utilityListenPort = (ushort)world.UtilityPort,
            }
        );
}
