using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>The last search of the map: what was looked for, when, and what was found.</summary>
public sealed class LatestFieldSearchInfo
{
    public int SearchLevel { get; set; }

    /// <summary>The find that is shown next.</summary>
    public int SearchResultIndex { get; set; }
    public List<FieldObjectData> SearchResultList { get; } = [];
    public DateTime LatestFieldSearchTime { get; set; }

    /// <summary>The kind's name in the search table; empty after a search that found nothing.</summary>
    public string SearchDetailType { get; set; } = "";

    /// <summary>The kind whose tab opens first.</summary>
    public EFieldSearchType FieldSearchType { get; private set; }

    public void SetFieldSearchType(EFieldSearchType type) => FieldSearchType = type;

    public void SetFieldSearch(EFieldSearchType type, int level)
    {
        OrvekPlayerPrefs.SetIntUnique(KeyOf(type), level);
        FieldSearchType = type;
    }

    public bool HasSearchLevel(EFieldSearchType type) => OrvekPlayerPrefs.TryGetIntUnique(KeyOf(type), out _);

    /// <summary>1 for a kind that was never searched for.</summary>
    public int GetSearchLevel(EFieldSearchType type) => Math.Max(1, OrvekPlayerPrefs.GetIntUnique(KeyOf(type)));

    public bool IsPossibleFieldSearch() =>
        TimeUtil.Now > LatestFieldSearchTime.AddMilliseconds(FieldObjectResource.Instance.FieldSearchCoolTime);

    private static string KeyOf(EFieldSearchType type) =>
        type switch
        {
            EFieldSearchType.Plantation => OrvekPlayerPrefsKey.LastSearchPlantation,
            EFieldSearchType.Woodland => OrvekPlayerPrefsKey.LastSearchWoodland,
            EFieldSearchType.StoneMine => OrvekPlayerPrefsKey.LastSearchStoneMine,
            EFieldSearchType.GoldVein => OrvekPlayerPrefsKey.LastSearchGoldVein,
            _ => OrvekPlayerPrefsKey.LastSearchBarbarian,
        };
}
