using DataCenter;

namespace Verdanth;

/// <summary>The window that shows a finished chapter's rewards, one after another. They fly to their counters when it closes.</summary>
public sealed class UIGuideMissionRewardPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _rewardItemList;
    private Label? _chapterTitleText;
    private Label? _chapterNameText;
    private Picture? _chapterPicture;

    // The button that closes the window. It appears when all rewards are shown.
    private SceneObject? _openCompleteActiveObject;

    private readonly AssetSlot<Sprite> _picture = new();
    private GuideMissionChapterData? _chapter;
    private bool _trailEffectOnOff;

    /// <summary>Must be called before the window opens. With `trailEffect`, the rewards fly to their counters when it closes.</summary>
    public void SetData(GuideMissionChapterData chapter, bool trailEffect)
    {
        _chapter = chapter;
        _trailEffectOnOff = trailEffect;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_chapter is null)
            return;
        _chapterTitleText.SetTextSafe(StringUtil.FormatUI("GuideMission_RewardSceneTitle", _chapter.Number));
        _chapterNameText.SetTextSafe(StringTable.GetGuideMissionString(_chapter.Id));
        _chapterPicture.SetSpriteSafe(_picture.Get(_chapter.Picture, Use));
        NewInputManager.Instance.OnInputHappened.Listen(_disposables, Complete);
        Audio.Play(Audio.Find("quest_chapter"));
        ShowRewards(_chapter).Forget();
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        if (_trailEffectOnOff && !IsExiting)
            _rewardItemList.PlayTrails();
    }

    private async Task ShowRewards(GuideMissionChapterData chapter)
    {
        _openCompleteActiveObject.SetActiveSafe(false);
        _rewardItemList.RemoveItemAll();
        await _rewardItemList.AddItemsAsTask<UIStuffIcon.DataParam, UIStuffIcon>(
            chapter.ChapterRewards,
            static (reward, icon) => icon.SetData(reward).Apply()
        );
        _openCompleteActiveObject.SetActiveSafe(true);
    }

    private void Complete()
    {
        _rewardItemList.StopAndComplete();
        _openCompleteActiveObject.SetActiveSafe(true);
    }
}
