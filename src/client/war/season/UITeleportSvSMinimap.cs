namespace Verdanth;

/// <summary>A small map of the season's world with its kingdoms. It is updated when their colours change.</summary>
public sealed class UITeleportSvSMinimap : UIWidget
{
    // The kingdoms' corners. The index of each is the `idx` of its kingdom's entry.
    private List<UITeleportSvSMinimapItem> _minimapItems = [];

    // Whether the kingdoms' flags are shown, and the king's button for choosing a colour.
    private bool _showsColors;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        SVSInfoManager.Instance.OnChangeColorState.Listen(_disposables, UpdateItems);
        UpdateItems();
    }

    private void UpdateItems()
    {
        foreach (var (index, slot) in _minimapItems.Index())
            slot.SetData(SVSInfoManager.Instance.EntryDatas.Find(entry => entry.idx == index), _showsColors);
    }
}
