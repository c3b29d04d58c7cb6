using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>
/// What answers the requests of logged-in players. A paired request that nothing answers gets its reply with the result Success and empty
/// lists, so that every screen opens; the log names it once.
/// </summary>
public sealed class Requests(RealmHost realm)
{
    private readonly Dictionary<ushort, Action<Player, INetworkSerializable>> _handlers = [];
    private readonly HashSet<ushort> _named = [];

    /// <summary>Sees each request first; what it answers with true never reaches the rules. For tests.</summary>
    public Func<Player, INetworkSerializable, bool>? Catch { get; set; }

    public void Add(ushort id, Action<Player, INetworkSerializable> handler)
    {
        if (!_handlers.TryAdd(id, handler))
            throw new InvalidOperationException($"{MessageRegistry.Find(id)!.Name} is answered twice");
    }

    public void Handle(Player player, INetworkSerializable message)
    {
        var info = MessageRegistry.Of(message);
        try
        {
            if (Catch?.Invoke(player, message) == true)
                return;
            if (_handlers.TryGetValue(info.Id, out var handler))
                handler(player, message);
            else
                AnswerEmpty(player, info);
        }
        catch (Exception e)
        {
            realm.Log($"{info.Name} failed: {e}");
        }
    }

    private void AnswerEmpty(Player player, MessageInfo info)
    {
        if (_named.Add(info.Id))
            realm.Log($"{info.Name} has no rules yet" + (info.Reply == 0 ? "." : "; it gets an empty reply."));
        if (EmptyReply(info) is { } reply)
            player.Send(reply);
    }

    /// <summary>The reply that says yes and holds nothing; null when the request has none.</summary>
    public static INetworkSerializable? EmptyReply(MessageInfo request) =>
        request.Reply == 0 ? null : EmptyRecords.Fill(MessageRegistry.Find(request.Reply)!.Create());
}
