/*
 * Shows one research in the tree: SetData binds it and draws its name and icon, Refresh redraws
 * what changes during play, and a click hands the research to the callback.
 */
namespace Verdanth;

/// <summary>One research in the academy's tree.</summary>
public sealed class UIResearchTreeItem : UITreeItemBase
{
    private readonly AssetSlot<Sprite> _sprite = new();
    private Action<ResearchData>? _onClick;

    // Shown when the next level can be started now.
    private SceneObject? _readyMark;

    /// <summary>
    /// Unset until SetData has run, so Refresh must not be called before it.
    /// </summary>
    public ResearchData Research { get; private set; } = null!;

    public void SetData(ResearchData research, Action<ResearchData> onClick)
    {
        (Research, _onClick) = (research, onClick);
        Owner.Name = research.Id;
        ShowName(research.Name, _sprite.Get($"icons/{research.Node.Icon}", Life));
    }

    public void Refresh()
    {
        ShowLevel(Research.Level, Research.MaxLevel, Research.IsResearchCondition, Research.IsResearchRunning);
        _readyMark.SetActiveSafe(Research.CanBegin);
    }

    protected override void OnClicked() => _onClick?.Invoke(Research);
}
