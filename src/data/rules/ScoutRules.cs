namespace DataCenter;

/// <summary>What it costs to scout a target, and how fast scouts are. Client and realm both use these rules.</summary>
public static class ScoutRules
{
    /// <summary>The id of the stat that changes the price of scouting from food to gold.</summary>
    public const string GoldStat = "Unlock_Gathering_Gold";

    /// <summary>Returns how many levels the target's city can be above the player's.</summary>
    public static int GetMostLevelGap(DataTables tables) => Setting(tables, EGeneralSetting.ScoutCityLevelValue);

    /// <summary>
    /// Returns the price of scouting a target; null when its city is too far above the player's. `levelGap` is the level of the target's
    /// city minus that of the player's, or 0 for a target without a city.
    /// </summary>
    public static long? GetCost(DataTables tables, int levelGap)
    {
        if (levelGap > GetMostLevelGap(tables))
            return null;
        var amount =
            Setting(tables, EGeneralSetting.ScoutCurrencyValue) + Setting(tables, EGeneralSetting.ScoutCurrencyConstantValue) * levelGap;
        return Math.Max(amount, Setting(tables, EGeneralSetting.ScoutCurrencyMinValue));
    }

    /// <summary>Returns the scouts' speed in map units a second. `postBonus` is that of the observation post, in per cent.</summary>
    public static float GetSpeed(DataTables tables, IPlayerStats player, long postBonus) =>
        TroopRules.Increase(
            player,
            tables.FieldObjectScout.CommonNode.MoveSpeed,
            player.GetTotal(EStatType.ScoutMoveSpeedBonus) + postBonus
        );

    private static int Setting(DataTables tables, EGeneralSetting id) => tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(id);
}
