namespace Verdanth;

/// <summary>What can be done about the wall at the moment.</summary>
public enum EWallStatus
{
    Normal,
    Repair,
    WaitRepair,
    Fire,
    FireWaitRepair,
}

/// <summary>Reads the wall's status from what the server has told.</summary>
public static class WallStatus
{
    /// <summary>
    /// Returns the wall's durability when it is whole, with the player's bonus; 1 in a city without a wall. `WallFeature.MaxHp` in the realm
    /// adds up the same.
    /// </summary>
    public static long GetMaxHp() =>
        float.TryParse(
            VillageManager.Instance.Tiler?.Wall?.LatestData.GetStatValue("Wall_MaxHp"),
            System.Globalization.CultureInfo.InvariantCulture,
            out var own
        )
            ? (long)(own + StatManager.Instance.GetStatFloatValue("Wall_MaxHp_Up"))
            : 1;

    public static EWallStatus Of(long hp, long maxHp, ESocialBuildingState state, TimeSpan untilRepair)
    {
        var waits = hp < maxHp && untilRepair > TimeSpan.Zero;
        if (state == ESocialBuildingState.Burning)
            return waits ? EWallStatus.FireWaitRepair : EWallStatus.Fire;
        if (hp >= maxHp)
            return EWallStatus.Normal;
        return waits ? EWallStatus.WaitRepair : EWallStatus.Repair;
    }
}
