using OBase.Type;

namespace NetworkMessage;

/// <summary>One troop's losses, experience and rewards in a battle.</summary>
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
    /// <summary>The number of soldiers in each state, indexed by `ESoldierState`.</summary>
    public long[] troopAmountByState = new long[6];
    public long beforeSoldierPower;
    public long afterSoldierPower;
    public long commanderAddExp;
    public long subCommanderAddExp;
    public SharedList<StuffData> rewards;
    public SharedList<CurrencyData> lootCurrency;
}

/// <summary>The log of a whole battle.</summary>
[Record]
public partial class BattleLogSchema
{
    public DateTime startTime;
    public DateTime endTime;
    public OBaseVector2 position;
    public List<TroopBattleLog> troopLogs;
}

/// <summary>The log of a battle, with one entry for each turn.</summary>
[Record]
public partial class TurnLogSchema { public List<TurnLogTurnSchema> turnLogs; }

/// <summary>One turn of a battle. Its lists are properties, which are not sent in messages.</summary>
[Record]
public partial class TurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
}

/// <summary>An event within a turn of a battle.</summary>
[Record]
public partial class TurnLogContextSchema;

/// <summary>An effect that was active in a turn of a battle.</summary>
[Record]
public partial class EffectSchema;

/// <summary>The names of those who took part in a battle. The list is a property, which is not sent in messages.</summary>
[Record]
public partial class BattleSummarySchema
{
    public List<string> Member { get; set; } = [];
}

/// <summary>The log of a battle for developers, with one entry for each turn.</summary>
[Record]
public partial class DebugTurnLogSchema { public List<DebugTurnLogTurnSchema> turnLogs; }

/// <summary>One turn of a battle in the log for developers. Its lists are properties, which are not sent in messages.</summary>
[Record]
public partial class DebugTurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
    public List<TurnTroopSchema> TroopDataInTurn { get; set; } = [];
}

/// <summary>One troop in a turn of a battle, in the log for developers.</summary>
public class TurnTroopSchema;

/// <summary>The soldiers of a troop in a battle log.</summary>
[Record]
public partial class SoldierSchema;
