using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>On interface that belongs to a part of the game: hides its target while that is locked.</summary>
public class ContentsLockHandler : Component, IUIInitializable
{
    [Required]
    private EContentsType _contentsType;
    private SceneObject? _target;
    private bool _hideOnLock = true;

    public EContentsType ContentsType => _contentsType;
    public bool IsLocked { get; private set; }

    public virtual void OnInitializeComponent() => ContentsManager.Instance.RegisterContentsLockEventHandler(this);

    public virtual void OnDeinitializeComponent() => ContentsManager.Instance.UnregisterContentsLockEventHandler(this);

    internal void SetLocked(bool isLocked)
    {
        IsLocked = isLocked;
        if (isLocked)
            HandleContentsLocked();
        else
            HandleContentsUnlocked();
    }

    protected virtual void HandleContentsLocked()
    {
        if (_hideOnLock)
            _target.SetActiveSafe(false);
    }

    protected virtual void HandleContentsUnlocked() => _target.SetActiveSafe(true);

    // Whoever switched all of it on did not mean what is locked.
    protected override void OnActivated()
    {
        if (IsLocked)
            HandleContentsLocked();
    }

    // For one that stands in no interface that opens and closes.
    protected override void OnFirstFrame() => OnInitializeComponent();

    protected override void OnDestroyed() => OnDeinitializeComponent();
}

/// <summary>A button that stays while its part of the game is locked, and says when that opens.</summary>
public sealed class ButtonContentsLockHandler : ContentsLockHandler
{
    [Required]
    private UIORVEKButton _button = null!;

    public Action<ButtonContentsLockHandler>? OnButtonClickedWhenContentsUnLocked { get; set; }

    protected override void OnCreated() =>
        _button.OnClick.Listen(
            Life,
            () =>
            {
                if (IsLocked)
                    ContentsManager.ShowContentsLockToast(ContentsType);
                else
                    OnButtonClickedWhenContentsUnLocked?.Invoke(this);
            }
        );
}
