namespace Verdanth;

/// <summary>A small map of the season's world with its kingdoms. It is updated when their colours change.</summary>
public sealed class UITeleportSvSMinimap : UIWidget
{
    /// <summary>The kingdoms' corners. The index of each is the `idx` of its kingdom's entry.</summary>
    private List<UITeleportSvSMinimapItem> _minimapItems = [];

    /// <summary>Whether the kingdoms' flags are shown, and the king's button for choosing a colour.</summary>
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
