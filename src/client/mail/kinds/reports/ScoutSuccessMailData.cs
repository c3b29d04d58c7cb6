using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What a scout has seen.</summary>
public sealed class ScoutSuccessMailData : MailData<ReconSuccessMailSchema, ReconSuccessDetailSchema>
{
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
