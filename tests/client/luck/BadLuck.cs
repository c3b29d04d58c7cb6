using System.Collections;
using System.Numerics;
using System.Reflection;
using Engine;
using NetworkMessage;
using OBase.Network;
using Realm;

namespace Verdanth.Luck;

/// <summary>
/// Causes the random player's mishaps, one at a time: lost connections and messages, refusals, killed programs, a resized window.
/// </summary>
internal sealed class BadLuck(Playground ground, OddHost host, int seed, Action<string> tell)
{
    public enum Kind
    {
        None,
        Lost,
        Unanswered,
        Late,
        Refused,
        Twisted,
        Cut,
        Silent,
        Away,
        Resized,
        Unfocused,

        /// <summary>The realm is killed.</summary>
        Orphaned,

        /// <summary>The game is killed.</summary>
        Killed,
    }

    private static readonly EResultCS[] Refusals = Enum.GetValues<EResultCS>()[1..];
    private static readonly Vector2[] Sizes =
    [
        new(640, 360),
        new(2560, 1080),
        new(700, 1400),
        new(1281, 721),
        new(3840, 2160),
        new(1280, 720),
    ];

    // Two generators, since `Catch` and `Twist` run on the realm's thread.
    private readonly Random _random = new(seed),
        _realmRandom = new(seed);
    private double _until,
        _excusedUntil;

    public Kind Now { get; private set; }

    /// <summary>Whether game and realm are killed again and again, and no other mishap happens.</summary>
    public bool IsDeadly { get; init; }

    /// <summary>How often the game or the realm was killed.</summary>
    public int Deaths { get; private set; }

    /// <summary>
    /// Whether errors in the log are no fault of the game: the servers are away or send nonsense, or did so until 2 seconds ago.
    /// </summary>
    public bool ExcusesErrors => Now is Kind.Away or Kind.Orphaned or Kind.Twisted || ground.Seconds < _excusedUntil;

    /// <summary>Ends a mishap whose time is up, and now and then starts another. Called before each act of the player.</summary>
    public void Turn()
    {
        if (Now != Kind.None && ground.Seconds >= _until)
            End();
        if (Now != Kind.None || _random.Next(IsDeadly ? 10 : 40) > 0)
            return;
        Now = Choose();
        _until = ground.Seconds + _random.Next(2, 25);
        switch (Now)
        {
            case Kind.Cut:
                ground.Realm.CutConnections();
                break;
            // Half of the time a new login begins at once, so that the connection may fail in the middle of it.
            case Kind.Silent:
                ground.Realm.CutAt(_random.Next(1, 60), isSilent: _random.Next(2) == 0);
                if (_random.Next(2) == 0)
                    GameStarter
                        .FlushGameState(_random.Next(2) == 0 ? FlushGameStateParam.Restart() : FlushGameStateParam.Reconnect())
                        .Forget();
                break;
            case Kind.Away:
                ground.RestartRealm(_random.Next(1, 60), forgets: _random.Next(4) == 0);
                break;
            case Kind.Orphaned:
                Deaths++;
                if (ground.KillRealm(_random.Next(1, 20), _random.Next(3) == 0 ? null : _random.Next(4000)) is { } loss)
                    tell(loss);
                break;
            case Kind.Killed:
                Deaths++;
                ground.KillProgram();
                break;
            case Kind.Resized:
                host.Size = Sizes[_random.Next(Sizes.Length)];
                break;
            case Kind.Unfocused:
                Fingers.Down(Screen.Size * 0.4f);
                Runtime.Current.Run(0.1, 0.05);
                Fingers.Move(Screen.Size * 0.6f);
                host.HasFocus = false;
                break;
            default:
                ground.Catch = Catch;
                ground.Realm.Post(() =>
                {
                    foreach (var player in ground.Realm.Players)
                        player.Twist = Twist;
                });
                // A login has the most messages that can go wrong.
                if (_random.Next(3) == 0)
                    GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
                break;
        }
    }

