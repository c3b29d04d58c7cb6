using DataCenter;

namespace Verdanth;

/// <summary>A card with the current chapter's title. A tap closes the card, but not before it has fully appeared.</summary>
public sealed class UIGuideMissionChapterTitlePopup : UIPopupBase
{
    [Required]
    private UIModalEvent _modalEvent;
    private Label? _chapterTitleText;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _modalEvent.CanClickedClose = false;
        _chapterTitleText.SetTextSafe(StringTable.GetGuideMissionString(QuestManager.Instance.GetGuideMissions().Current?.Id ?? ""));
    }

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        _modalEvent.CanClickedClose = true;
    }
}
