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
    )
    {
        /// <summary>The troops that it consists of, the leader first; none for monsters and garrisons.</summary>
        public List<March> Members { get; init; } = [];
    }

    /// <summary>What each of the attacker's commanders has learnt.</summary>
    public long Experience { get; set; }

    /// <summary>What each player among the attackers has won of a monster, by the character's id.</summary>
    public Dictionary<long, List<StuffData>> Shares { get; } = [];

    /// <summary>What the attacker carries out of a city.</summary>
    public List<TroopCurrencyData> Plunder { get; } = [];

    /// <summary>The attacker has beaten a city and can carry nothing out of it.</summary>
    public bool IsCargoFull { get; set; }
}
