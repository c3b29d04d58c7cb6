using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A badge with a number, on an object of its own, which is off while there is nothing to count. It is red while some of that is news: a
/// tap on the button or the tab that bears it shows the player what there is, and what is left is told quietly.
/// </summary>
public sealed class Reddot : Component, IUIInitializable
{
    private string _reddotBindingId = "";
    private ReddotHandler? _reddotHandler;
    private Label? _countText;
    private Sprite? _newLook;

    // Without one it always looks the same.
    private Sprite? _quietLook;

    /// <summary>Its own handler, or the one that its template names.</summary>
    public ReddotHandler? Handler => _reddotHandler ?? (_reddotBindingId.Length > 0 ? ReddotResource.Find(_reddotBindingId) : null);

    /// <summary>Shown or not as `IsManualValue` says, whatever is counted.</summary>
    public bool IsManual;
    public bool IsManualValue;

    public void SetManualValue(bool isShown)
    {
        (IsManual, IsManualValue) = (true, isShown);
        Show(0);
    }

    /// <summary>Counts something else from now on; null counts nothing.</summary>
    public void UpdateReddotBinding(ReddotHandler? handler)
    {
        if (handler is not null && handler == _reddotHandler && handler.ActivationTag == _reddotHandler.ActivationTag)
            return;
        ReddotManager.Instance.UnregisterReddot(this);
        _reddotHandler = handler;
        Show(0);
        Begin();
    }

    /// <summary>Hidden until it has been counted anew.</summary>
    public void ForceRefresh()
    {
        Show(0);
        if (Handler is { } handler)
            ReddotManager.Instance.Refresh(handler.ActivationTag);
    }

    public void UpdateValue(int value, bool isNew)
    {
        // What comes while its page is open is seen there.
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

    // For one that stands in no interface that opens and closes.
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
