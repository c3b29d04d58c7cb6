using System.Numerics;

namespace Verdanth;

/// <summary>Chooses and sorts the alliances that the list shows. The server always sends all of them.</summary>
public static class AllianceSearch
{
    // An alliance is the player's neighbour when one of its buildings is less than this many map units from the player's city.
    private const float NeighbourDistance = 250;

    /// <summary>Returns the alliances that have room for another member, the strongest first.</summary>
    public static List<AllianceListingViewData> Recommend(IEnumerable<AllianceListingViewData> all) =>
        [
            .. all.Where(static one => one.memberCount < one.maxMemberCount)
                .OrderByDescending(static one => one.godPower)
                .Take(EAllianceSetting.AllianceListMax.GetNodeValue()),
        ];

    /// <summary>
    /// Returns the alliance whose building is nearest to the player's city; 0 when none is near enough to be a neighbour. Only buildings
    /// near the camera are known, so the result is also 0 while the camera is far from the city.
    /// </summary>
    public static long FindNeighbour()
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        return FieldObjectContextManager
                .Instance.FieldObjects.Where(one =>
                    one is FieldObjectAllianceBuilding { AllianceId: not 0 } && Far(one) < NeighbourDistance
                )
                .MinBy(Far)
                ?.AllianceId
            ?? 0;

        float Far(FieldObjectCommon one) => Vector2.Distance(one.GetWorldPosition(), home);
    }

    public static bool IsLegal(string text) =>
        text.Length >= EAllianceSetting.AllianceInitialMin.GetNodeValue() && text.Length <= EAllianceSetting.AllianceNameMax.GetNodeValue();

    /// <summary>
    /// Returns the alliances with `text` in their tag or name. Matches with the same upper and lower case come first, then matches in the
    /// tag, then the stronger alliances.
    /// </summary>
    public static List<AllianceListingViewData> Find(IEnumerable<AllianceListingViewData> all, string text)
    {
        return
        [
            .. all.Where(one => Holds(one.allianceInitial) || Holds(one.allianceName))
                .OrderByDescending(one => one.allianceInitial.Contains(text) || one.allianceName.Contains(text))
                .ThenByDescending(one => Holds(one.allianceInitial))
                .ThenByDescending(static one => one.godPower)
                .ThenBy(static one => one.allianceInitial, StringComparer.OrdinalIgnoreCase),
        ];

        bool Holds(string words) => words.Contains(text, StringComparison.OrdinalIgnoreCase);
    }
}
