namespace DataCenter;

/// <summary>What a reconnaissance costs and how fast scouts are, for client and realm alike.</summary>
public static class ScoutRules
{
    /// <summary>The stat with which scouts are paid in gold in place of food.</summary>
    public const string GoldStat = "Unlock_Gathering_Gold";

    /// <summary>How many levels the target's city may be above the player's.</summary>
    public static int GetMostLevelGap(DataTables tables) => Setting(tables, EGeneralSetting.ScoutCityLevelValue);

    /// <summary>The gap is the level of the target's city less the player's, 0 for a target without a city. Null when it is too wide.</summary>
    public static long? GetCost(DataTables tables, int levelGap)
    {
        if (levelGap > GetMostLevelGap(tables))
            return null;
        var amount =
            Setting(tables, EGeneralSetting.ScoutCurrencyValue) + Setting(tables, EGeneralSetting.ScoutCurrencyConstantValue) * levelGap;
        return Math.Max(amount, Setting(tables, EGeneralSetting.ScoutCurrencyMinValue));
    }

    /// <summary>Units a second, with the bonus of the observation post's level in per cent.</summary>
    public static float GetSpeed(DataTables tables, IPlayerStats player, long postBonus) =>
        TroopRules.Increase(
            player,
            tables.FieldObjectScout.CommonNode.MoveSpeed,
            player.GetTotal(EStatType.ScoutMoveSpeedBonus) + postBonus
        );

    private static int Setting(DataTables tables, EGeneralSetting id) => tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(id);
}
