/*
 * Lets the player shorten, finish or cancel one timed job. Open hands the job to SetData, which
 * must come before HandleInitialize, since that wires nothing without a job. Items go through
 * Accelerate to TimeJobManager, and gems through GemButton.Spend to ImmediateManager. The job's
 * own events close the popup, whichever way the job ends.
 */
using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>Makes running work shorter, with hourglasses or with gems, or gives it up.</summary>
public sealed class UIItemUsePopup : UIPopupBase
{
    [Required]
    private UITimerSlider _progress = null!;

    [Required]
    private UIORVEKButton _immediate = null!;

    [Required]
    private UIORVEKButton _stop = null!;

    [Required]
    private UIScrollListView _items = null!;
    private Picture? _picture;

    private TimerJob? _job;
    /// <summary>
    /// The price last drawn. The button's handler reads it at the click, so the player is charged
    /// what the button says.
    /// </summary>
    private long _price = -1;

    /// <summary>For work that may have ended by now: then nothing opens.</summary>
    public static void Open(TimerJob? job)
    {
        if (job is not null)
            UIManager.Instance.OpenPopupAsync<UIItemUsePopup>("UIItemUsePopup", popup => popup.SetData(job));
    }

    /// <summary>Before it opens.</summary>
    public void SetData(TimerJob job)
    {
        _job = job;
        OverrideTitle = job.GetStatus();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_job is null)
            return;
        _progress.SetData(_job);
        _picture.SetSpriteSafe(Assets.Get<Sprite>(_job.GetImagePath()).EndWith(Use).Value);
        _price = -1;
        _job.OnDone.Listen(_disposables, _ => Close());
        _job.OnFinished.Listen(_disposables, _ => Close());
        _job.OnCanceled.Listen(_disposables, _ => Close());
        _immediate.OnClick.Listen(
            _disposables,
            () => GemButton.Spend(_price, () => ImmediateManager.Instance.RequestImmediate(_job.JobId, () => Close()).Forget())
        );
        // No Close is needed here, as the OnCanceled listener above does it.
        _stop.OnClick.Listen(_disposables, () => _job.CancelJob());
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => ShowItems(keepPlace: true));
        ShowItems(keepPlace: false);
        ShowPrice();
    }

    protected override void OnFrame()
    {
        // The cost is asked for each frame, but ShowPrice touches the button only when the number
        // differs.
        if (_job is not null && !IsClosingOrClosed)
            ShowPrice();
    }

    private void ShowItems(bool keepPlace)
    {
        if (IsClosingOrClosed)
            return;
        _items.Show<UIItemUseListItem, ItemNormal>(
            InventoryManager.Instance.GetResupplyItemsByString(_job!.AccelerateType.ToString()),
            (row, item) => row.SetData(item, Accelerate),
            keepPlace: keepPlace
        );
    }

    // Whoever has more of these is offered as many at once as the work still takes.
    private void Accelerate(ItemNormal item)
    {
        // An item without a positive time does nothing here, which also keeps the division below
        // from dividing by zero.
        if (item.Content.AccelerateInfoNode is not { AccelerateTime: > 0 and var seconds })
            return;
        // Counts how many more fit after the first one, and is worked out before that one is sent.
        // With 900 seconds left and items of 300, (900 - 300) / 300 gives 2; a stack of 2 lowers
        // it to 1, as one is already being used. Goods of the store give 0, so no further offer
        // follows.
        var more = item.IsOwnItem ? Math.Min((_job!.GetRemainSeconds() - seconds) / seconds, item.Amount - 1) : 0;
        TimeJobManager.Instance.AccelerateJob(_job!.JobId, item, 1);
        if (more > 0)
            UITooltip.ShowTooltip<UITooltipAmountSelect>(
                "ToolTip_AmountSelect",
                _progress.Owner,
                tooltip =>
                    tooltip.SetData(
                        StringUtil.FormatUI("AmountSelect", more.ToThousandSeperated()),
                        () => TimeJobManager.Instance.AccelerateJob(_job.JobId, item, (int)more)
                    )
            );
    }

    private void ShowPrice()
    {
        var price = ImmediateManager.Instance.GetImmediateCost(_job!);
        if (price == _price)
            return;
        _price = price;
        _immediate.Text = GemButton.Text("FinishNow", price);
        // A job that gems can't finish keeps its button, disabled and with no price under the
        // text.
        _immediate.State = price == InstantPacks.NotForSale ? EUIButtonState.Disable : EUIButtonState.Normal;
    }
}
