using NetworkMessage;

namespace Realm;

/// <summary>Troops of one alliance that gather in their leader's city, and then attack as one army.</summary>
internal sealed class Rally
{
    /// <summary>It stands on the map only from the army's setting out.</summary>
    public required RallyObjectData Record;
    public required March Leader;
    public required FieldObjectData Target;
    public required Errand Errand;
    public required long Capacity;

    /// <summary>The alliance of the target, whose players have been told of the rally; 0 for none.</summary>
    public required long DefenderAllianceId;

    /// <summary>The members that are in it, the leader first.</summary>
    public readonly List<March> Arrived = [];

    /// <summary>The members on their way to it.</summary>
    public readonly List<March> Following = [];

    /// <summary>Null while it gathers. It holds the able soldiers of all who have arrived.</summary>
    public March? Army;

    /// <summary>The names of the target's ruler and alliance, as players last heard them.</summary>
    public required string TargetNames;

    /// <summary>What attackers and defenders last heard of its members, in short.</summary>
    public int ToldMembers;

    public long Id => Record.objectId;
    public IEnumerable<March> Members => Arrived.Concat(Following);
    public long Soldiers => (Army is null ? Members : Following.Append(Army)).Sum(static one => one.Troop.battleData.curSoldierAmount);
}
