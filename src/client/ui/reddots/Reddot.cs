using DataCenter;

namespace Verdanth;

/// <summary>
/// A badge with a number, which is hidden while there is nothing to count. It is red while some of that is new to the player. A click on
/// the button or tab that has the badge marks everything as seen, and the badge gets its quiet look.
/// </summary>
public sealed class Reddot : Component, IUIInitializable
{
    private string _reddotBindingId = "";
    private ReddotHandler? _reddotHandler;
    private Label? _countText;
    private Sprite? _newLook;

    // The look while nothing is new; null for a badge that always looks the same.
    private Sprite? _quietLook;

    /// <summary>What the badge counts: a handler that was set by code, or else the one that the template names.</summary>
    public ReddotHandler? Handler => _reddotHandler ?? (_reddotBindingId.Length > 0 ? ReddotResource.Find(_reddotBindingId) : null);

    /// <summary>Whether `IsManualValue` decides if the badge is shown, whatever is counted.</summary>
    public bool IsManual;
    public bool IsManualValue;

    public void SetManualValue(bool isShown)
    {
        (IsManual, IsManualValue) = (true, isShown);
        Show(0);
    }

    /// <summary>Sets what the badge counts. With null it counts what the template names, if anything.</summary>
    public void UpdateReddotBinding(ReddotHandler? handler)
    {
        if (handler is not null && handler == _reddotHandler && handler.ActivationTag == _reddotHandler.ActivationTag)
            return;
        ReddotManager.Instance.UnregisterReddot(this);
        _reddotHandler = handler;
        Show(0);
        Begin();
    }

    /// <summary>Hides the badge until it has been counted anew.</summary>
    public void ForceRefresh()
    {
        Show(0);
        if (Handler is { } handler)
            ReddotManager.Instance.Refresh(handler.ActivationTag);
    }

    public void UpdateValue(int value, bool isNew)
    {
        // What arrives while the tab's page is open counts as seen.
        if (isNew && _quietLook is not null && FindAbove<Toggle>() is { IsOn: true, IsActive: true })
        {
            ReddotManager.Instance.See(this);
            return;
        }
        if (_quietLook is not null && Find<Picture>() is { } picture)
        {
            _newLook ??= picture.Sprite;
            picture.Sprite = isNew ? _newLook : _quietLook;
        }
        Show(Math.Min(value, EGeneralSetting.CountRedDot_Ellipsis.GetNodeValue()));
    }

    public void OnInitializeComponent() => Begin();

    public void OnDeinitializeComponent() => ReddotManager.Instance.UnregisterReddot(this);

    protected override void OnCreated()
    {
        if (_quietLook is null)
            return;
        if (FindAbove<Toggle>() is { } tab)
            tab.Changed.Listen(Life, See);
        else
            FindAbove<UIORVEKButton>()?.OnClick.Listen(Life, () => See(true));

        void See(bool isOpen)
        {
            if (isOpen)
                ReddotManager.Instance.See(this);
        }
    }

    // Registers a badge that is outside any UIBase, where nothing calls `OnInitializeComponent`.
    protected override void OnFirstFrame() => Begin();

    protected override void OnDestroyed() => OnDeinitializeComponent();

    private void Begin()
    {
        if (ReddotManager.Instance.RegisterReddot(this) || IsManual)
            ForceRefresh();
    }

    private void Show(int count)
    {
        if (IsManual)
            count = IsManualValue ? 1 : 0;
        Owner.Active = count != 0;
        if (count != 0)
            _countText.SetTextSafe(((long)count).ToThousandSeperated());
    }
}
