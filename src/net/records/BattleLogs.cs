using OBase.Type;

namespace NetworkMessage;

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
    public long[] troopAmountByState = new long[6];
    public long beforeSoldierPower;
    public long afterSoldierPower;
    public long commanderAddExp;
    public long subCommanderAddExp;
    public SharedList<StuffData> rewards;
    public SharedList<CurrencyData> lootCurrency;
}

[Record]
public partial class BattleLogSchema
{
    public DateTime startTime;
    public DateTime endTime;
    public OBaseVector2 position;
    public List<TroopBattleLog> troopLogs;
}

[Record]
public partial class TurnLogSchema { public List<TurnLogTurnSchema> turnLogs; }

[Record]
public partial class TurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
}

[Record]
public partial class TurnLogContextSchema;

[Record]
public partial class EffectSchema;

[Record]
public partial class BattleSummarySchema
{
    public List<string> Member { get; set; } = [];
}

[Record]
public partial class DebugTurnLogSchema { public List<DebugTurnLogTurnSchema> turnLogs; }

[Record]
public partial class DebugTurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
    public List<TurnTroopSchema> TroopDataInTurn { get; set; } = [];
}

/// One troop in a turn of the debug log.
public class TurnTroopSchema;

[Record]
public partial class SoldierSchema;
