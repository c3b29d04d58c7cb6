using DataCenter;

namespace Verdanth;

/// <summary>
/// The name of a march's target, whose record or summary is known, and the texts made from it. Markup in names that players chose is made
/// harmless, so all texts can go into a label. `Tag` is the alliance's initial in brackets, and `Commander` the name of the leader of a
/// player's troop.
/// </summary>
public readonly record struct TargetTexts(EFieldObjectType Kind, string Tag, string Name, string Commander)
{
    public string NameWithTag => Tag.Length > 0 ? $"{Tag} {Name}" : Name;

    public string Destination => Commander.Length > 0 ? $"{NameWithTag} {Commander}" : NameWithTag;

    public static TargetTexts Describe(IFieldObject target)
    {
        var initial = (target as IHasAlliance)?.AllianceInitial ?? "";
        var tag = initial.Length > 0 ? $"[{initial}]" : "";
        var name = target switch
        {
            FieldObjectCommon loaded => loaded.GetName(),
            FieldObjectSummaryBase summary => summary.Name,
            _ => "",
        };
        // The names of loaded objects already begin with the alliance's initial.
        if (tag.Length > 0 && name.StartsWith(tag, StringComparison.Ordinal))
            name = name[tag.Length..].TrimStart();
        var commander =
            (target as IFieldObjectUserTroop)?.GetPrimaryComanderName() ?? (target as IFieldObjectRally)?.GetPrimaryComanderName();
        var isOwnBuilding = target.GetObjectType() == EFieldObjectType.AllianceBuilding && target.IsAlly();
        return new TargetTexts(target.GetObjectType(), isOwnBuilding ? "" : Markup.Literal(tag), Markup.Literal(name), commander ?? "");
    }

    /// <summary>Returns what a troop that fights the target is doing; null for kinds that cannot be fought.</summary>
    public string? GetAttackText() =>
        Kind switch
        {
            EFieldObjectType.City => Fill("TroopsPopupText_AttackCity", Tag, Name),
            EFieldObjectType.UserTroop => Fill("TroopsPopupText_AttackTroops", Tag, Name, Commander),
            EFieldObjectType.RallyTroop => Fill("TroopPopupText_AttackRallyTroop", Tag, Name, Commander),
            EFieldObjectType.AllianceBuilding => Fill("TroopsPopupText_AttackAllianceBuilding", Tag, Name),
            EFieldObjectType.Crack => Fill("TroopsPopupText_AttackCrack", Tag, Name),
            EFieldObjectType.Pass => Fill("TroopsPopupText_AttackPass", Tag, Name),
            EFieldObjectType.LokiSanctuary => Fill("TroopsPopupText_AttackLokiSanctuary", Tag, Name),
            EFieldObjectType.GatherObject => Fill("TroopsPopupText_AttackGatherObject", Name),
            EFieldObjectType.NPC or EFieldObjectType.MonsterNest or EFieldObjectType.RallyNPC or EFieldObjectType.RaidBoss => Fill(
                "TroopsPopupText_AttackNpc",
                Name
            ),
            _ => null,
        };

    /// <summary>Returns what a troop that stays in the target is doing.</summary>
    public string GetStayText() =>
        Kind switch
        {
            EFieldObjectType.City => Fill("TroopsPopupText_CityStay", Name),
            EFieldObjectType.AllianceBuilding => Fill("TroopsPopupText_AllianceBuildingStay", Name),
            EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary => Fill(
                "TroopsPopupText_OccupiedBuildingStay",
                Name
            ),
            _ => Fill("TroopsPopupText_Waiting"),
        };

    /// <summary>Returns what a troop that marches to the target is doing. A null target is open ground.</summary>
    public static string GetMoveText(IFieldObject? target) =>
        target?.GetObjectType() switch
        {
            null => Fill("TroopsPopupText_Move"),
            EFieldObjectType.City when target.IsMine() => Fill("TroopsPopupText_Retreating"),
            EFieldObjectType.GatherObject => Fill("TroopsPopupText_MoveGathering"),
            EFieldObjectType.City
            or EFieldObjectType.AllianceBuilding
            or EFieldObjectType.Crack
            or EFieldObjectType.Pass
            or EFieldObjectType.LokiSanctuary => target.IsAlly() ? Fill("TroopPopupText_MoveSupport") : Fill("TroopsPopupText_MoveBattle"),
            EFieldObjectType.UserTroop
            or EFieldObjectType.RallyTroop
            or EFieldObjectType.NPC
            or EFieldObjectType.MonsterNest
            or EFieldObjectType.RallyNPC
            or EFieldObjectType.RaidBoss => Fill("TroopsPopupText_MoveBattle"),
            _ => Fill("TroopsPopupText_Move"),
        };

    // Fills a text's placeholders. An empty tag leaves two spaces side by side, which become one.
    private static string Fill([RowOf("StringUI")] string id, params object[] values) =>
        StringUtil.FormatUI(id, values).Replace("  ", " ").Trim();
}
