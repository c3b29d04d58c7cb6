/*
 * Turns a server announcement into a toast, and passes conquests on to the code that keeps track
 * of them. `Show` picks a case by the message's type and hands conquests and losses to
 * `ShowConquest` and `ShowLoss`. A first occupation and a change of owner both end in
 * `TellConquest`, which reports the new holder and refreshes an open popup. Formatted texts go
 * through `Toast`, which makes their words literal.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The toasts for what the server announces: foundings, new members, buildings, conquests and titles.</summary>
internal static class AllianceNotifications
{
    /// <summary>
    /// Null, an unlisted type or a failed condition matches no case, and then nothing happens.
    /// </summary>
    public static void Show(NotificationMessageData? data)
    {
        switch (data)
        {
            case NotificationAllianceCreate told:
                Toast("SuccessAllianceCreate", told.allianceInitial, told.allianceName);
                break;
            case NotificationAllianceDestroy:
                Toast("SuccessAllianceDisband");
                break;
            // Must stand before the plain join case, which matches every join and would announce
            // the player to themselves like any other member. The match is by name, so while there
            // is no character data a named member falls to the next case.
            case NotificationAllianceJoin told when told.memberName == MyCharacterContextManager.Instance.MyCharacterContextData?.Name:
                UIToastManager.Instance.ShowToast("SuccessAllianceJoin", StringTable.GetUIString("Alliance_Welcome"));
                break;
            case NotificationAllianceJoin told:
                Toast("SuccessAllianceJoin", told.memberName);
                break;
            // An id without a row in the building table fails here, which drops both the toast and
            // the currency request.
            case NotificationAllianceBuildingStart told when BuildingName(told.templateId) is { } building:
                Toast("SuccessAllianceBuildingStart", told.memberName, building);
                // The building has cost the alliance currency, so the open window must check again which prices can be paid.
                if (UIManager.Instance.HasOpened<UIAllianceBuildingConstructionPopup>())
                    AllianceManager.Instance.RequestSyncAllianceCurrency().Forget();
                break;
            case NotificationOccupiedBuildingFirstOccupied told:
                var name = OccupiedBuildingExtentions.GetOccupiedBuildingName(told.objectType, told.templateId);
                Toast("SuccessFirstOccupation", told.allianceInitial, told.allianceName, name, told.position.ToCoordinateString());
                TellConquest(told.objectType, told.templateId, told.allianceName);
                break;
            case NotificationOccupiedBuildingChangeOwnership told:
                ShowConquest(told);
                break;
            // The length patterns fail on null as well as on empty text, so a loss is told only
            // when the losing alliance has both a tag and a name.
            case NotificationAllianceBuildingBreak { breakAllianceInitial.Length: > 0, breakAllianceName.Length: > 0 } told:
                ShowLoss(told);
                break;
            case NotificationKingdomTitleSuccess { characterName.Length: > 0 } told:
                // A title without a row still gets its toast, with an empty word in the title's
                // place.
                var title = DataContext.Tables.KingdomTitle.GetDataNodeByIndex(told.templateId);
                Toast(
                    "KingdomTitleSuccess",
                    AllianceUtil.GetFullName(told.allianceInitial, told.characterName),
                    title is null ? "" : StringTable.GetKingdomTitleNameString(title.Id)
                );
                break;
        }
    }

    private static void ShowConquest(NotificationOccupiedBuildingChangeOwnership told)
    {
        var name = OccupiedBuildingExtentions.GetOccupiedBuildingName(told.objectType, told.templateId);
        var place = told.position.ToCoordinateString();
        // Joining the two treats null as empty, so the neutral text needs both to be missing: tag
        // "AB" with a null name gives "AB", and the former owner is named.
        if (string.IsNullOrEmpty(told.beforeAllianceInitial + told.beforeAllianceName))
            Toast("SuccessOccupation_Neutral", told.afterAllianceInitial, told.afterAllianceName, name, place);
        else
            Toast(
                "SuccessOccupation",
                told.afterAllianceInitial,
                told.afterAllianceName,
                told.beforeAllianceInitial,
                told.beforeAllianceName,
                name,
                place
            );
        TellConquest(told.objectType, told.templateId, told.afterAllianceName);
    }

    /// <summary>
    /// The popup is refreshed last, after both calls that report the new holder. The refresh is not
    /// awaited, and is skipped when the popup is closed.
    /// </summary>
    private static void TellConquest(EFieldObjectType type, int templateId, string allianceName)
    {
        OccupiedBuilding.OccupationAllianceChange(type, templateId, allianceName);
        CitadelManager.Instance.TakeConquest(type, allianceName);
        UIManager.Instance.GetOpenedUI<UIAllianceOccupiedBuildingPopup>()?.Refresh().Forget();
    }

    private static void ShowLoss(NotificationAllianceBuildingBreak told)
    {
        if (BuildingName(told.templateId) is not { } building)
            return;
        var place = told.position.ToCoordinateString();
        if (string.IsNullOrEmpty(told.attackAllianceInitial + told.attackAllianceName))
            Toast("SuccessAllianceBuildingBreak_Neutral", told.breakAllianceInitial, told.breakAllianceName, place, building);
        else
            Toast(
                "SuccessAllianceBuildingBreak",
                told.attackAllianceInitial,
                told.attackAllianceName,
                told.breakAllianceInitial,
                told.breakAllianceName,
                place,
                building
            );
    }

    private static string? BuildingName(int templateId) =>
        DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(templateId) is { } row
            ? StringTable.GetAllianceBuildingNameString(row.Id)
            : null;

    /// <summary>
    /// Literal words keep markup in a player's or alliance's name from taking effect. A null word
    /// becomes empty instead of being dropped, so the later words keep their places in the format.
    /// </summary>
    private static void Toast([RowOf("UIToast")] string id, params string?[] words) =>
        UIToastManager.Instance.ShowToastFormat(id, [.. words.Select(static word => Markup.Literal(word ?? ""))]);
}
