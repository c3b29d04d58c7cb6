using DataCenter;

namespace Verdanth;

/// <summary>The last search on the map: its kind and level, its time and its results.</summary>
public sealed class LatestFieldSearchInfo
{
    public int SearchLevel { get; set; }

    /// <summary>The index of the result that is shown next.</summary>
    public int SearchResultIndex { get; set; }
    public List<FieldObjectData> SearchResultList { get; } = [];
    public DateTime LatestFieldSearchTime { get; set; }

    /// <summary>The name of the searched kind in the search table; empty when the last search found nothing.</summary>
    public string SearchDetailType { get; set; } = "";

    /// <summary>The kind of object whose tab is selected when the search panel opens.</summary>
    public EFieldSearchType FieldSearchType { get; private set; }

    public void SetFieldSearchType(EFieldSearchType type) => FieldSearchType = type;

    public void SetFieldSearch(EFieldSearchType type, int level)
    {
        OrvekPlayerPrefs.SetIntUnique(KeyOf(type), level);
        FieldSearchType = type;
    }

    public bool HasSearchLevel(EFieldSearchType type) => OrvekPlayerPrefs.TryGetIntUnique(KeyOf(type), out _);

    /// <summary>
    /// Returns the level that was last chosen for this kind of object, even if no search followed; 1 when there was none.
    /// </summary>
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
