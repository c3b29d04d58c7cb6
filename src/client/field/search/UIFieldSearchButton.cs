namespace Verdanth;

/// <summary>
/// The button that opens the search panel. It is shown on the map of the player's own world, except at the farthest zoom.
/// </summary>
public sealed class UIFieldSearchButton : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, UIFieldSearchLayerPopup.Open);
        CameraManager.Instance.CurrentLodReactive.Subscribe(_disposables, _ => UpdateActive());
        // `CurrentLodReactive` tells of a new zoom level a little late. With this signal, the button appears and disappears at the same
        // time as the city's buttons.
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, _ => UpdateActive());
        UpdateActive();
    }

    private void UpdateActive()
    {
        var level = CameraManager.Instance.CurrentLod;
        Owner.Active = LODViewResource.IsFieldView(level) || LODViewResource.IsFieldMinimalizeView(level);
    }
}
