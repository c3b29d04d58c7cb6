namespace Verdanth;

// Each interface lists what is known of a kind of object, both if the object is loaded and if there is only a summary of it.

public interface IFieldObjectNPC
{
    /// <summary>The id of the monster's row in the table `NpcLevel`.</summary>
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
    /// <summary>The number of the scout among its owner's scouts.</summary>
    int Index { get; }
}

public interface IFieldObjectUserTroop
{
    int PrimaryCommanderId { get; }
    int SecondaryCommanderId { get; }
}

public interface IFieldObjectGather
{
    /// <summary>The row of the kind of resource that is gathered at the point; null when the tables don't have it.</summary>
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
