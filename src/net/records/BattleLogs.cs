using OBase.Type;

namespace NetworkMessage;

/// <summary>One troop's share in a battle.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class TroopBattleLog
{
    public EFieldObjectType objectType;
    public string characterName;
    public int npcTemplateId;
    public int npcLevel;
    public OBaseVector2 cityPos;
    public int commanderTemplateId;
    public int commanderLevel;
    public int subCommanderTemplateId;
    public int subCommanderLevel;
    /// <summary>By ESoldierState.</summary>
    public long[] troopAmountByState = new long[6];
    public long beforeSoldierPower;
    public long afterSoldierPower;
    public long commanderAddExp;
    public long subCommanderAddExp;
    public SharedList<StuffData> rewards;
    public SharedList<CurrencyData> lootCurrency;
}

/// <summary>A battle from its beginning to its end.</summary>
[Record]
public partial class BattleLogSchema
{
    public DateTime startTime;
    public DateTime endTime;
    public OBaseVector2 position;
    public List<TroopBattleLog> troopLogs;
}

/// <summary>A battle turn by turn.</summary>
[Record]
public partial class TurnLogSchema { public List<TurnLogTurnSchema> turnLogs; }

/// <summary>One turn. Its lists are not written.</summary>
[Record]
public partial class TurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
}

/// <summary>What happened in a turn.</summary>
[Record]
public partial class TurnLogContextSchema;

/// <summary>An effect that was at work.</summary>
[Record]
public partial class EffectSchema;

/// <summary>Who took part. The list is not written.</summary>
[Record]
public partial class BattleSummarySchema
{
    public List<string> Member { get; set; } = [];
}

/// <summary>A battle turn by turn, for those who balance the game.</summary>
[Record]
public partial class DebugTurnLogSchema { public List<DebugTurnLogTurnSchema> turnLogs; }

/// <summary>One turn. Its lists are not written.</summary>
[Record]
public partial class DebugTurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
    public List<TurnTroopSchema> TroopDataInTurn { get; set; } = [];
}

/// <summary>One troop in a turn of the debug log.</summary>
public class TurnTroopSchema;

/// <summary>Soldiers in a battle log.</summary>
[Record]
public partial class SoldierSchema;
