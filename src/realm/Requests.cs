using System.Collections.Concurrent;
using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>
/// What answers the requests of logged-in players. A request that has no rules is refused, and the log names it once.
/// </summary>
public sealed class Requests(RealmHost realm)
{
    private readonly Dictionary<ushort, Action<Player, INetworkSerializable>> _handlers = [];
    private readonly ConcurrentDictionary<string, bool> _withoutRules = [];

    /// <summary>The names of the requests that came and had no rules. A test that leaves one here fails.</summary>
    public ICollection<string> WithoutRules => _withoutRules.Keys;

    /// <summary>Sees each request first; what it answers with true never reaches the rules. For tests.</summary>
    public Func<Player, INetworkSerializable, bool>? Catch { get; set; }

    /// <summary>For the end of a test.</summary>
    public void ThrowIfAnyLackedRules()
    {
        if (!_withoutRules.IsEmpty)
            throw new InvalidOperationException($"The realm has no rules for {string.Join(", ", WithoutRules)}.");
    }

    public bool HasRulesFor(ushort id) => _handlers.ContainsKey(id);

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
            else if (RefuseUnknown(info) is { } refusal)
                player.Send(refusal);
        }
        catch (Exception e)
        {
            realm.LogFault(info.Name, e);
            // Replies are sent last, so there was none yet, and the client would wait for it.
            if (Refusal(info, EResultCS.FailedUnknownReason) is { } refusal)
                player.Send(refusal);
        }
    }

    /// <summary>Notes a request that has no rules, and returns its refusal.</summary>
    internal INetworkSerializable? RefuseUnknown(MessageInfo request)
    {
        if (_withoutRules.TryAdd(request.Name, true))
            realm.Log($"{request.Name} has no rules, and is refused.");
        return Refusal(request, EResultCS.FailedUnknownReason);
    }

    /// <summary>The reply that says no. Null when the request has no reply, or one that can only say yes.</summary>
    public static INetworkSerializable? Refusal(MessageInfo request, EResultCS reason)
    {
        if (request.Reply == 0)
            return null;
        var reply = MessageRegistry.Find(request.Reply)!.Create();
        if (reply is not IHasResult refusal)
            return null;
        refusal.Result = reason;
        return EmptyRecords.Fill(reply);
    }
}
