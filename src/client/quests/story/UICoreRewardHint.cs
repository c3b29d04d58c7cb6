namespace Verdanth;

/// <summary>The main reward of another chapter, shown beside the button that turns to that chapter.</summary>
public sealed class UICoreRewardHint : UIWidget
{
    private Label? _caption;
    private UIStuffIcon? _icon;

    /// <summary>Shows the chapter's main reward; hidden when `chapter` is null.</summary>
    public void SetData(GuideMissionChapterData? chapter)
    {
        Owner.Active = chapter is not null;
        if (chapter?.CoreReward is not { } reward)
            return;
        _caption.SetTextSafe(StringUtil.FormatUI("GuideMission_CoreReward", chapter.Number));
        _icon.OrNull()?.SetData(reward).Apply();
    }
}
