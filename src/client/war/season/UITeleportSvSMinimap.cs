using Engine;

namespace Verdanth;

/// <summary>The season's kingdoms around their battlefield. It follows their colours by itself.</summary>
public sealed class UITeleportSvSMinimap : UIWidget
{
    /// <summary>By the entries' `idx`.</summary>
    private List<UITeleportSvSMinimapItem> _minimapItems = [];

    /// <summary>Shows the kingdoms' flags, and lets the king choose his.</summary>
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
