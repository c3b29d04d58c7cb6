using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>A troop's whole fight, from the first enemy to the last.</summary>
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
    /// <summary>Where the logs of the single encounters lie.</summary>
    public string contentsUrl;
    public long battleId;
    public List<LocalSummaryLogSchema> localSummaryLogs;
}

/// <summary>One encounter.</summary>
[Record]
public partial class LocalSummaryLogSchema
{
    public OBaseVector2 position;
    public DateTime startTime;
    public long enemyObjectId;
    /// <summary>The enemy is a player.</summary>
    public bool isPC;
    public int reEntryIndex;
    public LocalSummaryMemberSchema me;
    public LocalSummaryMemberSchema opponent;
}

/// <summary>One side of it.</summary>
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
    /// <summary>How the combat power changed.</summary>
    public long godPowerDelta;
    public NPCRewardSchema npcReward;
    public CityLootSchema cityLoot;
    public CityLoseSchema cityLose;
}

/// <summary>What a beaten enemy gave.</summary>
[Record]
public partial class NPCRewardSchema
{
    public long exp;
    public List<StuffData> stuffs;
}

/// <summary>What a city lost.</summary>
[Record]
public partial class CityLoseSchema { public List<CurrencyData> loseCurrencies; }

/// <summary>What was taken from a city.</summary>
[Record]
public partial class CityLootSchema
{
    public ECityLootResult lootResult;
    public List<CityLootTroopData> lootData;
}

/// <summary>By one troop.</summary>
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

/// <summary>One encounter, troop by troop.</summary>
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

/// <summary>One encounter, turn by turn.</summary>
[Record]
public partial class LocalTurnLogSchema { public List<NewTurnLogSchema> turnLogs; }

/// <summary>One troop in it.</summary>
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

/// <summary>One kind of soldier in it.</summary>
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

/// <summary>One turn.</summary>
[Record]
public partial class NewTurnLogSchema
{
    public long turnIndex;
    public long mySoldierAmount;
    public long opponentSoldierAmount;
    public List<AttackContextSchema> attackContexts;
    public List<SkillContextSchema> skillContexts;
}

/// <summary>One attack and the answer to it.</summary>
[Record]
public partial class AttackContextSchema
{
    public EAttackDirection direction;
    public long normalInjurAmount;
    public List<InjuryDetailSchema> normalInjurDetail;
    public long counterInjurAmount;
    public List<InjuryDetailSchema> counterInjurDetail;
}

/// <summary>Whom it hurt.</summary>
[Record]
public partial class InjuryDetailSchema
{
    public long objectId;
    public long injurAmount;
}

/// <summary>A skill that was used.</summary>
[Record]
public partial class SkillContextSchema;

/// <summary>What a troop is worth in battle.</summary>
[Record]
public partial class TroopStat
{
    public long attackPower;
    public long defensePower;
    public long healthPower;
    public double moveSpeed;
}

/// <summary>What a scout saw, as the servers keep it.</summary>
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
