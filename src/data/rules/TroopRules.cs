namespace DataCenter;

/// <summary>
/// How large and how fast a troop is, what it can carry and what its attacks cost. Client and servers both use these rules.
/// </summary>
public static class TroopRules
{
    /// <summary>How many troops a player can save for later.</summary>
    public const int MostPresets = 18;

    /// <summary>Returns how many troops and carriages a player can have outside at once. Scouts don't count.</summary>
    public static int GetMarchLimit(IPlayerStats player, long templeLines) =>
        (int)(templeLines + (long)player.GetTotal(EStatType.CommanderLine));

    /// <summary>Returns `percent` per cent of a number of soldiers, without the fraction.</summary>
    public static long Bonus(long troops, float percent) => (long)((decimal)percent * 0.01m * troops);

    /// <summary>Returns how many soldiers two commanders lead before bonuses in per cent are added.</summary>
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

    /// <summary>Returns by how many per cent the skills of both commanders raise the number of soldiers.</summary>
    public static float GetSkillRate(CommanderStats main, CommanderStats? sub) =>
        main.GetSkillValue(EStatType.TroopsUp) + (sub?.GetSkillValue(EStatType.TroopsUp) ?? 0);

    /// <summary>Returns how many soldiers the VIP level, items and a title add to a troop of `troops` soldiers.</summary>
    public static long GetPlayerBonus(IPlayerStats player, long troops) =>
        Bonus(troops, player.GetPart(EStatType.TroopsUp, EStatReason.Vip))
        + Bonus(troops, player.GetPart(EStatType.TroopsUp, EStatReason.Item))
        + Bonus(troops, player.GetPart(EStatType.TroopsUp, EStatReason.KingdomTitle));

    /// <summary>Returns by how many per cent soldiers of this kind are faster. Without a player, only the commanders count.</summary>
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

    /// <summary>Returns the value, raised by a bonus in per cent.</summary>
    public static float Increase(IPlayerStats player, float value, float percent) =>
        player.GetStatFormula("IncreaseByPercentage")?.GetResult((EStatCalcArg.Arg0, value), (EStatCalcArg.Arg1, percent)) ?? value;

    /// <summary>
    /// Returns how much a troop can carry. `load` is what its soldiers carry without any bonus. Of the second commander (`sub`), only the
    /// skills count.
    /// </summary>
    public static float GetLoad(IPlayerStats player, long load, CommanderStats? main, CommanderStats? sub)
    {
        var bonus = (main?.GetAbilityAndSkillValue(EStatType.TroopsLoadage) ?? 0) + (sub?.GetSkillValue(EStatType.TroopsLoadage) ?? 0);
        return player.GetStatFormula("SoliderLoadageFormula")?.GetResult((EStatCalcArg.Arg0, load), (EStatCalcArg.Arg2, bonus)) ?? load;
    }

    /// <summary>
    /// Returns how many action points an attack costs. The commanders save some, and so does each monster that the troop has already beaten
    /// on this march. An attack that is not free costs at least 1.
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
