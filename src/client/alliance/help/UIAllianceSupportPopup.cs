/*
 * Shows the open requests for help and keeps them in step with the support system. `Open` fetches
 * the requests first and opens the window only when they came. `HandleInitialize` then ties the
 * events to `UpdateProperty`, which rebuilds the whole view from the current state instead of
 * changing single parts. The join button closes the window and helps all allies at once.
 */
namespace Verdanth;

/// <summary>
/// The window with the requests for help by the player and by allies, and with the credit that the player has earned today by helping.
/// </summary>
public sealed class UIAllianceSupportPopup : UIAlliancePopupBase
{
    [Required]
    private UIScrollListView _requestList;
    private Label? _individualCreditAmountText;
    private Slider? _individualCreditSlider;
    private UIORVEKText? _resetTimeText;
    private UIORVEKButton? _infomationButton,
        _joinButton;
    private SceneObject? _emptyObject;

    private static AllianceSupportSystem Support => Alliance.SupportSystem;

    public static async Task Open()
    {
        if (await UIManager.Instance.AskBeforeOpening("UIAllySupportPopup", Support.RequestInfo))
            _ = UIManager.Instance.OpenPopupAsync("UIAllySupportPopup");
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.OnUpdateDailyIndividualCreditAchieveInfos.Listen(_disposables, UpdateProperty);
        Support.OnUpdateMyRegisteredSupport.Listen(_disposables, UpdateProperty);
        // A `ReactiveProperty` hands its current value to a new subscriber at once, so this also
        // fills the window for the first time.
        Support.RegisteredSupportCount.Subscribe(_disposables, OnCountChanged);
        OnClick(_infomationButton, OnInfomationClicked);
        OnClick(_joinButton, OnJoinClicked);
        foreach (var own in Support.MySupportDataList)
            own.Job?.OnDone.Listen(_disposables, _ => UpdateProperty());
    }

    // The server tells only that somebody asks for help, not with what, so the requests are fetched again.
    private void OnCountChanged(int count)
    {
        // `RequestInfo` replaces the list before it sets the count, so its own change of the count
        // does not cause another fetch. With 2 allies listed, a new request makes the count 3, and
        // 3 > 2 fetches; after that the count no longer exceeds the list.
        if (count > Support.AllySupportDataList.Count)
            Support.RequestInfo().Forget();
        UpdateProperty();
    }

    private void UpdateProperty()
    {
        var earned = Alliance.GetDailyIndividualCredit(EIndividualCreditAchieveReason.Support);
        var limit = EAllianceSetting.AllySupportDailyLimitGetIndividualCredit.GetNodeValue();
        _individualCreditAmountText.SetTextSafe($"{earned.ToThousandSeperated()}/{limit.ToThousandSeperated()}");
        // The cast keeps the fraction, so 30 of 120 gives 0.25. A limit of 0 would otherwise
        // divide by zero.
        _individualCreditSlider?.Value = limit == 0 ? 0 : (double)earned / limit;
        _resetTimeText.SetTimeTextSafe(TimeUtil.Now.Date.AddDays(1));

        // `Job` is null once the job has ended, and null is not equal to false, so such requests
        // drop out just like those whose job is done.
        List<AllianceSupportUserData> requests =
        [
            .. Support.MySupportDataList.Where(static own => own.Job?.IsDone() == false),
            .. Support.AllySupportDataList,
        ];
        _requestList.Show<UIAllianceSupportListItem, AllianceSupportUserData>(
            requests,
            static (row, request) => row.SetData(request),
            keepPlace: true
        );
        _emptyObject.SetActiveSafe(requests.Count == 0);
        // This goes by the count, not by the list, so the button appears as soon as an ally asks,
        // even before the fetch has filled in the row.
        _joinButton.SetActiveSafe(Support.RegisteredSupportCount.Value > 0);
    }

    private void OnInfomationClicked()
    {
        var text = StringUtil.FormatUI("AllySupport_ToolTip_Info", EAllianceSetting.AllySupport_MinimumTime.GetNodeValue() / 1000.0);
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_AllySupportPopup_Info",
            _infomationButton!.Owner,
            tooltip => tooltip.SetText(text)
        );
    }

    private void OnJoinClicked()
    {
        Close();
        Support.SupportJoin().Forget();
    }
}
