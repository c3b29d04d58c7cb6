/*
 * Tells which place was lost and to which alliance, with the place's name worked out from its
 * object type and template id.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about a crack, pass or sanctuary that the alliance has lost.</summary>
public sealed class OccupationDefendFailMailData : MailData<OccupationDefendFailSchema>
{
    protected override void OnSummary(OccupationDefendFailSchema summary)
    {
        var name = OccupiedBuildingExtentions.GetOccupiedBuildingName(summary.objectType, summary.templateId);
        BindFirstTitle("OccupationDefendFail", name);
        BindSecondTitle("OccupationDefendFail", name, summary.occupiedAllianceInitial, summary.occupiedAllianceName);
        // Argument order differs from the second title: the title gets place, initial, alliance
        // name; the body gets initial, alliance name, place.
        BindBody("OccupationDefendFail", summary.occupiedAllianceInitial, summary.occupiedAllianceName, name);
        BindPosition(summary.position);
    }
}
