using DataCenter;

namespace Verdanth;

/// <summary>Checks whether troops may march to a city.</summary>
public static class FieldObjectCityExtensions
{
    public static Refusal? GetMoveRefusal(this FieldObjectCity city, ETargetType type)
    {
        if (type != ETargetType.Stay)
            return city.IsMyCity ? null : city.GetLevelRefusal(isRally: type == ETargetType.Rally);
        if (city.GetSupportRefusal() is { } refusal)
            return refusal;
        return city.IsStayableStateOneTroopPerUser() ? null : new Refusal("OneTroopPerOneUser");
    }

    /// <summary>
    /// Returns a refusal for the player's own city, for cities outside the battlefield in the war of the kingdoms, and when the player's
    /// temple is too low for attacks and rallies. A rally also needs a target that has a certain level or belongs to an alliance, and that
    /// no other rally has chosen.
    /// </summary>
    public static Refusal? GetLevelRefusal(this FieldObjectCity city, bool isRally)
    {
        if (city.IsMyCity)
            return Refusal.Silent;
        var me = MyCharacterContextManager.Instance;
        if (me.InSvSServer() && TerrainManager.Instance.GetAreaId(city.Position) != TerrainManager.Instance.GetAreaId(me.CityPosition))
            return new Refusal("ServerError_FailedPassNotAttackAndRallyArea");
        var own = EGeneralSetting.AttackRallyStartJoinPossibleCityLevel.GetNodeValue();
        var target = EGeneralSetting.RallyStartNotAllianceTargetCityLevel.GetNodeValue();
        if (!(me.MyCityData?.TempleLevel >= own))
            return isRally ? new Refusal("FailedRallyStartNotCityLevel", own) : new Refusal("FailedAttackNotCityLevel", own);
        if (isRally && city.AllianceInitial.Length == 0 && city.TempleLevel < target)
            return new Refusal("FailedRallyStartNotAllianceTargetCityLevel", target);
        return city.GetRallyRefusal(isRally);
    }

    /// <summary>Whether the city stands on active territory of its own alliance, which protects it in the war of the kingdoms.</summary>
    public static bool StandsOnAllianceLand(this FieldObjectCity city) =>
        TerrainManager.Instance.GetOriginTerritory(city.Position) is { State: ETerritoryState.Activate, IsAllianced: true } land
        && land.OwnAllianceId == city.AllianceId;

    /// <summary>Returns a refusal when the city's owner has no building that takes in allies' troops.</summary>
    public static Refusal? GetSupportRefusal(this FieldObjectCity city) =>
        AllianceManager.SupportTroopsOf(city.CharacterId) > 0 ? null : new Refusal("FailedCityStationNotTargetBuildingSupportcenter");
}
