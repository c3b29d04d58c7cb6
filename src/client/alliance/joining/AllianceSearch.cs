using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>Which alliances the list shows, and in which order. The server only sends them all.</summary>
public static class AllianceSearch
{
    // In units of the map.
    private const float NearEnough = 250;

    /// <summary>Those with a free seat, the strongest first.</summary>
    public static List<AllianceListingViewData> Recommend(IEnumerable<AllianceListingViewData> all) =>
        [
            .. all.Where(static one => one.memberCount < one.maxMemberCount)
                .OrderByDescending(static one => one.godPower)
                .Take(EAllianceSetting.AllianceListMax.GetNodeValue()),
        ];

    /// <summary>The alliance whose building stands nearest to the player's city; 0 when none is near enough to be called a neighbour.</summary>
    public static long FindNeighbour()
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        return FieldObjectContextManager
                .Instance.FieldObjects.Where(one => one is FieldObjectAllianceBuilding { AllianceId: not 0 } && Far(one) < NearEnough)
                .MinBy(Far)
                ?.AllianceId
            ?? 0;

        float Far(FieldObjectCommon one) => Vector2.Distance(one.GetWorldPosition(), home);
    }

    public static bool IsLegal(string text) =>
        text.Length >= EAllianceSetting.AllianceInitialMin.GetNodeValue() && text.Length <= EAllianceSetting.AllianceNameMax.GetNodeValue();

    /// <summary>Matches in the very same case come first, then those in the tag, then the strong.</summary>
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
