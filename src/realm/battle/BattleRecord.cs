using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>All that a report tells of one fight. Without a winner, one side withdrew or fell to somebody else.</summary>
internal sealed record BattleRecord(
    DateTimeOffset Ended,
    Vector2 Position,
    int Rounds,
    BattleRecord.Side Attacker,
    BattleRecord.Side Defender
)
{
    /// <summary>`Shown` is the troop, monster, gather point or city. The soldiers are copies, by kind and state.</summary>
    public sealed record Side(
        FieldObjectData Shown,
        Player? Owner,
        long CharacterId,
        IReadOnlyList<CommanderData> Commanders,
        List<SoldierData> Before,
        List<SoldierData> After,
        long Felled,
        bool HasWon
    );

    /// <summary>What each of the attacker's commanders has learnt.</summary>
    public long Experience { get; set; }

    /// <summary>What the attacker has won of a monster.</summary>
    public List<StuffData> Loot { get; } = [];

    /// <summary>What the attacker carries out of a city.</summary>
    public List<TroopCurrencyData> Plunder { get; } = [];
}
