/*
 * Shows the progress of a running job and lets the player finish it at once for gems or cancel it.
 * `SetData` has to come first, because `HandleInitialize` wires the buttons and the job's events
 * to that job. `OnFrame` then keeps the price current until the job ends and the window closes.
 */
using DataCenter;
using Engine;

namespace Verdanth;

/// Makes running work shorter.
public sealed class UIItemUsePopup : UIPopupBase
{
    [Required] private UITimerSlider _progress = null!;
    [Required] private UIORVEKButton _immediate = null!, _stop = null!;

    private TimerJob? _job;
    private long _price = -1;

    /// Before it opens.
    public void SetData(TimerJob job) => _job = job;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_job is null) return;
        _progress.SetData(_job);
        _price = -1;
        _job.OnDone.Listen(_disposables, _ => Close());
        _job.OnFinished.Listen(_disposables, _ => Close());
        _job.OnCanceled.Listen(_disposables, _ => Close());
        // `_price` is read at the click, so the player is charged the price last shown and not the
        // one from opening.
        _immediate.OnClick.Listen(_disposables, () => GemButton.Spend(_price, () => ImmediateManager.Instance.RequestImmediate(_job.JobId, () => Close()).Forget()));
        _stop.OnClick.Listen(_disposables, () => _job.CancelJob());
        ShowPrice();
    }

    protected override void OnFrame()
    {
        if (_job is not null && !IsClosingOrClosed) ShowPrice();
    }

    private void ShowPrice()
    {
        var price = ImmediateManager.Instance.GetImmediateCost(_job!);
        // Runs each frame, so the button is touched only when the price changes.
        if (price == _price) return;
        _price = price;
        _immediate.Text = GemButton.Text("FinishNow", price);
        _immediate.State = price == InstantPacks.NotForSale ? EUIButtonState.Disable : EUIButtonState.Normal;
    }
}
