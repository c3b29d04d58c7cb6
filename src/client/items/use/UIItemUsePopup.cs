using DataCenter;
using R3;

namespace Verdanth;

/// <summary>Shortens a running job with hourglasses or gems, or cancels it. Closes when the job ends.</summary>
public sealed class UIItemUsePopup : UIItemUsePopupBase
{
    [Required]
    private UITimerSlider _timerSilder;

    [Required]
    private UIORVEKButton _immediate;

    [Required]
    private UIORVEKButton _btnCancel;

    // Uses at once all hourglasses that shorten the job without wasting any of their time.
    [Required]
    private UIORVEKButton _btnFitting;

    private const double SecondsBetweenRequests = 0.15;

    // The game asks before it uses hourglasses that together shorten the job by at least this much.
    private static readonly TimeSpan AskFromTime = TimeSpan.FromHours(1);

    // Holds the tasks that wait until the server has accepted an hourglass, and then offer to use more or use the next one.
    private readonly Lifetime _afterUse = new();
    private TimerJob? _job;
    private long _price;

    /// <summary>Opens nothing when `job` is null, since the job may have ended by now.</summary>
    public static Task<UIItemUsePopup?> Open(TimerJob? job) =>
        job is null
            ? Task.FromResult<UIItemUsePopup?>(null)
            : UIManager.Instance.OpenPopupAsync<UIItemUsePopup>("UIItemUsePopup", popup => popup._job = job);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _titleText.SetTextSafe(StringTable.GetUIString("Accelerate"));
        if (_job is not { } job)
            return;
        var picture = job.LargePicture is { } path ? Assets.Get<Sprite>(path).EndWith(_disposables).Value : null;
        _stuffTarget.SetData(picture, job.GetStatus(), 0).Apply();
        _timerSilder.SetData(job);
        job.OnDone.Listen(_disposables, _ => Close());
        job.OnFinished.Listen(_disposables, _ => Close());
        job.OnCanceled.Listen(_disposables, _ => Close());
        _immediate.OnClick.Listen(_disposables, () => GemButton.Spend(_price, FinishNow));
        _btnCancel.Owner.Active = job is not CureJob;
        _btnCancel.OnClick.Listen(_disposables, () => job.CancelJob());
        _btnFitting.OnClick.Listen(_disposables, () => OnFittingClicked(job).Forget());
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => ShowFitting(job));
        Util.PeriodicCall(() => ShowFitting(job), 1).EndWith(_disposables);
        ShowFitting(job);
        _price = -1;
        ShowPrice(job);

        void FinishNow() => ImmediateManager.Instance.RequestImmediate(job.JobId, () => Close()).Forget();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _afterUse.Clear();
        _job = null;
    }

    protected override void OnFrame()
    {
        if (_job is not null)
            ShowPrice(_job);
    }

    protected override IReadOnlyList<object> ListEntries() =>
        _job is TrainingJob training
            ? InventoryManager.Instance.GetAccelerateTrainingItems(training.SoldierCategory, training.SoldierTier)
            : InventoryManager.Instance.GetResupplyItemsByString((_job?.AccelerateType ?? EItemAccelerateType.All).ToString());

    protected override void OnItemUseClicked(ClickedEventData click)
    {
        var item = click.Item;
        if (_job is not { } job || item.Content.AccelerateInfoNode is not { AccelerateTime: > 0 and var seconds })
            return;
        if (!item.IsOwnItem)
        {
            GemButton.Spend(item.Price, () => TimeJobManager.Instance.AccelerateJob(job.JobId, item, 1));
            return;
        }
        var stock = StockOf(item);
        TimeJobManager.Instance.AccelerateJob(job.JobId, item, 1);
        _afterUse.Clear();
        _afterUse.Run(async token =>
        {
            // The offer to use more is a tooltip at the item's row. It waits until the server has accepted the first use, since that lays
            // out the rows anew.
            await Wait.Until(() => StockOf(item) < stock, token);
            OfferMore(click, job.GetRemainSeconds() / seconds, _ => UseAllThatFit());
        });

        // Counts anew how many hourglasses fit into the job's remaining time, which is shorter by now.
        void UseAllThatFit()
        {
            var count = CalcFinalResonableAmount(item, Math.Max(1, job.GetRemainSeconds() / seconds), StockOf(item));
            TimeJobManager.Instance.AccelerateJob(job.JobId, item, (int)count);
        }
    }

    private List<(ItemNormal Item, int Count)> FindFitting(TimerJob job) =>
        FittingHourglasses.Find(ListEntries().OfType<ItemNormal>(), job.GetRemainSeconds());

    private void ShowFitting(TimerJob job)
    {
        var fitting = FindFitting(job);
        _btnFitting.Owner.Active = fitting.Count > 0;
        _btnFitting.Text = GemButton.Text("UseFitting", $"-{FieldObjectTimeUtil.GetCountDownText(FittingHourglasses.TimeOf(fitting))}");
    }

    // Uses all hourglasses that fit into the job's remaining time. Asks first when they take off an hour or more.
    private async Task OnFittingClicked(TimerJob job)
    {
        var fitting = FindFitting(job);
        var names = fitting.Select(static one => StringUtil.FormatUI("UseFitting_Count", one.Item.Name, one.Count));
        var isMeant =
            FittingHourglasses.TimeOf(fitting) < AskFromTime
            || await UIManager.Instance.AskAsync("UIFittingHourglassesPopup", string.Join(", ", names));
        if (isMeant && !IsClosingOrClosed)
            UseFitting(job);
    }

    private void UseFitting(TimerJob job)
    {
        _afterUse.Clear();
        _afterUse.Run(async token =>
        {
            while (FindFitting(job) is [var (item, count), ..])
            {
                var due = job.GetRemainSeconds() - count * FittingHourglasses.SecondsOf(item);
                TimeJobManager.Instance.AccelerateJob(job.JobId, item, count);
                // The server takes one request at a time, and replies a little after it has sent the job's new time.
                await Wait.Until(() => job.GetRemainSeconds() <= due, token);
                await Wait.RealSeconds(SecondsBetweenRequests, token);
            }
        });
    }

    private void ShowPrice(TimerJob job)
    {
        var price = ImmediateManager.Instance.GetImmediateCost(job);
        if (price == _price)
            return;
        _price = price;
        GemButton.Show(_immediate, "FinishNow", price);
        _immediate.State = price == InstantPacks.NotForSale ? EUIButtonState.Dimmed : EUIButtonState.Normal;
    }
}
