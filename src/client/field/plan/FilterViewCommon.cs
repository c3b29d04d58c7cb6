using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The kinds of buildings and camps that the map can show at the farthest zoom. `Default` is always shown, with at most one of the others.
/// </summary>
public enum EFilterViewLegend
{
    Default,
    Alliance,
    Memorial,
    AllianceResource,
}

/// <summary>A building or camp on the map at the farthest zoom, made from the server's data. Newer data makes a new object.</summary>
public sealed class FilterViewCommon(FilterViewData record) : IFieldObject, IHasAlliance
{
    public FilterViewData FilterViewData => record;

    /// <summary>Never raised, since the object never changes.</summary>
    public Signal<IFieldObject> OnRelationShipChanged { get; } = new();

    /// <summary>The kind under which the building or camp is shown; null if it is never shown at the farthest zoom.</summary>
    public EFilterViewLegend? Legend =>
        record.type switch
        {
            EFieldObjectType.City => record is AllianceCityFilterViewData ? EFilterViewLegend.Alliance : EFilterViewLegend.Default,
            EFieldObjectType.AllianceBuilding => IsShownBuilding ? EFilterViewLegend.Alliance : null,
            EFieldObjectType.Memorial => EFilterViewLegend.Memorial,
            EFieldObjectType.AllianceResourceObject => EFilterViewLegend.AllianceResource,
            EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary or EFieldObjectType.RaidBoss =>
                EFilterViewLegend.Default,
            _ => null,
        };

    /// <summary>
    /// The id of the row in the table for this kind of building or camp; 0 for cities and raid bosses, whose data has none.
    /// </summary>
    public int TemplateId =>
        record switch
        {
            AllianceBuildingFilterViewData building => building.templateId,
            CrackFilterViewData crack => crack.templateId,
            PassFilterViewData pass => pass.templateId,
            LokiSanctuaryFilterViewData sanctuary => sanctuary.templateId,
            MemorialFilterViewData memorial => memorial.templateId,
            AllianceResourceObjectFilterViewData resource => resource.templateId,
            _ => 0,
        };

    public long AllianceId =>
        record switch
        {
            AllianceBuildingFilterViewData building => building.allianceId,
            CrackFilterViewData crack => crack.allianceId,
            PassFilterViewData pass => pass.allianceId,
            LokiSanctuaryFilterViewData sanctuary => sanctuary.allianceId,
            _ => 0,
        };

    public string AllianceInitial => (record as AllianceBuildingFilterViewData)?.allianceInitial ?? "";

    public long GetObjectId() => record.objectId;

    public EFieldObjectType GetObjectType() => record.type;

    public Vector2 GetWorldPosition() => record.position;

    /// <summary>Returns the level of the building or camp; 0 for kinds without levels.</summary>
    public int GetLevel() =>
        record.type switch
        {
            EFieldObjectType.Crack => DataContext.Tables.FieldObjectCrack.GetDataNodeByIndex(TemplateId)?.Level ?? 0,
            EFieldObjectType.Pass => DataContext.Tables.FieldObjectPass.GetDataNodeByIndex(TemplateId)?.Level ?? 0,
            _ => 0,
        };

    public string? GetSubTypeString() =>
        record is AllianceResourceObjectFilterViewData resource
            ? resource.resourceObjectType.ToString()
            : FieldObjectExtensions.GetSubTypeString(record.type, TemplateId);

    public IRelationShip.ERelationshipOnwerType GetOwnerType() => IRelationShip.ERelationshipOnwerType.FilterViewCommon;

    public ERelationship GetRelationship(bool withStay = true)
    {
        if (record.type is EFieldObjectType.Memorial or EFieldObjectType.AllianceResourceObject or EFieldObjectType.RaidBoss)
            return ERelationship.None;
        if (record.type == EFieldObjectType.City && record.objectId == MyCharacterContextManager.Instance.CityObjectId)
            return ERelationship.Me;
        var isAlly = record.type == EFieldObjectType.City ? IsMemberCity : AllianceId != 0 && AllianceManager.IsMyAlliance(AllianceId);
        return isAlly ? ERelationship.Ally : ERelationship.Opponent;
    }

    // Whether a city belongs to the player's alliance. The server's data of a city does not name the owner.
    private bool IsMemberCity => record is AllianceCityFilterViewData || AllianceManager.Instance.HasVisionData(record.objectId);

    private bool IsShownBuilding =>
        DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(TemplateId)?.RefNodeBy_BuildingType()?.DisplayInFilterView ?? false;
}
