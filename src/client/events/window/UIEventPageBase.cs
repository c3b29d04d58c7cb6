using DataCenter;

namespace Verdanth;

/// <summary>
/// What all pages of events share: the head with name, banner and dates, and the help panel that fades over the page. A template may leave
/// out any of these widgets. When another page is chosen, this one is only hidden, and kept until the window closes.
/// </summary>
public abstract class UIEventPageBase : UIBase
{
    private const float FadeSeconds = 0.2f;

    // How long a page waits before it requests its numbers again.
    private const double RefreshSeconds = 5;

    private readonly AssetSlot<Sprite> _banner = new();
    private readonly TweenSlot _fade = new();

    private Label? _txtmEventName;
    private Label? _txtmSubName;
    private Label? _txtmExplain;
    private Label? _txtmInfoTitle;
    private Label? _txtmInfoScript;
    private UIORVEKText? _txtmStart;
    private UIORVEKText? _txtmEnd;
    private UIORVEKText? _txtmRemainTime;
    private Picture? _imgBanner;
    private UIORVEKButton? _btnInfo;
    private UIORVEKButton? _btnInfoBack;

    // Leads from the page to its scoreboard, or back.
    private UIORVEKButton? _btnSwitchPage;
    private AlphaGroup? _mainPanel;
    private AlphaGroup? _infoPanel;

    private Action? _closeParentAction;
    private Action? _switchPageAction;

    public EventData EventData { get; private set; } = null!;
    protected int EventScheduleTId => EventData.ScheduleTId;

    /// <summary>The window calls this before the page opens.</summary>
    public void SetData(EventData eventData, Action closeParent, Action switchPage)
    {
        EventData = eventData;
        _closeParentAction = closeParent;
        _switchPageAction = switchPage;
    }

    /// <summary>Called when the page is shown again after another one.</summary>
    public virtual void OnReactivationPage() { }

    /// <summary>Hides the help panel at once.</summary>
    public void ResetPage() => Fade(0, seconds: 0);

    protected void CloseUIPopup() => _closeParentAction?.Invoke();

    protected void SwitchPageInSameEvent() => _switchPageAction?.Invoke();

    /// <summary>
    /// Runs a shortcut, which leads the player to a place or window and closes what would hide it. An empty command does nothing.
    /// </summary>
    protected static void StartShortcut(string? command)
    {
        if (!string.IsNullOrWhiteSpace(command))
            ShortcutManager.Instance.StartShortcut(command);
    }

    // A template that is shown by itself, outside the window, has no event.
    protected sealed override void HandleInitialize()
    {
        base.HandleInitialize();
        if (EventData is not null)
            Fill();
    }

    /// <summary>Shows the event. Called once, when the page opens.</summary>
    protected virtual void Fill()
    {
        var row = EventData.DataNode;
        _txtmEventName.SetTextSafe(EventData.Name);
        _txtmInfoTitle.SetTextSafe(EventData.Name);
        _txtmSubName.SetTextSafe(StringTable.GetEventSubNameString(row.Id));
        _txtmInfoScript.SetTextSafe(StringTable.GetEventHelp_DescString(row.Id));
        _txtmExplain.OrNull()?.SetTextSafe(StringTable.GetEventExplainString(row.Id));
        _txtmStart.SetTimeTextSafe(EventData.StartDate);
        _txtmEnd.SetTimeTextSafe(EventData.EndDate);
        _txtmRemainTime.SetTimeTextSafe(EventData.EndDate);
        _imgBanner.OrNull()?.SetSpriteSafe(_banner.Get(row.ImagePath, Life));
        _btnInfo?.OnClick.Listen(_disposables, () => Fade(1, FadeSeconds));
        _btnInfoBack?.OnClick.Listen(_disposables, () => Fade(0, FadeSeconds));
        _btnSwitchPage?.OnClick.Listen(_disposables, SwitchPageInSameEvent);
    }

    /// <summary>
    /// Calls `request` every few seconds while the page is visible. For numbers that the server tells only when asked, such as points and
    /// ranks. The request should be sent as an automatic one.
    /// </summary>
    protected void KeepRequesting(Func<Task> request) =>
        _disposables.Run(async token =>
        {
            while (true)
            {
                await Wait.RealSeconds(RefreshSeconds, token);
                if (IsActive)
                    await request();
            }
        });

    // Fades to the help panel when `goal` is 1, and back to the page when it is 0.
    private void Fade(float goal, float seconds)
    {
        if (_mainPanel is not { } main || _infoPanel is not { } info)
            return;
        main.Touchable = goal == 0;
        info.Touchable = goal == 1;
        _fade.Kill();
        if (seconds == 0)
            Show(goal);
        else
            _fade.Start(() => Tween.Float(Life, () => info.Alpha, Show, goal, seconds));

        void Show(float share)
        {
            info.Alpha = share;
            info.Owner.Active = share > 0;
            main.Alpha = 1 - share;
        }
    }
}
