using Engine;

namespace Verdanth;

/// <summary>The two sides of a window: what is done there, and what there is to know about it. It opens on the first.</summary>
public sealed class UIPanelSwitch : UIWidget
{
    [Required]
    private SceneObject _mainPanel = null!;

    [Required]
    private SceneObject _infoPanel = null!;

    [Required]
    private UIORVEKButton _infoButton = null!;

    [Required]
    private UIORVEKButton _backButton = null!;

    /// <summary>The second side is about to be seen: the time to fill it.</summary>
    public Signal OnInfoOpening { get; } = new();

    public bool IsInfoShown => _infoPanel.Active;

    public void ShowMain() => Turn(toInfo: false);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _infoButton.OnClick.Listen(_disposables, () => Turn(!IsInfoShown));
        _backButton.OnClick.Listen(_disposables, ShowMain);
        ShowMain();
    }

    private void Turn(bool toInfo)
    {
        if (toInfo)
            OnInfoOpening.Raise();
        _mainPanel.Active = !toInfo;
        _infoPanel.Active = toInfo;
    }
}
