using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>The report of a troop's whole battle, in which it may have fought several enemies.</summary>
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
    /// <summary>
    /// The start of the name of the folder with the details of each fight; `battleId` is its end. The folder is at `baseUrl` in the mail's
    /// summary.
    /// </summary>
    public string contentsUrl;
    public long battleId;
    public List<LocalSummaryLogSchema> localSummaryLogs;
}

/// <summary>The summary of a fight against one enemy.</summary>
[Record]
public partial class LocalSummaryLogSchema
{
    public OBaseVector2 position;
    public DateTime startTime;
    public long enemyObjectId;
    /// <summary>Whether the enemy is a player.</summary>
    public bool isPC;
    public int reEntryIndex;
    public LocalSummaryMemberSchema me;
    public LocalSummaryMemberSchema opponent;
}

/// <summary>The losses and gains of one side in a fight.</summary>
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
    /// <summary>The change of the side's combat power.</summary>
    public long godPowerDelta;
    public NPCRewardSchema npcReward;
    public CityLootSchema cityLoot;
    public CityLoseSchema cityLose;
}

/// <summary>The experience and items for a defeated monster.</summary>
[Record]
public partial class NPCRewardSchema
{
    public long exp;
    public List<StuffData> stuffs;
}

/// <summary>The resources that a city lost in a fight.</summary>
[Record]
public partial class CityLoseSchema { public List<CurrencyData> loseCurrencies; }

/// <summary>The resources that each troop took from a city.</summary>
[Record]
public partial class CityLootSchema
{
    public ECityLootResult lootResult;
    public List<CityLootTroopData> lootData;
}

/// <summary>The resources that one troop took from a city.</summary>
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

/// <summary>The details of a fight against one enemy: all troops of both sides.</summary>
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

/// <summary>The details of a fight against one enemy, with one entry for each turn.</summary>
[Record]
public partial class LocalTurnLogSchema { public List<NewTurnLogSchema> turnLogs; }

/// <summary>One troop in a fight.</summary>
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

/// <summary>The losses among one kind of a troop's soldiers.</summary>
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

/// <summary>One turn of a fight.</summary>
[Record]
public partial class NewTurnLogSchema
{
    public long turnIndex;
    public long mySoldierAmount;
    public long opponentSoldierAmount;
    public List<AttackContextSchema> attackContexts;
    public List<SkillContextSchema> skillContexts;
}

/// <summary>An attack, and the counterattack that follows.</summary>
[Record]
public partial class AttackContextSchema
{
    public EAttackDirection direction;
    public long normalInjurAmount;
    public List<InjuryDetailSchema> normalInjurDetail;
    public long counterInjurAmount;
    public List<InjuryDetailSchema> counterInjurDetail;
}

/// <summary>How many soldiers of one troop an attack has wounded.</summary>
[Record]
public partial class InjuryDetailSchema
{
    public long objectId;
    public long injurAmount;
}

/// <summary>A skill that was used in a turn.</summary>
[Record]
public partial class SkillContextSchema;

/// <summary>A troop's strength in battle, and its speed.</summary>
[Record]
public partial class TroopStat
{
    public long attackPower;
    public long defensePower;
    public long healthPower;
    public double moveSpeed;
}

/// <summary>What a scout has found out about its target, in the form that servers store.</summary>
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
