/*
 * Sets itself up once, on opening. The world the player is in decides which of the two move
 * buttons is shown; title, picture, countdown and listed buttons need both a sheet row and the
 * season's dates. Later season messages change only the countdown. The way back is asked about and
 * requested here, while the way in is only checked here and then left to a window of its own.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The start screen of a running season: a button that moves the city to the season's world or back, and the buttons that the sheet
/// `UISvSStartScene` lists.
/// </summary>
public sealed class UISvSStartScene : UIScene
{
    private readonly AssetSlot<Sprite> _background = new();

    [Required]
    private Picture _backgroundImg;

    [Required]
    private Label _txtmTitle,
        _txtmSubTitle,
        _txtmUntil;

    [Required]
    private UIORVEKText _txtmEnds;

    [Required]
    private UIORVEKButton _returnButton,
        _enterSvSButton;

    /// <summary>
    /// One list for each place on the screen. A row of the sheet whose location has no list here is
    /// not shown.
    /// </summary>
    private Map<ESVSStartSceneButtonPositionType, UIBaseItemList> _iconPositions = [];

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => ("DefaultScene", null);

    private static SVSInfoManager Season => SVSInfoManager.Instance;
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _returnButton.Owner.Active = Me.InSvSServer();
        _enterSvSButton.Owner.Active = !Me.InSvSServer();
        _returnButton.OnClick.Listen(
            _disposables,
            static () =>
            {
                // Troops are checked before the question is asked. If some are still out,
                // TryGather tells the player and nothing more happens.
                if (SeasonGate.TryGather())
                    UIManager.Instance.Ask("UITeleportSvSLeavePopup", static () => RequestReturn().Forget());
            }
        );
        _enterSvSButton.OnClick.Listen(_disposables, OnClickedSVSEnter);
        // The move buttons are bound above this check, so they work even when the sheet has no row
        // for the season.
        if (Season is not { StartSceneNode: { } row, SeasonData: { } season })
            return;
        _txtmTitle.Text = Season.Title;
        _txtmSubTitle.Text = Season.Subtitle;
        Season.OnChangeState.Listen(_disposables, _ => ShowEnd(Season.SeasonData ?? season));
        ShowEnd(season);
        _backgroundImg.Sprite = _background.Get(row.SceneBackground, Life);
        foreach (var (location, list) in _iconPositions)
        {
            var buttons = row
                .ButtonDataList.Where(one => one.Location == location && UISvSStartSceneButton.IsOffered(one))
                .OrderBy(static one => one.Order)
                .ToList();
            list.AddOrUpdateItems<UISvSStartSceneButton>(buttons.Count, (i, button) => button.SetData(buttons[i]));
        }
    }

    // Counts down to the war's end, and after the war to the moment when the cities on the battlefield are sent home.
    private void ShowEnd(SvSSeasonData season)
    {
        _txtmUntil.Text =
            season.state == ESeasonState.Close ? StringUtil.FormatUI("Season_UntilHome") : StringUtil.FormatUI("Season_UntilEnd");
        // Both texts go with the same date; only the wording depends on the state.
        _txtmEnds.SetTime(season.finishTime);
    }

    private static void OnClickedSVSEnter()
    {
        if (Season.SvSNode is not { } season)
            return;
        // The comparison is negated on purpose: without city data the level is null, and `null >=
        // 10` is false, so the player is turned away. Written as `null < 10` it would also be
        // false and let him pass.
        if (!(Me.MyCityData?.TempleLevel >= season.MinTempleLevel))
            UIToastManager.Instance.ShowToastFormat("FailedTeleportSvSEnterTempleLevel", season.MinTempleLevel);
        else if (!Season.IsPossibleServerMove())
            UIManager.Instance.OpenNoticePopup("UITeleportSvSEnterFailedPopup");
        else
            UIManager.Instance.OpenPopupAsync("UITeleportSvSEnterPopup");
    }

    private static async Task RequestReturn()
    {
        // Without a reply the move is neither carried out nor reported here.
        if (await NetworkManager.Instance.Send<SC_RETURN_SERVER>(new CS_RETURN_SERVER(), handlesErrors: true) is not { } reply)
            return;
        if (reply.result == EResultCS.Success)
            GameStarter.FlushGameState(FlushGameStateParam.MoveServer()).Forget();
        else
            UIManager.Instance.OpenNoticePopup("UITeleportSvSLeaveFailedPopup");
    }
}
