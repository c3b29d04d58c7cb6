namespace Verdanth;

/// <summary>
/// Switches a window between its main side, where something is done, and its information side. The window opens on the main side.
/// </summary>
public sealed class UIPanelSwitch : UIWidget
{
    [Required]
    private SceneObject _mainPanel;

    [Required]
    private SceneObject _infoPanel;

    [Required]
    private UIORVEKButton _infoButton;

    [Required]
    private UIORVEKButton _backButton;

    /// <summary>Raised before the information side is shown, so that the window can fill it.</summary>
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
