using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The report of what the player's scout has seen.</summary>
public sealed class ScoutSuccessMailData : MailData<ReconSuccessMailSchema, ReconSuccessDetailSchema>
{
    /// <summary>A report whose `trackingLevel` is at least this tells how many soldiers there are.</summary>
    public const int EstimateLevel = 2;

    /// <summary>
    /// The soldiers who would defend the target. Those of allies in a city are left out while `camouflageLevel` is below `EstimateLevel`.
    /// Null when the report does not tell how many soldiers there are.
    /// </summary>
    public IEnumerable<SoldierData>? Defenders
    {
        get
        {
            if (DetailData is not { trackingLevel: >= EstimateLevel } report)
                return null;
            return report.camouflageLevel >= EstimateLevel ? report.soldiers.Concat(report.supportSoldiers) : report.soldiers;
        }
    }

    /// <summary>
    /// Whether the report is about this target: the same kind of object at the same position, and still held by the same player or
    /// alliance.
    /// </summary>
    public bool IsAbout(IFieldObject target) =>
        DetailData is { } report
        && report.objectType == target.GetObjectType()
        && Vector2.Distance(report.position, target.GetWorldPosition()) < 1
        && (NameHolder(target) ?? report.targetName) == report.targetName;

    // Returns the name of the player or alliance that holds the target. Null when the holder is not known, or cannot change.
    private static string? NameHolder(IFieldObject target) =>
        target switch
        {
            FieldObjectCity city => city.Nickname,
            FieldObjectGatherable point => point.GatheringTroop?.CharacterName,
            FieldObjectOccupiedBuilding place => place.AllianceName,
            _ => null,
        };

    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("ScoutReport");
    }

    protected override void OnSummary(ReconSuccessMailSchema summary)
    {
        var target = ScoutMailNames.GetScoutMailTargetName(
            summary.objectType,
            summary.targetName,
            summary.templateId,
            summary.targetAllianceInitial
        );
        BindSecondTitle("ScoutReportTitle", target);
        BindDetailAddress(summary.detailUrl);
    }

    protected override void OnDetail(ReconSuccessDetailSchema detail)
    {
        var target = ScoutMailNames.GetScoutMailTargetName(
            detail.objectType,
            detail.targetName,
            detail.templateId,
            detail.targetAllianceInitial
        );
        var kind = detail.objectType switch
        {
            EFieldObjectType.City => StringTable.GetUIString("Target_City"),
            EFieldObjectType.UserTroop or EFieldObjectType.NPC => StringTable.GetUIString("Target_Troops"),
            EFieldObjectType.RallyTroop => StringTable.GetUIString("Target_RallyTroops"),
            EFieldObjectType.GatherObject => StringTable.GetUIString("ResourcePoint"),
            _ => null,
        };
        BindBody(kind is null ? "ScoutSuccess_Place" : "ScoutSuccess_Default", target, kind);
        BindPosition(detail.position);
    }
}
