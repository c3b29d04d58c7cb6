using System.Numerics;
using DataCenter;
using Engine;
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

    /// <summary>
    /// The main commander comes first. `From` is where it set out, if the server tells that; the path is what was left of the way when it told.
    /// </summary>
    public sealed record Troop(
        IReadOnlyList<(int TemplateId, int Level)> Commanders,
        IReadOnlyList<SoldierData> SoldierDatas,
        float MoveSpeed,
        IReadOnlyList<Vector2> Path,
        DateTime ToldTime,
        Vector2? From = null
    );

    /// <summary>What of the player's it is coming for.</summary>
    public sealed record TargetOwner(long Id, EFieldObjectType FieldObjectType, int TemplateId, ICameraFocusable? CameraFocusable = null)
    {
        /// <summary>Null for what has no name, and for a rally that is over.</summary>
        public string? GetName()
        {
            var tables = DataContext.Tables;
            return FieldObjectType switch
            {
                EFieldObjectType.City => StringTable.GetUIString("MyCity"),
                EFieldObjectType.UserTroop => StringTable.GetUIString("MyTroop"),
                EFieldObjectType.RallyTroop => GetRallyName(RallyManager.Instance.GetRallyInfoFromRallyObjectId(Id)),
                EFieldObjectType.AllianceBuilding when tables.AllianceBuilding.GetDataNodeByIndex(TemplateId) is { } row =>
                    StringTable.GetAllianceBuildingNameString(row.Id),
                EFieldObjectType.GatherObject when tables.FieldObjectGatherLevel.GetDataNodeByIndex(TemplateId) is { } row =>
                    FieldObjectGatherExtensions.GetName(row.GatherObjectType, row.Level),
                EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary =>
                    OccupiedBuildingExtentions.GetOccupiedBuildingName(FieldObjectType, TemplateId),
                _ => null,
            };
        }

        private static string? GetRallyName(RallyInfoData? rally) =>
            rally switch
            {
                null => null,
                { IsLeader: true, IsGathering: true } => StringTable.GetUIString("MyCity"),
                _ => StringUtil.FormatUI("MyJoinRallyTroop", Markup.Literal(rally.AllianceInitial), Markup.Literal(rally.CharacterName)),
            };
    }

    /// <summary>Reports with the same key are about the same warning.</summary>
    public string Key { get; } = $"{ActionOwnerData.Id}_{TargetOwnerData.Id}_{Category}";
}
