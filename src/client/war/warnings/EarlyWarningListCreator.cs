using static Verdanth.EEarlyWarningCategory;

namespace Verdanth;

/// <summary>
/// Finds the warnings in the game server's summaries of map objects: which of the objects concern the player, and which of the troops on
/// their way there deserve a warning.
/// </summary>
public static class EarlyWarningListCreator
{
    private static string? MyName => MyCharacterContextManager.Instance.MyCharacterContextData?.Name;

    public static List<EarlyWarningReport> GetEarlyWarningList(IEnumerable<FieldObjectSummaryData> summaryList)
    {
        List<EarlyWarningReport> reports = [];
        foreach (var summary in summaryList.Where(static one => one.targetOnMeDetail is { Count: > 0 } && IsMine(one)))
        {
            var focus = FieldObjectSummaryBase.Convert(summary);
            var target = new EarlyWarningReport.TargetOwner(summary.objectId, summary.type, GetTemplateId(summary), focus);
            var toldTime = MyTroopContextMananger.Instance.GetSummaryTime(summary.objectId);
            foreach (var party in summary.targetOnMeDetail)
                if (Classify(summary, party) is { } category)
                    reports.Add(new EarlyWarningReport(category, Describe(party, toldTime), target));
        }
        return reports;
    }

    private static bool IsMine(FieldObjectSummaryData summary) =>
        summary switch
        {
            CitySummaryData => MyCharacterContextManager.Instance.IsMyCity(summary.objectId),
            UserTroopSummaryData => TroopManager.Instance.GetPlayerUserTroops().Any(troop => troop.ObjectId == summary.objectId),
            GatherObjectSummaryData => HoldsMyTroop(summary),
            RallyObjectSummaryData rally => IsAlly(rally.allianceId),
            AllianceBuildingSummaryData building => IsAlly(building.allianceId) && HoldsMyTroop(summary),
            CrackSummaryData crack => IsAlly(crack.allianceId) && HoldsMyTroop(summary),
            PassSummaryData pass => IsAlly(pass.allianceId) && HoldsMyTroop(summary),
            LokiSanctuarySummaryData sanctuary => IsAlly(sanctuary.allianceId) && HoldsMyTroop(summary),
            _ => false,
        };

    // Returns the category of the warning for a troop on its way to the object; null for no warning. Allies and rallies on their way to one
    // of the player's troops or to a gather point cause no warning.
    private static EEarlyWarningCategory? Classify(FieldObjectSummaryData summary, TargetOnMeDetailData party)
    {
        if (party.characterName == MyName && summary is not RallyObjectSummaryData)
            return null;
        var isStation = summary is not (UserTroopSummaryData or GatherObjectSummaryData);
        if (IsAlly(party.allianceId))
        {
            var isNews = summary is RallyObjectSummaryData rally ? IsSupportOfMine(rally) : isStation;
            return isNews && party.objectType == EFieldObjectType.UserTroop ? Support : null;
        }
        return party.objectType switch
        {
            EFieldObjectType.UserTroop or EFieldObjectType.NPC => Attack,
            EFieldObjectType.RallyTroop when isStation => RallyAttack,
            EFieldObjectType.Scout => Scout,
            _ => null,
        };
    }

    // Whether an ally who joins this rally is help for the player. The leader is told of everybody who joins, and a member only after the
    // rally has set out.
    private static bool IsSupportOfMine(RallyObjectSummaryData summary) =>
        summary.characterName == MyName
        || RallyManager.Instance.GetRallyInfoFromRallyObjectId(summary.objectId) is { IsGathering: false } rally
            && rally.StationData.stayTroops.Any(static member => member.characterName == MyName);

    private static bool IsAlly(long allianceId) => allianceId != 0 && AllianceManager.IsMyAlliance(allianceId);

    private static bool HoldsMyTroop(FieldObjectSummaryData place) => TroopManager.Instance.FindMyTroopStayAt(place.objectId) != 0;

    private static int GetTemplateId(FieldObjectSummaryData summary) =>
        summary switch
        {
            GatherObjectSummaryData point => point.levelTemplateId,
            AllianceBuildingSummaryData building => building.templateId,
            CrackSummaryData crack => crack.templateId,
            PassSummaryData pass => pass.templateId,
            LokiSanctuarySummaryData sanctuary => sanctuary.templateId,
            _ => 0,
        };

    private static EarlyWarningReport.ActionOwner Describe(TargetOnMeDetailData party, DateTime toldTime)
    {
        var owner = new EarlyWarningReport.ActionOwner(party.objectId, party.objectType, party.allianceInitial ?? "", party.characterName);
        if (party.troopData is not { } troop)
            return owner;
        return owner with
        {
            DetailData = new(
                [(troop.commanderId, party.commanderLevel), (troop.subCommanderId, party.subCommanderLevel)],
                troop.soldierData ?? [],
                troop.moveData?.speed ?? 0,
                party.path ?? [],
                toldTime,
                troop.moveData?.path is [var first, ..] ? first : null
            ),
        };
    }
}
