using DataCenter;

namespace Verdanth;

/// <summary>The panel in which the player searches the map for the nearest monsters or gather points of a kind and level.</summary>
public sealed class UIFieldSearchLayerPopup : UILayerPopupBase
{
    private Map<EFieldSearchType, UIFieldSearchTab> _fieldSearchGroupDictionary = [];

    [Required]
    private UIFieldSearchItem _fieldSearchItem;

    private static LatestFieldSearchInfo Latest => FieldObjectManager.Instance.LatestFieldSearchInfo;

    public static void Open() => UIManager.Instance.OpenLayerPopupAsync<UIFieldSearchLayerPopup>("UIFieldSearchLayerPopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        foreach (var (type, tab) in _fieldSearchGroupDictionary)
        {
            tab.SetData(FieldSearchRows.GetTab(type), IsLocked(type));
            tab.Button.OnClick.Listen(_disposables, () => OnTabClicked(type));
        }
        SetToggle(IsLocked(Latest.FieldSearchType) ? EFieldSearchType.Barbarian : Latest.FieldSearchType);
    }

    public void SetToggle(EFieldSearchType chosen)
    {
        foreach (var (type, tab) in _fieldSearchGroupDictionary)
            tab.IsChosen = type == chosen;
        Latest.SetFieldSearchType(chosen);
        _fieldSearchItem.SetData(chosen);
    }

    /// <summary>Whether the player still has to research how to gather the resource.</summary>
    public static bool IsLocked(EFieldSearchType type) =>
        FieldSearchRows.GetUnlockStat(type) is { } stat && !StatManager.Instance.IsStatOpen(stat);

    // Opens the tab. A locked tab instead leads to the research that unlocks it.
    private void OnTabClicked(EFieldSearchType type)
    {
        if (!IsLocked(type))
        {
            SetToggle(type);
            return;
        }
        var stat = FieldSearchRows.GetUnlockStat(type);
        if (
            DataContext.Tables.ResearchLevel.DataList.FirstOrDefault(row => row.StatDataList.Any(one => one.StatId == stat))
            is not { } level
        )
            return;
        Close();
        UIToastManager.Instance.ShowToastFormat("FieldSearchNoStat", StringTable.GetResearchNameString(level.ResearchId));
        ShortcutManager.Instance.StartShortcut($"OpenResearchPopup({level.ResearchId})");
    }
}
