using System.Collections.Concurrent;
using OBase.Network;

namespace Realm;

/// <summary>
/// Passes the requests of logged-in players to the features' handlers. A request without a handler is refused, and logged once.
/// </summary>
public sealed class Requests(RealmHost realm)
{
    private readonly Dictionary<ushort, Action<Player, INetworkSerializable>> _handlers = [];
    private readonly ConcurrentDictionary<string, bool> _withoutRules = [];

    /// <summary>The names of requests that came and have no handler. A test fails when there are any at its end.</summary>
    public ICollection<string> WithoutRules => _withoutRules.Keys;

    /// <summary>Gets each request first. When it returns true, the request isn't handled any further. For tests.</summary>
    public Func<Player, INetworkSerializable, bool>? Catch { get; set; }

    /// <summary>Called at the end of a test.</summary>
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
            // Handlers send their reply last, so none has been sent yet, and the client would wait for it in vain.
            if (Refusal(info, EResultCS.FailedUnknownReason) is { } refusal)
                player.Send(refusal);
        }
    }

    /// <summary>Logs a request that has no handler, and returns its refusal.</summary>
    internal INetworkSerializable? RefuseUnknown(MessageInfo request)
    {
        if (_withoutRules.TryAdd(request.Name, true))
            realm.Log($"{request.Name} has no rules, and is refused.");
        return Refusal(request, EResultCS.FailedUnknownReason);
    }

    /// <summary>Returns the reply that refuses a request; null when the request has no reply, or its reply has no result.</summary>
    public static INetworkSerializable? Refusal(MessageInfo request, EResultCS reason)
    {
        if (request.Reply == 0)
            return null;
        var reply = MessageRegistry.Find(request.Reply)!.Create();
        if (reply is not IHasResult refusal)
            return null;
        refusal.Result = reason;
        return reply;
    }
}
