using DataCenter;

namespace Verdanth;

/// <summary>
/// The story's panel on the main screen. In the first chapters it is large and shows the next mission, later it is small; after the last
/// chapter it is hidden. A tap opens the story's window, or leads to a building where finished work for the mission waits.
/// </summary>
public sealed class UIHUDGuideMission : UIWidget
{
    // The panel's visible part; hidden after the last chapter.
    private SceneObject? _content;
    private UIORVEKButton? _btnExtend;
    private UIORVEKButton? _btnContract;
    private Label? _txtmChapterName;
    private Label? _txtmMissionName;
    private Slider? _bar;
    private SceneObject? _objProgress;
    private SceneObject? _objComplete;

    // The chest that wobbles while something can be claimed, and a tap leads to it.
    private SceneObject? _rewardBox;
    private List<Picture> _chapterPictures = [];

    private readonly AssetSlot<Sprite> _picture = new();

    // Seconds between two requests for the images of the next rewards. The requests keep the images loaded, since the player looks at them
    // often.
    private const float KeepLoadedSeconds = 3;

    private static GuideMissions Story => QuestManager.Instance.GetGuideMissions();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnExtend?.OnClick.Listen(_disposables, OnGuideMissionClicked);
        _btnContract?.OnClick.Listen(_disposables, OnGuideMissionClicked);
        Story.OnUpdatedAttainment.Listen(_disposables, _ => UpdateProperty());
        BuildingBalloonManager.Instance.OnBuildingBalloonControlStateChanged.Subscribe(_disposables, _ => UpdateProperty());
        Util.PeriodicCall(ExpectPrizes, KeepLoadedSeconds).EndWith(_disposables);
        UpdateProperty();
    }

    private static void OnGuideMissionClicked()
    {
        if (Story.MainAttainmentData?.FinishedAt is { } building)
            ShortcutManager.Instance.StartShortcut($"SelectDesignatedBuilding({building.BuildingType})");
        else
            UIManager.Instance.OpenPopupAsync<UIGuideMissionPopup>("UIGuideMissionPopup");
    }

    private static void ExpectPrizes()
    {
        if (Story.Current is not { } chapter)
            return;
        foreach (var prize in chapter.ChapterRewards.Concat(chapter.SortedAttainments.SelectMany(static one => one.RewardStuffParams)))
            Assets.Expect(StuffUtil.GetIcon(prize.Type, prize.Id));
    }

    private void UpdateProperty()
    {
        _content.SetActiveSafe(!Story.IsAllChapterCleared);
        if (Story.Current is not { } chapter)
            return;
        // Both buttons have the same guide ids, so one is hidden before the other is shown.
        (Story.IsHudContracted ? _btnExtend : _btnContract).SetActiveSafe(false);
        (Story.IsHudContracted ? _btnContract : _btnExtend).SetActiveSafe(true);
        var picture = _picture.Get(chapter.Picture, Use);
        _chapterPictures.ForEach(one => one.SetSpriteSafe(picture));

        var mission = Story.MainAttainmentData;
        var waiting = mission?.FinishedAt;
        _txtmChapterName.SetTextSafe(StringTable.GetGuideMissionString(chapter.Id));
        _txtmMissionName.SetTextSafe(
            waiting is not null
                ? StringUtil.FormatUI("GuideMission_Collect", StringTable.GetBuildingNameString(waiting.BuildingType.ToString()))
                : mission?.Name
        );
        _bar.SetValueSafe(mission?.Share ?? 0);
        _rewardBox.SetActiveSafe(waiting is null && (mission is { IsClaimable: true } || chapter.IsAttainmentsRewareded));
        _objProgress.SetActiveSafe(!chapter.IsAttainmentsRewareded);
        _objComplete.SetActiveSafe(chapter.IsAttainmentsRewareded);
    }
}