    private Kind Choose()
    {
        if (IsDeadly)
            return _random.Next(4) == 0 ? Kind.Killed : Kind.Orphaned;
        return _random.Next(5) == 0 ? Kind.Twisted : (Kind)_random.Next(1, Enum.GetValues<Kind>().Length);
    }

    public void End()
    {
        if (Now is Kind.Away or Kind.Orphaned or Kind.Twisted)
            _excusedUntil = ground.Seconds + 2;
        // The nonsense may have changed the game's data, so a new login fetches all of it from the servers again.
        if (Now == Kind.Twisted && !ground.Runtime.IsQuitting)
            GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        if (Now == Kind.Unfocused)
            Fingers.Up();
        if (Now == Kind.Silent)
        {
            ground.Realm.CutAt(0);
            ground.Realm.CutConnections();
        }
        Now = Kind.None;
        host.HasFocus = true;
        ground.Catch = null;
        ground.Realm.Post(() =>
        {
            foreach (var player in ground.Realm.Players)
                player.Twist = null;
        });
    }

    // Loses, delays or refuses a request. Returns true when the realm must not handle the request itself.
    private bool Catch(Player player, INetworkSerializable request)
    {
        switch (Now)
        {
            case Kind.Lost:
                return _realmRandom.Next(2) == 0;
            case Kind.Late:
                if (_realmRandom.Next(2) == 0)
                    return false;
                var realm = ground.Realm;
                realm.After(TimeSpan.FromSeconds(_realmRandom.Next(1, 12)), () => realm.Requests.Handle(player, request));
                return true;
            case Kind.Refused:
                if (Requests.Refusal(MessageRegistry.Of(request), Refusals[_realmRandom.Next(Refusals.Length)]) is not { } refusal)
                    return false;
                player.Send(refusal);
                return true;
            default:
                return false;
        }
    }

    private INetworkSerializable? Twist(INetworkSerializable message)
    {
        if (Now == Kind.Unanswered && message is IHasResult)
            return null;
        if (Now != Kind.Twisted || _realmRandom.Next(2) > 0)
            return message;
        // Spoils a copy of the message, since the realm goes on using the objects that it sends.
        var bytes = new byte[message.GetRealLength()];
        var writer = new WireWriter(bytes);
        message.Write(ref writer);
        if (!MessageReader.TryRead(bytes, MessagePrefix.SC, out var copy, out _))
            return message;
        Spoil(copy);
        return copy;
    }

    // Puts a strange value into one field of the message, or of a record within it.
    private void Spoil(object record)
    {
        var fields = record.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public);
        if (fields.Length == 0)
            return;
        var field = fields[_realmRandom.Next(fields.Length)];
        var value = field.GetValue(record);
        if (
            value is IList { Count: > 0 } list
            && list[_realmRandom.Next(list.Count)] is { } item
            && item.GetType().Namespace == nameof(NetworkMessage)
            && !item.GetType().IsEnum
        )
            Spoil(item);
        else if (value is SharedRecord inner)
            Spoil(inner);
        else if (Strange(field.FieldType) is { } strange)
            field.SetValue(record, strange);
    }

    private object? Strange(Type type)
    {
        long number = _realmRandom.Next(6) switch
        {
            0 => 0,
            1 => -1,
            2 => long.MaxValue,
            3 => int.MinValue,
            4 => 987654,
            _ => _realmRandom.Next(100),
        };
        if (type.IsEnum)
            return Enum.ToObject(type, (int)number);
        object[] values =
        [
            new string('\u0e33', (int)(number & 1023)) + "<b>{0}",
            number,
            (int)number,
            (byte)number,
            (short)number,
            (ushort)number,
            (number & 1) == 0,
            number == 0 ? float.NaN : number,
            new Vector2(number, float.NaN),
            number > 0 ? DateTime.MaxValue : DateTime.MinValue,
        ];
        return Array.Find(values, value => value.GetType() == type);
    }
}
