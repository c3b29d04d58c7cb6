using System.Numerics;

namespace Realm;

/// <summary>All that a report tells of one fight. When neither side has won, one of them withdrew or was beaten in another fight.</summary>
internal sealed record BattleRecord(
    DateTimeOffset Ended,
    Vector2 Position,
    int Rounds,
    BattleRecord.Side Attacker,
    BattleRecord.Side Defender
)
{
    /// <summary>
    /// One side of a fight. `Shown` is the object that was seen fighting: a troop, monster, gather point or city. `Felled` counts the
    /// enemies that it felled.
    /// </summary>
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
        /// <summary>See `Fighter.HasOnlyWatchmen`.</summary>
        public bool HasOnlyWatchmen { get; init; }

        /// <summary>The troops that fought to the end. Those that left a rally during the fight only get a report.</summary>
        public List<Troop> Staying => Troops.FindAll(static troop => !troop.HasLeft);

        /// <summary>How many soldiers can still fight.</summary>
        public long Standing => Staying.Sum(static troop => troop.Soldiers.Sum(static kind => kind.end));

        /// <summary>The players whose soldiers fought.</summary>
        public IEnumerable<Player> Players => Troops.Select(static troop => troop.March?.Owner).Append(Owner).OfType<Player>().Distinct();
    }

    /// <summary>
    /// One of a side's troops, with its soldiers by kind and their losses in this fight. A rally's leader comes first in `Side.Troops`.
    /// </summary>
    public sealed record Troop(March? March, List<SoldierDetailSchema> Soldiers)
    {
        public long Met => Soldiers.Sum(static kind => kind.start);

        public bool HasLeft { get; init; }

        /// <summary>Experience that each of the troop's commanders has gained.</summary>
        public long Experience { get; set; }

        /// <summary>Loot from a beaten monster.</summary>
        public List<StuffData> Loot { get; set; } = [];

        /// <summary>Resources that the troop carries out of a beaten city.</summary>
        public List<TroopCurrencyData> Plunder { get; } = [];
    }

    /// <summary>Resources that all attackers together carry out of the city, one entry for each type.</summary>
    public IEnumerable<TroopCurrencyData> Plunder =>
        Attacker
            .Troops.SelectMany(static troop => troop.Plunder)
            .GroupBy(static one => one.currencyType)
            .Select(static same => new TroopCurrencyData { currencyType = same.Key, amount = same.Sum(static one => one.amount) });

    /// <summary>True when the attacker has beaten a city but has no room to carry anything away.</summary>
    public bool IsCargoFull { get; set; }
}
