using OBase.Type;

namespace NetworkMessage;

/// One troop's share in a battle.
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
    /// By ESoldierState.
    public long[] troopAmountByState = new long[6];
    public long beforeSoldierPower;
    public long afterSoldierPower;
    public long commanderAddExp;
    public long subCommanderAddExp;
    public SharedList<StuffData> rewards;
    public SharedList<CurrencyData> lootCurrency;
}

/// A battle from its beginning to its end.
[Record]
public partial class BattleLogSchema
{
    public DateTime startTime;
    public DateTime endTime;
    public OBaseVector2 position;
    public List<TroopBattleLog> troopLogs;
}

/// A battle turn by turn.
[Record]
public partial class TurnLogSchema { public List<TurnLogTurnSchema> turnLogs; }

/// One turn. Its lists are not written.
[Record]
public partial class TurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
}

/// What happened in a turn.
[Record]
public partial class TurnLogContextSchema;

/// An effect that was at work.
[Record]
public partial class EffectSchema;

/// Who took part. The list is not written.
[Record]
public partial class BattleSummarySchema
{
    public List<string> Member { get; set; } = [];
}

/// A battle turn by turn, for those who balance the game.
[Record]
public partial class DebugTurnLogSchema { public List<DebugTurnLogTurnSchema> turnLogs; }

/// One turn. Its lists are not written.
[Record]
public partial class DebugTurnLogTurnSchema
{
    public List<EffectSchema> RunningEffectInturn { get; set; } = [];
    public List<TurnLogContextSchema> ContextInTurn { get; set; } = [];
    public List<TurnTroopSchema> TroopDataInTurn { get; set; } = [];
}

/// One troop in a turn of the debug log.
public class TurnTroopSchema;

/// Soldiers in a battle log.
[Record]
public partial class SoldierSchema;
