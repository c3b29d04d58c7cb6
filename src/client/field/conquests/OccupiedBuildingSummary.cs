namespace Verdanth;

/// <summary>Summary of a crack, a pass or the sanctuary that may be too far away to be loaded.</summary>
public sealed class OccupiedBuildingSummary(
    FieldObjectSummaryData data,
    EFieldObjectType type,
    int templateId,
    long allianceId,
    string allianceInitial
) : FieldObjectSummaryBase(data, type), IOccupiedBuilding, IFieldObjectStayable
{
    public int TemplateId => templateId;
    public long AllianceId => allianceId;
    public string AllianceInitial => allianceInitial;
    public override string Name => this.GetRow()?.Name ?? "";

    public override int GetLevel() => this.GetRow()?.Level ?? 0;

    public override string? GetSubTypeString() => this.GetRow()?.SubType;
}
