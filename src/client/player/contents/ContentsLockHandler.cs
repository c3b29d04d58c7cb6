using DataCenter;

namespace Verdanth;

/// <summary>Hides `_target` while a part of the game is locked. Belongs on the interface of that part.</summary>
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

    // Hides `_target` again when this object is shown while the part is locked: `_target` is often this object itself.
    protected override void OnActivated()
    {
        if (IsLocked)
            HandleContentsLocked();
    }

    // A window calls `OnInitializeComponent` when it opens. An object outside of any window has to call it by itself.
    protected override void OnFirstFrame() => OnInitializeComponent();

    protected override void OnDestroyed() => OnDeinitializeComponent();
}

/// <summary>
/// A button that can be seen while its part of the game is locked. A click then tells which level of the temple opens that part.
/// </summary>
public sealed class ButtonContentsLockHandler : ContentsLockHandler
{
    [Required]
    private UIORVEKButton _button;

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
