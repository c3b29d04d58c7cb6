using NetworkMessage;

namespace Verdanth;

// What a loaded object of a kind and its summary both answer. `KindExtensions` has the questions that follow from it.

public interface IFieldObjectNPC
{
    /// <summary>The row of its level in `NpcLevel`.</summary>
    int NpcTemplateId { get; }
    int NpcLevel { get; }
    NpcNodes? NpcNodes { get; }
}

public interface IFieldObjectRallyNpc
{
    int RallyNpcTemplateId { get; }
}

public interface IFieldObjectRaidBoss
{
    int RaidBossTemplateId { get; }
}

public interface IFieldObjectRally
{
    string CharacterName { get; }
    int PrimaryCommanderId { get; }
    int PrimaryCommanderLevel { get; }
    ERallyStateType State { get; }
}

public interface IFieldObjectScout
{
    /// <summary>Which of its owner's scouts it is.</summary>
    int Index { get; }
}

public interface IFieldObjectUserTroop
{
    int PrimaryCommanderId { get; }
    int SecondaryCommanderId { get; }
}

public interface IFieldObjectGather
{
    /// <summary>What is gathered there, and how; null when the tables do not know it.</summary>
    DataCenter.FieldObjectGather.DataNode? DataNode { get; }
    DataCenter.FieldObjectGatherLevel.DataNode? LevelDataNode { get; }
    long TotalAmount { get; }
    long GatheringTroopObjectId { get; }
}

public interface IFieldObjectMonsterNest
{
    int TemplateId { get; }
    int LevelTemplateId { get; }
}
