/*
 * Fills the body of a scouting mail from one ReconSuccessDetailSchema. SetupProperties hides
 * Details and binds SetReport to the mail's detail data. SetReport then reveals Details, lets
 * SetTarget fill the picture and name of the target, and hands three groups of soldiers to
 * UIMailScoutReportTroopBase, each with the level that decides how much it reveals. The binding
 * can call SetReport again after a change, so it sets both the shown and the hidden state of each
 * section.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The body of a scout's report. The report's `trackingLevel` and `camouflageLevel` decide how much is shown.</summary>
public sealed class UIMailScoutReportBodyBase : UIMailBodyBase
{
    /// <summary>
    /// Compared with trackingLevel: a city's guard post is hidden at 3 and shown from 4.
    /// </summary>
    private const int GuardPostTrackingLevel = 4;
    private const int RallyCamouflageLevel = 3;

    [Required]
    private UIMailScoutReportTroopBase TroopsInfo,
        RallyTroopsInfo,
        ReinforcementsInfo;

    [Required]
    private UIBaseItemList LootableResourceList;

    [Required]
    private UIORVEKButton LootableResourceHelpButton;
    private UIFieldObjectThumbnail? FieldObjectThumbnail;
    private UIUserThumbnailWidget? Portrait;
    private SceneObject? Details,
        AllianceImageRoot,
        LootableResourceRoot,
        LootableResourceEmptyText,
        GuardPostRoot;
    private Label? TargetName,
        WallHp,
        GuardPostNameWithLevel,
        GuardPostHp;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        // Must come before Bind, which calls SetReport at once when the mail has the detail data.
        // Without that data the section stays hidden.
        Details.SetActiveSafe(false);
        Bind<ReconSuccessDetailSchema>(EMailCommonPropertyID.DetailData, SetReport);
        LootableResourceHelpButton.OnClick.Listen(
            Bindings,
            () =>
                UITooltip.ShowTooltip<UITooltipTextOnly>(
                    "ToolTip_ScoutPlunder",
                    LootableResourceHelpButton.Owner,
                    static tooltip => tooltip.SetText(StringTable.GetUIString("ScoutPlunderTooltip"))
                )
        );
    }

    private void SetReport(ReconSuccessDetailSchema report)
    {
        var isCity = report.objectType == EFieldObjectType.City;
        var isRally = report.objectType == EFieldObjectType.RallyTroop;
        Details.SetActiveSafe(true);
        SetTarget(report);
        // The empty text clears a wall value left by an earlier report.
        WallHp.SetTextSafe(isCity ? StringUtil.FormatUI("WallMaxHP", report.wallHp, report.wallMaxHp) : "");
        LootableResourceRoot.SetActiveSafe(isCity && report.trackingLevel > 0);
        LootableResourceList.ShowCurrencies(report.lootableCurrency);
        // Read after the list is filled. Amounts of 0 are left out there, so a city with only such
        // amounts gets the empty text.
        LootableResourceEmptyText.SetActiveSafe(LootableResourceList.Count == 0);
        TroopsInfo.SetActiveSafe(!isRally);
        // Here trackingLevel governs the soldiers, while camouflageLevel only decides whether the
        // commanders' skills are shown.
        TroopsInfo.SetData(report.commanders, report.soldiers, report.trackingLevel, report.camouflageLevel);
        RallyTroopsInfo.SetActiveSafe((isCity || isRally) && report.camouflageLevel >= RallyCamouflageLevel);
        // camouflageLevel is passed twice because for this group it also takes the place of the
        // tracking level that governs the soldiers.
        RallyTroopsInfo.SetData(report.rallyCommanders, report.rallySoldiers, report.camouflageLevel, report.camouflageLevel);
        ReinforcementsInfo.SetActiveSafe(isCity);
        ReinforcementsInfo.SetData([], report.supportSoldiers, report.camouflageLevel, report.camouflageLevel);
        GuardPostRoot.SetActiveSafe(isCity && report.trackingLevel >= GuardPostTrackingLevel);
        GuardPostNameWithLevel.SetTextSafe(
            $"{StringTable.GetUIString("Level")} {report.guardPostLevel} {StringTable.GetBuildingNameString("GuardPost")}"
        );
        GuardPostHp.SetTextSafe($"{report.guardPostHp.ToThousandSeperated()}/{report.guardPostMaxHp.ToThousandSeperated()}");
    }

    private void SetTarget(ReconSuccessDetailSchema report)
    {
        var type = report.objectType;
        var isPlayer =
            type is EFieldObjectType.City or EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop or EFieldObjectType.GatherObject;
        // A raid boss counts as unowned whatever its alliance. An occupied building does so only
        // while its alliance initial is empty; with an initial such as "ABC" it gets the alliance
        // image instead.
        var isUnowned =
            type == EFieldObjectType.RaidBoss
            || OccupiedBuildingExtentions.IsOccupiedBuildingType(type) && report.targetAllianceInitial.Length == 0;
        Portrait.SetActiveSafe(isPlayer);
        Portrait?.UpdateProfileImage(report.targetCharacterImage);
        FieldObjectThumbnail.SetActiveSafe(isUnowned);
        if (isUnowned)
            FieldObjectThumbnail?.SetData(type, report.templateId);
        AllianceImageRoot.SetActiveSafe(!isPlayer && !isUnowned);
        TargetName.SetTextSafe(
            ScoutMailNames.GetScoutMailTargetName(type, report.targetName, report.templateId, report.targetAllianceInitial)
        );
    }
}
