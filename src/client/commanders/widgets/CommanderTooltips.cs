/*
 * Builds the texts of three tooltips from a commander's figures. The power tooltip has one title
 * and one list, while the two troop tooltips go through `Show` with a title and a list for each of
 * the two places in a troop. `DescribeMain` and `DescribeSub` each take a base count, let
 * `DescribeBonuses` work out what the rates add to it, and put the sum in the title. Empty strings
 * stand for lines that are left out, and `Join` drops them.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Tooltips that list where a commander's combat power and troop size come from. A source that adds nothing has no line.</summary>
public static class CommanderTooltips
{
    /// <summary>
    /// The total is the commander's own figure and isn't added up from the lines, so a new source
    /// of power needs a line here too.
    /// </summary>
    public static void ShowGodPowerTooltip(SceneObject anchor, CommanderData commander) =>
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "ToolTip_CommanderInfo_GodPower",
            anchor,
            tooltip =>
                tooltip.SetTitleText(
                    GetToolTipString("GodPower_Total", commander.GetTotalGodPower()),
                    Join(
                        GetToolTipString("GodPower_Basic", commander.GodPowerBase),
                        GetToolTipString("GodPower_Level", commander.GodPowerByLevel),
                        GetToolTipString("GodPower_Ability", commander.GodPowerByAbilities),
                        GetToolTipString("GodPower_Blessing", commander.GodPowerByBlessing),
                        GetToolTipString("GodPower_Skill", commander.GodPowerBySkills)
                    )
                )
        );

    /// <summary>
    /// Explains how many soldiers the commander leads as a troop's first commander, and how many the commander adds as its second.
    /// </summary>
    public static void ShowTroopTooltip(SceneObject anchor, CommanderData commander)
    {
        var skillRate = commander.GetSkillValue(EStatType.TroopsUp);
        // The ability rate for the second place comes from the main commander, who isn't known
        // here. With 0, `GetToolTipString` returns an empty string and the ability line is left
        // out.
        Show("ToolTip_TroopsInfo_commander", anchor, DescribeMain(commander, skillRate), DescribeSub(commander, skillRate, abilityRate: 0));
    }

    /// <summary>Explains how many soldiers two commanders lead together.</summary>
    public static void ShowFormationTooltip(SceneObject anchor, CommanderData main, CommanderData? sub)
    {
        // One skill rate, taken from the stats of both commanders, serves both halves of the
        // tooltip.
        var skillRate = TroopRules.GetSkillRate(main.Stats, sub?.Stats);
        var second = sub is null ? ("", "") : DescribeSub(sub, skillRate, main.GetAbilityValue(EStatType.TroopsUp));
        Show("ToolTip_TroopsInfo_organize", anchor, DescribeMain(main, skillRate), second);
    }

    /// <summary>Returns the commander text with this id, with both values filled in; empty unless both are above 0.</summary>
    public static string GetToolTipString(string id, long value, float second = 1) =>
        value > 0 && second > 0
            ? StringUtil.SafeFormat(StringTable.GetCommanderInfoString(id), value.ToThousandSeperated(), $"{second:#,0.###}")
            : "";

    private static void Show(
        [RowOf("UIToolTip")] string id,
        SceneObject anchor,
        (string Title, string Text) main,
        (string Title, string Text) sub
    ) => UITooltip.ShowTooltip<UITooltipMultiTitle>(id, anchor, tooltip => tooltip.SetText(main.Title, main.Text, sub.Title, sub.Text));

    private static (string, string) DescribeMain(CommanderData commander, float skillRate)
    {
        var troops = CharacterHelper.GetAvailableSoldierTroopsCount(commander, null);
        var research = CharacterHelper.GetAvailableTroopCountByResearch();
        var (bonus, vipLine, bonusLines) = DescribeBonuses(troops, skillRate, commander.GetAbilityValue(EStatType.TroopsUp));
        var text = Join(
            GetToolTipString("Troops_Basic", CharacterHelper.TempleLevel, CharacterHelper.GetAvailableTroopsCountByTemple()),
            vipLine,
            GetToolTipString("Troops_Level", commander.GetAvailableTroopsCount()),
            GetToolTipString("Troops_Grade", CharacterHelper.GetAvailableTroopCountByGrade(commander, isPrimaryCommander: true)),
            bonusLines,
            GetToolTipString("Troops_Research", research)
        );
        // Research is added after the bonuses, which are worked out from `troops` alone: 1,000
        // troops, a bonus of 250 and 100 from research give a total of 1,350.
        return (GetToolTipString("Troops_MainTotal", troops + bonus + research), text);
    }

    private static (string, string) DescribeSub(CommanderData commander, float skillRate, float abilityRate)
    {
        var troops = CharacterHelper.GetAvailableTroopCountByGrade(commander, isPrimaryCommander: false);
        var (bonus, vipLine, bonusLines) = DescribeBonuses(troops, skillRate, abilityRate);
        var text = Join(GetToolTipString("Troops_SubGrade", troops), vipLine, bonusLines);
        return (GetToolTipString("Troops_SubTotal", troops + bonus), text);
    }

    private static (long Sum, string VipLine, string OtherLines) DescribeBonuses(long troops, float skillRate, float abilityRate)
    {
        // `Troops_VIP` has to stay first, because `lines[0]` is returned as the VIP line, which
        // callers place apart from the rest. A source that adds nothing still yields an empty
        // string, so the places don't shift.
        var stats = StatManager.Instance;
        (string Id, float Rate)[] bonuses =
        [
            ("Troops_VIP", stats.GetPart(EStatType.TroopsUp, EStatReason.Vip)),
            ("Troops_Skill", skillRate),
            ("Troops_Ability", abilityRate),
            ("Troops_Item", stats.GetPart(EStatType.TroopsUp, EStatReason.Item)),
            ("Troops_KingdomTitle", stats.GetPart(EStatType.TroopsUp, EStatReason.KingdomTitle)),
        ];
        var lines = bonuses.Select(one => GetToolTipString(one.Id, TroopRules.Bonus(troops, one.Rate), one.Rate)).ToList();
        // Each bonus is worked out from the same `troops`, so the sources add up and don't
        // multiply one another.
        return (bonuses.Sum(one => TroopRules.Bonus(troops, one.Rate)), lines[0], Join(lines[1..]));
    }

    /// <summary>
    /// Empty strings are dropped before joining, so "A", "" and "B" give two lines without a gap.
    /// This also covers a nested result, such as the other bonus lines when none of them applies.
    /// </summary>
    private static string Join(params IEnumerable<string> lines) => string.Join('\n', lines.Where(static line => line.Length > 0));
}
