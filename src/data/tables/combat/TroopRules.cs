namespace DataCenter;

/// <summary>How large and how fast a troop is, what it carries and what its attacks cost. Client and servers reckon by it alike.</summary>
public static class TroopRules
{
    /// <summary>How many may be out at once: troops and carriages take a place each, scouts none.</summary>
    public static int GetMarchLimit(IPlayerStats player, long templeLines) =>
        (int)(templeLines + (long)player.GetTotal(EStatType.CommanderLine));

    /// <summary>Per cent of a number of soldiers, exactly, without the fraction.</summary>
    public static long Bonus(long troops, float percent) => (long)((decimal)percent * 0.01m * troops);

    /// <summary>The soldiers on which all bonuses in per cent are reckoned.</summary>
    public static long GetBaseCapacity(long templeTroops, CommanderStats main, CommanderStats? sub) =>
        templeTroops
        + main.LevelTroops
        + main.GetGradeTroops(isPrimaryCommander: true)
        + (sub?.GetGradeTroops(isPrimaryCommander: false) ?? 0);

    public static long GetCapacity(IPlayerStats player, long templeTroops, CommanderStats main, CommanderStats? sub)
    {
        var troops = GetBaseCapacity(templeTroops, main, sub);
        return troops
            + Bonus(troops, GetSkillRate(main, sub))
            + Bonus(troops, main.GetAbilityValue(EStatType.TroopsUp))
            + GetPlayerBonus(player, troops)
            + (long)player.GetTotal(EStatType.TroopsUp_Number);
    }

    /// <summary>Per cent more soldiers by the skills of both commanders.</summary>
    public static float GetSkillRate(CommanderStats main, CommanderStats? sub) =>
        main.GetSkillValue(EStatType.TroopsUp) + (sub?.GetSkillValue(EStatType.TroopsUp) ?? 0);

    /// <summary>What VIP level, items and a title add to so many soldiers.</summary>
    public static long GetPlayerBonus(IPlayerStats player, long troops) =>
        Bonus(troops, player.GetPart(EStatType.TroopsUp, EStatReason.Vip))
        + Bonus(troops, player.GetPart(EStatType.TroopsUp, EStatReason.Item))
        + Bonus(troops, player.GetPart(EStatType.TroopsUp, EStatReason.KingdomTitle));

    /// <summary>Per cent that soldiers of a kind are faster; without a player, by their commanders alone.</summary>
    public static float GetSpeedBonus(
        IPlayerStats? player,
        EUnitCategory category,
        CommanderStats? main,
        CommanderStats? sub,
        bool isRallyTroop
    )
    {
        var bonus = (main?.GetTotalMoveSpeedUpStatValue(category) ?? 0) + (sub?.GetTotalMoveSpeedUpStatValue(category) ?? 0);
        if (player is null)
            return bonus;
        var kind = category.ToString();
        bonus += player.GetTotal(EStatType.MoveSpeedUp) - player.GetTotal(EStatType.MoveSpeedDown);
        bonus += player.GetTotal(EStatType.MoveSpeedUp, EStatTargetType.UnitCategory, kind);
        bonus -= player.GetTotal(EStatType.MoveSpeedDown, EStatTargetType.UnitCategory, kind);
        return isRallyTroop ? bonus + player.GetTotal(EStatType.RallyMoveSpeedUp) : bonus;
    }

    /// <summary>A value raised by a bonus in per cent.</summary>
    public static float Increase(IPlayerStats player, float value, float percent) =>
        player.GetStatFormula("IncreaseByPercentage")?.GetResult((EStatCalcArg.Arg0, value), (EStatCalcArg.Arg1, percent)) ?? value;

    /// <summary>What soldiers carry who could carry `load` by themselves. Of the sub commander only the skills count.</summary>
    public static float GetLoad(IPlayerStats player, long load, CommanderStats? main, CommanderStats? sub)
    {
        var bonus = (main?.GetAbilityAndSkillValue(EStatType.TroopsLoadage) ?? 0) + (sub?.GetSkillValue(EStatType.TroopsLoadage) ?? 0);
        return player.GetStatFormula("SoliderLoadageFormula")?.GetResult((EStatCalcArg.Arg0, load), (EStatCalcArg.Arg2, bonus)) ?? load;
    }

    /// <summary>
    /// What an attack costs after the commanders' saving and that of the monsters which the troop has beaten on this march. One that costs
    /// anything costs at least 1.
    /// </summary>
    public static int GetActionPoints(DataTables tables, int need, int npcKillCount, int commandersSaving)
    {
        if (need <= 0)
            return 0;
        var settings = tables.GeneralSettingCustomLoader;
        var streak = Math.Min(
            settings.GetValue(EGeneralSetting.NpcBattleCorrectAmount) * npcKillCount,
            settings.GetValue(EGeneralSetting.NpcBattleCorrectMaxAmount)
        );
        return Math.Max(1, need - streak - commandersSaving);
    }
}
