using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Whether troops may march to a city.</summary>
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

    /// <summary>Attacks and rallies need a temple of some height; a rally also one that is worth it, or an alliance behind it.</summary>
    public static Refusal? GetLevelRefusal(this FieldObjectCity city, bool isRally)
    {
        if (city.IsMyCity)
            return Refusal.Silent;
        var own = EGeneralSetting.AttackRallyStartJoinPossibleCityLevel.GetNodeValue();
        var target = EGeneralSetting.RallyStartNotAllianceTargetCityLevel.GetNodeValue();
        if (!(MyCharacterContextManager.Instance.MyCityData?.TempleLevel >= own))
            return isRally ? new Refusal("FailedRallyStartNotCityLevel", own) : new Refusal("FailedAttackNotCityLevel", own);
        if (isRally && city.AllianceInitial.Length == 0 && city.TempleLevel < target)
            return new Refusal("FailedRallyStartNotAllianceTargetCityLevel", target);
        return city.GetRallyRefusal(isRally);
    }

    /// <summary>The land under it is its own alliance's and in force, which shelters it in a war of kingdoms.</summary>
    public static bool StandsOnAllianceLand(this FieldObjectCity city) =>
        TerrainManager.Instance.GetOriginTerritory(city.Position) is { State: ETerritoryState.Activate, IsAllianced: true } land
        && land.OwnAllianceId == city.AllianceId;

    /// <summary>Its owner may have no room for troops of friends.</summary>
    public static Refusal? GetSupportRefusal(this FieldObjectCity city) =>
        AllianceManager.SupportTroopsOf(city.CharacterId) > 0 ? null : new Refusal("FailedCityStationNotTargetBuildingSupportcenter");
}
