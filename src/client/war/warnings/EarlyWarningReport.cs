using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>What a server says of one party that heads for something of the player's. Only the game server tells the details.</summary>
public sealed record EarlyWarningReport(
    EEarlyWarningCategory Category,
    EarlyWarningReport.ActionOwner ActionOwnerData,
    EarlyWarningReport.TargetOwner TargetOwnerData
)
{
    /// <summary>Who is coming: a troop, a rally or a scout.</summary>
    public sealed record ActionOwner(
        long Id,
        EFieldObjectType FieldObjectType,
        string AllianceInitial,
        string Name,
        Troop? DetailData = null
    );

    /// <summary>The main commander comes first. The path is what was left of the way when the server told of it.</summary>
    public sealed record Troop(
        IReadOnlyList<(int TemplateId, int Level)> Commanders,
        IReadOnlyList<SoldierData> SoldierDatas,
        float MoveSpeed,
        IReadOnlyList<Vector2> Path,
        DateTime ToldTime
    );

    /// <summary>What of the player's it is coming for.</summary>
    public sealed record TargetOwner(long Id, EFieldObjectType FieldObjectType, int TemplateId, ICameraFocusable? CameraFocusable = null);

    /// <summary>Reports with the same key are about the same warning.</summary>
    public string Key { get; } = $"{ActionOwnerData.Id}_{TargetOwnerData.Id}_{Category}";
}
