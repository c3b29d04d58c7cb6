using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// A troop's whole fight, from the first enemy to the last.
[Record]
public partial class GlobalLogSchema
{
    public string name;
    public int mainCommanderTID;
    public int mainCommanderLevel;
    public int subCommanderTID;
    public int subCommanderLevel;
    public DateTime startTime;
    public DateTime endTime;
    public long startSoldierAmount;
    public long endSoldierAmount;
    public EBattleResult result;
    /// Where the logs of the single encounters lie.
    public string contentsUrl;
    public long battleId;
    public List<LocalSummaryLogSchema> localSummaryLogs;
}

/// One encounter.
[Record]
public partial class LocalSummaryLogSchema
{
    public OBaseVector2 position;
    public DateTime startTime;
    public long enemyObjectId;
    /// The enemy is a player.
    public bool isPC;
    public int reEntryIndex;
    public LocalSummaryMemberSchema me;
    public LocalSummaryMemberSchema opponent;
}

/// One side of it.
[Record]
public partial class LocalSummaryMemberSchema
{
    public EBattleResult result;
    public EFieldObjectType objectType;
    public string name;
    public byte characterImage;
    public int level;
    public string allianceInitial;
    public OBaseVector2 position;
    public int mainCommanderTID;
    public int mainCommanderLevel;
    public int subCommanderTID;
    public int subCommanderLevel;
    public int templateId;
    public long start;
    public long heal;
    public long dead;
    public long heavyDamaged;
    public long slightDamaged;
    public long end;
    /// How the combat power changed.
    public long godPowerDelta;
    public NPCRewardSchema npcReward;
    public CityLootSchema cityLoot;
    public CityLoseSchema cityLose;
}

/// What a beaten enemy gave.
[Record]
public partial class NPCRewardSchema
{
    public long exp;
    public List<StuffData> stuffs;
}

/// What a city lost.
[Record]
public partial class CityLoseSchema { public List<CurrencyData> loseCurrencies; }

/// What was taken from a city.
[Record]
public partial class CityLootSchema
{
    public ECityLootResult lootResult;
    public List<CityLootTroopData> lootData;
}

/// By one troop.
[Record]
public partial class CityLootTroopData
{
    public string name;
    public int mainCommanderTID;
    public int mainCommanderLevel;
    public int subCommanderTID;
    public int subCommanderLevel;
    public List<CurrencyData> currencies;
}

/// One encounter, troop by troop.
[Record]
public partial class LocalFullLogSchema
{
    public EBattleResult result;
    public OBaseVector2 position;
    public DateTime startTime;
    public int lastTurnLogPage;
    public List<LocalFullMemberSchema> myMembers;
    public List<LocalFullMemberSchema> opponentMembers;
}

/// One encounter, turn by turn.
[Record]
public partial class LocalTurnLogSchema { public List<NewTurnLogSchema> turnLogs; }

/// One troop in it.
[Record]
public partial class LocalFullMemberSchema
{
    public long objectId;
    public EFieldObjectType objectType;
    public string name;
    public int templateId;
    public OBaseVector2 position;
    public bool isLeader;
    public int mainCommanderTID;
    public int mainCommanderLevel;
    public int subCommanderTID;
    public int subCommanderLevel;
    public List<SoldierDetailSchema> soldierDetails;
}

/// One kind of soldier in it.
[Record]
public partial class SoldierDetailSchema
{
    public int soldierTID;
    public long start;
    public long heal;
    public long dead;
    public long heavyDamaged;
    public long slightDamaged;
    public long end;
}

/// One turn.
[Record]
public partial class NewTurnLogSchema
{
    public long turnIndex;
    public long mySoldierAmount;
    public long opponentSoldierAmount;
    public List<AttackContextSchema> attackContexts;
    public List<SkillContextSchema> skillContexts;
}

/// One attack and the answer to it.
[Record]
public partial class AttackContextSchema
{
    public EAttackDirection direction;
    public long normalInjurAmount;
    public List<InjuryDetailSchema> normalInjurDetail;
    public long counterInjurAmount;
    public List<InjuryDetailSchema> counterInjurDetail;
}

/// Whom it hurt.
[Record]
public partial class InjuryDetailSchema
{
    public long objectId;
    public long injurAmount;
}

/// A skill that was used.
[Record]
public partial class SkillContextSchema;

/// What a troop is worth in battle.
[Record]
public partial class TroopStat
{
    public long attackPower;
    public long defensePower;
    public long healthPower;
    public double moveSpeed;
}

/// What a scout saw, as the servers keep it.
[Record]
public partial class ScoutSchema
{
    public EFieldObjectType objectType;
    public Vector2 position;
    public string characterName;
    public SharedList<CommanderData> commanders;
    public SharedList<SoldierData> soldiers;
    public SharedList<CurrencyData> lootableCurrency;
    public long WallMaxHp;
    public long WallHp;
    public long GuardPostLevel;
    public long GuardPostMaxHp;
    public long GuardPostHp;
}
