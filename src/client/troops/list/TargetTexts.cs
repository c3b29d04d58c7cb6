using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What a march's target is called, loaded or known only in short; ready for a label, since names that players chose are made literal. `Tag`
/// is its alliance's initial in brackets, `Commander` the leader of a player's troop.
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
        // Loaded objects put the initial before their names themselves.
        if (tag.Length > 0 && name.StartsWith(tag, StringComparison.Ordinal))
            name = name[tag.Length..].TrimStart();
        var commander =
            (target as IFieldObjectUserTroop)?.GetPrimaryComanderName() ?? (target as IFieldObjectRally)?.GetPrimaryComanderName();
        var isOwnBuilding = target.GetObjectType() == EFieldObjectType.AllianceBuilding && target.IsAlly();
        return new TargetTexts(target.GetObjectType(), isOwnBuilding ? "" : Markup.Literal(tag), Markup.Literal(name), commander ?? "");
    }

    /// <summary>What a troop does that fights it; null for kinds that cannot be fought.</summary>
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

    /// <summary>What a troop does that stays in it.</summary>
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

    /// <summary>What a troop does that marches there; null is open ground.</summary>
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

    // Without a tag two blanks would stand together.
    private static string Fill([RowOf("StringUI")] string id, params object[] values) =>
        StringUtil.FormatUI(id, values).Replace("  ", " ").Trim();
}
