using Engine;

namespace Verdanth;

/// <summary>The best reward of another chapter, beside the button that pages there.</summary>
public sealed class UICoreRewardHint : UIWidget
{
    private Label? _caption;
    private UIStuffIcon? _icon;

    /// <summary>Hidden without a chapter.</summary>
    public void SetData(GuideMissionChapterData? chapter)
    {
        Owner.Active = chapter is not null;
        if (chapter?.CoreReward is not { } reward)
            return;
        _caption.SetTextSafe(StringUtil.FormatUI("GuideMission_CoreReward", chapter.Number));
        _icon.OrNull()?.SetData(reward).Apply();
    }
}
