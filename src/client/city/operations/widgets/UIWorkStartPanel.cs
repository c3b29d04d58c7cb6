using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The foot of every window that starts a job: costs, time, and the buttons that start the job or complete it at once for gems. While the
/// job runs: its progress, and the buttons that speed it up or end it for gems.
/// </summary>
public sealed class UIWorkStartPanel : UIWidget
{
    // Seconds after a request has ended in which the buttons still ignore taps. After a purchase, the buttons for the next job are under
    // the same finger.
    private const double RestSeconds = 1.5;

    [Required]
    private List<UICostIcon> _costs;

    private SceneObject? _costsHeading;

    [Required]
    private UITimeJobTimerSlider _progress;

    [Required]
    private UIORVEKButton _immediate;

    [Required]
    private UIORVEKButton _start;

    [Required]
    private UIORVEKButton _accelerate;

    [Required]
    private UIORVEKButton _collect;

    private WorkOffer? _offer;
    private TimerJob? _job;
    private long _price;
    private int _pricedSeconds;
    private double _restsUntil;

    public void Offer(WorkOffer offer)
    {
        (_offer, _job) = (offer, null);
        Refresh();
    }

    /// <summary>Shows a running job. It can be cancelled only with `canceled`, which runs afterwards.</summary>
    public void Follow(TimerJob job, Action? canceled)
    {
        (_offer, _job) = (null, job);
        _progress.SetData(job, canceled);
        Refresh();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => Refresh()).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => Refresh());
        _start.OnClick.Listen(_disposables, OnStartClicked);
        _immediate.OnClick.Listen(_disposables, OnImmediateClicked);
        _accelerate.OnClick.Listen(_disposables, () => UIItemUsePopup.Open(_job));
        _collect.OnClick.Listen(_disposables, () => TimeJobManager.Instance.ImmediateJob(_job!.JobId));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        (_offer, _job) = (null, null);
    }

    protected override void OnFrame()
    {
        if (_job is not null && _job.GetRemainSeconds() != _pricedSeconds)
            Refresh();
    }

    private void Refresh()
    {
        var isDone = _job?.IsDone() == true;
        _costs.ShowEach(_offer?.Costs ?? [], static (icon, cost) => icon.SetCost(cost));
        _costsHeading.SetActiveSafe(_offer is { Costs.Count: > 0 });
        _progress.Owner.Active = _job is not null;
        _start.Owner.Active = _offer is not null;
        _accelerate.Owner.Active = _job is not null && !isDone;
        _collect.Owner.Active = isDone;
        _immediate.Owner.Active = !isDone;
        if (_offer is { } offer)
        {
            var time = TimeStringFormatter.GetTimeString(TimeSpan.FromSeconds(offer.Seconds), TimeStringFormatter.ETimeFormat.CountDown);
            var isShort = _costs.Exists(static icon => icon.Owner.Active && icon.IsNotEnough);
            _start.Text = GemButton.Text(offer.CaptionId, isShort ? StringUtil.FormatUI("WorkIsTooDear", time) : time);
            var canStart = !isShort && (offer.Refusal() ?? offer.TimedRefusal) is null;
            _start.State = canStart ? EUIButtonState.Normal : EUIButtonState.Dimmed;
            ShowPrice(ImmediateManager.Instance.GetImmediateCost(offer.Costs, offer.Seconds));
        }
        else if (_job is { } job)
        {
            _pricedSeconds = job.GetRemainSeconds();
            ShowPrice(ImmediateManager.Instance.GetImmediateCost(job));
        }
    }

    [RowOf("UIToast")]
    private string? ImmediateRefusal => _offer?.Refusal() ?? (_price == InstantPacks.NotForSale ? "Fail_NotForSale" : null);

    private void ShowPrice(long price)
    {
        _price = price;
        GemButton.Show(_immediate, "FinishNow", price);
        _immediate.State = ImmediateRefusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private void OnStartClicked()
    {
        if (_offer is not { } offer || GameClock.RealTime < _restsUntil)
            return;
        if ((offer.Refusal() ?? offer.TimedRefusal) is { } refusal)
            Refuse(refusal);
        else if (!ResupplyUtil.OpenForLack(offer.Costs))
            Ask(offer.Start(false)).Forget();
    }

    private void OnImmediateClicked()
    {
        if (GameClock.RealTime < _restsUntil)
            return;
        if (ImmediateRefusal is { } refusal)
            Refuse(refusal);
        else if (_offer is { } offer)
            StartAtOnce(offer).Forget();
        else if (_job is { } job)
            GemButton.Spend(_price, () => Ask(ImmediateManager.Instance.RequestImmediate(job.JobId)).Forget());
    }

    // Collects what the player's buildings have ready of the missing goods, so that gems pay only for the rest. Does nothing more if the
    // window has closed or offers something else by then.
    private async Task StartAtOnce(WorkOffer offer)
    {
        var collecting = ResupplyUtil.CollectReady(offer.Costs.Select(ResupplyDataParam.Of));
        await Ask(collecting);
        _restsUntil = 0;
        if (await collecting && _offer is { } now && now.Costs.SequenceEqual(offer.Costs))
            GemButton.Spend(_price, () => Ask(now.Start(true)).Forget());
    }

    private void Refuse(string toastId)
    {
        UIToastManager.Instance.ShowToast(toastId);
        _offer?.Refused?.Invoke(toastId);
    }

    // Sends a request. The buttons ignore taps until the server has answered or the request has timed out, and for `RestSeconds` after
    // that.
    private async Task Ask(Task request)
    {
        _restsUntil = double.PositiveInfinity;
        try
        {
            await request;
        }
        finally
        {
            _restsUntil = GameClock.RealTime + RestSeconds;
        }
    }
}
