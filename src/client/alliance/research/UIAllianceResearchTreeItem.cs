/*
 * Fills one node of the research tree from an AllianceResearchInfo and keeps its template id, with
 * which a tap opens the upgrade window.
 */
using static Verdanth.AllianceResearch;

namespace Verdanth;

/// <summary>One research in the alliance's research tree. A tap opens its window.</summary>
public sealed class UIAllianceResearchTreeItem : UITreeItemBase
{
    private SceneObject? _recommendTag,
        _readyMark;
    private int _templateId;

    public void SetData(AllianceResearchInfo info)
    {
        _templateId = info.TemplateId;
        Owner.Name = info.Id;
        ShowName(info.Name, info.Icon);
        ShowLevel(info.Level, info.MaxLevel, isOpen: info.State != ItemState.Private, isRunning: info.Progressed);
        _recommendTag.SetActiveSafe(info.TemplateId == AllianceManager.Instance.Research.RecommendTemplateId);
        // The mark is for Wait alone, the state in which the upgrade window shows its cost panel.
        _readyMark.SetActiveSafe(info.State == ItemState.Wait);
    }

    protected override void OnClicked() => UIAllianceResearchUpgradePopup.Open(_templateId).Forget();
}
