using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Whether troops may march to a city. Each rule that refuses tells the player why, but nobody is told that the own city cannot be
/// attacked.
/// </summary>
public static class FieldObjectCityExtensions
{
    public static bool CanMove(this FieldObjectCity city, ETargetType type)
    {
        if (type != ETargetType.Stay)
            return city.IsMyCity || city.CanAttack(isRally: type == ETargetType.Rally);
        if (!city.CanMoveStayExistSupportTroopStat())
            return false;
        if (city.IsStayableStateOneTroopPerUser())
            return true;
        FieldGame.Current.ShowToast("OneTroopPerOneUser");
        return false;
    }

    public static bool CanAttack(this FieldObjectCity city, bool isRally) =>
        city.CanAttackWithMyCityLevel(isRally) && (!isRally || city.CanRallyAttackWithTagetCondition());

    public static bool CanAttackWithMyCityLevel(this FieldObjectCity city, bool isRally)
    {
        if (city.IsMyCity)
            return false;
        var needed = EGeneralSetting.AttackRallyStartJoinPossibleCityLevel.GetNodeValue();
        return MyCharacterContextManager.Instance.MyCityData?.TempleLevel >= needed
            || Refuse(isRally ? "FailedRallyStartNotCityLevel" : "FailedAttackNotCityLevel", needed);
    }

    public static bool CanRallyAttackWithTagetCondition(this FieldObjectCity city)
    {
        var needed = EGeneralSetting.RallyStartNotAllianceTargetCityLevel.GetNodeValue();
        if (city.AllianceInitial.Length == 0 && city.TempleLevel < needed)
            return Refuse("FailedRallyStartNotAllianceTargetCityLevel", needed);
        return !city.IsAlreadyRallyTargeted();
    }

    /// <summary>The land under it is its own alliance's and in force, which shelters it in a war of kingdoms.</summary>
    public static bool StandsOnAllianceLand(this FieldObjectCity city) =>
        TerrainManager.Instance.GetOriginTerritory(city.Position) is { State: ETerritoryState.Activate, IsAllianced: true } land
        && land.OwnAllianceId == city.AllianceId;

    /// <summary>Its owner has room for troops of friends.</summary>
    public static bool CanMoveStayExistSupportTroopStat(this FieldObjectCity city)
    {
        if (AllianceManager.SupportTroopsOf(city.CharacterId) > 0)
            return true;
        FieldGame.Current.ShowToast("FailedCityStationNotTargetBuildingSupportcenter");
        return false;
    }

    private static bool Refuse(string toast, int level)
    {
        FieldGame.Current.ShowToast(toast, StringUtil.SafeFormat(StringTable.GetUIToastTextString(toast), level));
        return false;
    }
}
