using DataCenter;

namespace Verdanth;

/// <summary>A fort or a flag: either the full object, or only a summary if the building is too far away to be loaded.</summary>
public interface IFieldObjectAllianceBuilding : IFieldObjectStayable, IHasAlliance
{
    int TemplateId { get; }
    EConstructState ConstructState { get; }
}

/// <summary>Summary of a fort or a flag that may be too far away to be loaded.</summary>
public sealed class AllianceBuildingSummary(AllianceBuildingSummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.AllianceBuilding),
        IFieldObjectAllianceBuilding,
        IFieldObjectStayable
{
    public int TemplateId => data.templateId;
    public EConstructState ConstructState => data.constructState;
    public long AllianceId => data.allianceId;
    public string AllianceInitial => data.allianceInitial;

    public override string Name =>
        StringTable.GetAllianceBuildingNameString(DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(TemplateId)?.Id ?? "") ?? "";

    public override string? GetSubTypeString() => FieldObjectExtensions.GetSubTypeString(EFieldObjectType.AllianceBuilding, TemplateId);
}
