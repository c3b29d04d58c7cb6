using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Makes running work shorter, with hourglasses or with gems, or gives it up. It closes when the work ends.</summary>
public sealed class UIItemUsePopup : UIItemUsePopupBase
{
    [Required]
    private UITimerSlider _timerSilder = null!;

    [Required]
    private UIORVEKButton _immediate = null!;

    [Required]
    private UIORVEKButton _btnCancel = null!;

    /// <summary>Spends at once all that takes time off without wasting any.</summary>
    [Required]
    private UIORVEKButton _btnFitting = null!;

    private const double SecondsBetweenOrders = 0.15;
    private static readonly TimeSpan AskedFrom = TimeSpan.FromHours(1);

    /// <summary>Waits for the server's answers, to offer more of the same or to go on.</summary>
    private readonly Lifetime _offer = new();
    private TimerJob? _job;
    private long _price;

    /// <summary>For work that may have ended by now: then nothing opens.</summary>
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
        Observable.Interval(TimeSpan.FromSeconds(1)).Subscribe(_disposables, _ => ShowFitting(job));
        ShowFitting(job);
        _price = -1;
        ShowPrice(job);

        void FinishNow() => ImmediateManager.Instance.RequestImmediate(job.JobId, () => Close()).Forget();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _offer.Clear();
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
        _offer.Clear();
        _offer.Run(async token =>
        {
            // The rows are laid out anew when the server has taken the hourglass, and the offer hangs at one of them.
            await Wait.Until(() => StockOf(item) < stock, token);
            OfferMore(click, job.GetRemainSeconds() / seconds, _ => UseAllThatFit());
        });

        // Time has passed since the offer was made.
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

    // Hours' worth of them are named first.
    private async Task OnFittingClicked(TimerJob job)
    {
        var fitting = FindFitting(job);
        var names = fitting.Select(static one => $"{one.Count} × {one.Item.Name}");
        var isMeant =
            FittingHourglasses.TimeOf(fitting) < AskedFrom
            || await UIManager.Instance.AskAsync("UIFittingHourglassesPopup", string.Join("<br>", names));
        if (isMeant && !IsClosingOrClosed)
            UseFitting(job);
    }

    private void UseFitting(TimerJob job)
    {
        _offer.Clear();
        _offer.Run(async token =>
        {
            while (FindFitting(job) is [var (item, count), ..])
            {
                var due = job.GetRemainSeconds() - count * FittingHourglasses.SecondsOf(item);
                TimeJobManager.Instance.AccelerateJob(job.JobId, item, count);
                // The server takes one order at a time, and its answer follows the new time.
                await Wait.Until(() => job.GetRemainSeconds() <= due, token);
                await Wait.RealSeconds(SecondsBetweenOrders, token);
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
