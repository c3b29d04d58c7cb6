namespace Verdanth;

/// <summary>
/// Opens popups that come up by themselves, such as today's reward. They open one at a time, the more important kind first, and all other
/// popups are hidden meanwhile.
/// </summary>
public sealed class LatentPopupOpenManager : VanillaSingleton<LatentPopupOpenManager>
{
    /// <summary>The lowest value is the most important.</summary>
    public enum ELatentPopupPriority
    {
        WeekAttendance,
        CRM,
        Max,
    }

    /// <summary>A popup that opens by itself as soon as `CanOpenPopup` allows it.</summary>
    public abstract class LatentPopupData
    {
        /// <summary>Whether the popup may open now. Asked in each frame while this popup is the next one.</summary>
        public abstract bool CanOpenPopup();

        /// <summary>
        /// True when nothing is left to show, or the player has seen it meanwhile. The popup then leaves its queue without being opened.
        /// </summary>
        public virtual bool IsOver => false;
        public abstract string GetPopupId();

        /// <summary>Fills the popup.</summary>
        public abstract void Initialize(UIPopupBase popup);
    }

    private readonly Queue<LatentPopupData>[] _latentPopupDatas = [new(), new()];
    private ELatentPopupPriority _currOpenLatentPopupPriority = ELatentPopupPriority.Max;
    private ComponentListenerHandleBase? _updateListener;
    private bool _locked;

    public void RegisterLatentPopup(ELatentPopupPriority priority, LatentPopupData data)
    {
        if (priority is < 0 or >= ELatentPopupPriority.Max)
            return;
        _latentPopupDatas[(int)priority].Enqueue(data);
        if (priority < _currOpenLatentPopupPriority)
            _locked = false;
    }

    public bool TryGetNextLatentPopupData(out ELatentPopupPriority priority, out LatentPopupData? data)
    {
        for (priority = 0; priority < ELatentPopupPriority.Max; priority++)
        {
            var waiting = _latentPopupDatas[(int)priority];
            while (waiting.TryPeek(out data) && data.IsOver)
                waiting.Dequeue();
            if (data is not null)
                return true;
        }
        data = null;
        return false;
    }

    public override void Start()
    {
        base.Start();
        _updateListener = UpdateManager.Instance.Add(CheckAndOpenLatentPopup);
    }

    public override void Restart()
    {
        _latentPopupDatas.ForEach(static queue => queue.Clear());
        _updateListener?.Clear();
        base.Restart();
    }

    public void CheckAndOpenLatentPopup()
    {
        if (
            _locked
            || !TryGetNextLatentPopupData(out var priority, out var data)
            || priority > _currOpenLatentPopupPriority
            || !data!.CanOpenPopup()
            || QuietMoment.IsCityThreatened
        )
            return;
        _latentPopupDatas[(int)priority].Dequeue();
        _currOpenLatentPopupPriority = priority;
        _locked = true;
        UIManager.Instance.HideAllPopups();
        Show(data).Forget();
    }

    private async Task Show(LatentPopupData data)
    {
        try
        {
            await UIManager.UntilClosed(UIManager.Instance.OpenPopupAsync<UIPopupBase>(data.GetPopupId(), data.Initialize));
        }
        finally
        {
            OnLatentPopupClosed();
        }
    }

    // Lets the next popup open. When none waits, shows the popups that were hidden.
    private void OnLatentPopupClosed()
    {
        _locked = false;
        _currOpenLatentPopupPriority = ELatentPopupPriority.Max;
        if (!TryGetNextLatentPopupData(out _, out _))
            UIManager.Instance.ShowOpenedPopups();
    }
}
