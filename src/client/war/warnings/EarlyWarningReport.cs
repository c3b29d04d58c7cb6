using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// What a server tells of a troop, rally or scout on its way to something of the player's. Only the game server tells the details.
/// </summary>
public sealed record EarlyWarningReport(
    EEarlyWarningCategory Category,
    EarlyWarningReport.ActionOwner ActionOwnerData,
    EarlyWarningReport.TargetOwner TargetOwnerData
)
{
    /// <summary>The troop, rally or scout that is coming, and its owner.</summary>
    public sealed record ActionOwner(
        long Id,
        EFieldObjectType FieldObjectType,
        string AllianceInitial,
        string Name,
        Troop? DetailData = null
    );

    /// <summary>
    /// The details of a troop that is coming. The first of `Commanders` is the main one. `Path` is the rest of its way at `ToldTime`, and
    /// `From` the position where it set out, or null when the server does not tell that.
    /// </summary>
    public sealed record Troop(
        IReadOnlyList<(int TemplateId, int Level)> Commanders,
        IReadOnlyList<SoldierData> SoldierDatas,
        float MoveSpeed,
        IReadOnlyList<Vector2> Path,
        DateTime ToldTime,
        Vector2? From = null
    );

    /// <summary>The object of the player's or of an ally's that the troop marches to.</summary>
    public sealed record TargetOwner(long Id, EFieldObjectType FieldObjectType, int TemplateId, ICameraFocusable? CameraFocusable = null)
    {
        /// <summary>Returns the object's name; null for kinds without a name, and for a rally that is over.</summary>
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

    /// <summary>Identifies the warning: later reports of the same warning have the same key.</summary>
    public string Key { get; } = $"{ActionOwnerData.Id}_{TargetOwnerData.Id}_{Category}";
}
