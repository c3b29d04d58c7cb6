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
    /// <summary>`Shown` is the troop, monster, gather point or city.</summary>
    public sealed record Side(
        FieldObjectData Shown,
        Player? Owner,
        long CharacterId,
        IReadOnlyList<CommanderData> Commanders,
        List<Troop> Troops,
        long Felled,
        bool HasWon
    )
    {
        /// <summary>Without those who have left a rally in the middle of the fight: they are only reported to.</summary>
        public List<Troop> Staying => Troops.FindAll(static troop => !troop.HasLeft);

        /// <summary>How many can still fight.</summary>
        public long Standing => Staying.Sum(static troop => troop.Soldiers.Sum(static kind => kind.end));

        /// <summary>The players whose soldiers fought.</summary>
        public IEnumerable<Player> Players => Troops.Select(static troop => troop.March?.Owner).Append(Owner).OfType<Player>().Distinct();
    }

    /// <summary>The soldiers of one of a side's troops, by kind, with what this fight has cost them. A rally's leader comes first.</summary>
    public sealed record Troop(March? March, List<SoldierDetailSchema> Soldiers)
    {
        public long Met => Soldiers.Sum(static kind => kind.start);

        public bool HasLeft { get; init; }

        /// <summary>What each of its commanders has learnt.</summary>
        public long Experience { get; set; }

        /// <summary>What it has won of a monster.</summary>
        public List<StuffData> Loot { get; set; } = [];

        /// <summary>What it carries out of a city.</summary>
        public List<TroopCurrencyData> Plunder { get; } = [];
    }

    /// <summary>What the attackers carry out of a city together.</summary>
    public IEnumerable<TroopCurrencyData> Plunder =>
        Attacker
            .Troops.SelectMany(static troop => troop.Plunder)
            .GroupBy(static one => one.currencyType)
            .Select(static same => new TroopCurrencyData { currencyType = same.Key, amount = same.Sum(static one => one.amount) });

    /// <summary>The attacker has beaten a city and can carry nothing out of it.</summary>
    public bool IsCargoFull { get; set; }
}
