namespace Realm;

/// <summary>A rally: troops of one alliance that gather in their leader's city, and then attack as one army.</summary>
internal sealed class Rally
{
    /// <summary>The rally's record. It is put on the map when the army sets out.</summary>
    public required RallyObjectData Record;
    public required March Leader;
    public required FieldObjectData Target;
    public required Errand Errand;
    public required long Capacity;

    /// <summary>The alliance of the target, whose players are told of the rally; 0 for none.</summary>
    public required long DefenderAllianceId;

    /// <summary>The troops that have reached the rally, the leader first.</summary>
    public readonly List<March> Arrived = [];

    /// <summary>The troops that are on their way to the rally.</summary>
    public readonly List<March> Following = [];

    /// <summary>
    /// The army that marches and fights, with the soldiers of all who have arrived, hurt ones too; null while the rally gathers.
    /// </summary>
    public March? Army;

    /// <summary>The names of the target's ruler and alliance that players were last told.</summary>
    public required string TargetNames;

    /// <summary>A hash of the members that players were last told.</summary>
    public int ToldMembers;

    public long Id => Record.objectId;

    /// <summary>When the army sets out.</summary>
    public DateTime Due => Record.startTime.AddSeconds(Record.readyTime);

    public IEnumerable<March> Members => Arrived.Concat(Following);
    public long Soldiers => (Army is null ? Members : Following.Append(Army)).Sum(static one => one.Troop.battleData.curSoldierAmount);
}
