using Engine;

namespace Verdanth;

/// <summary>The button that opens the search panel. It is shown while the player looks at the map of the player's own world.</summary>
public sealed class UIFieldSearchButton : UIWidget
{
    [Required]
    private UIORVEKButton _button = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, UIFieldSearchLayerPopup.Open);
        CameraManager.Instance.CurrentLodReactive.Subscribe(_disposables, _ => UpdateActive());
        // This signal is used instead of `CurrentLodReactive`, which changes a little later. So the button appears and disappears at the
        // same time as the city's buttons.
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, _ => UpdateActive());
        UpdateActive();
    }

    private void UpdateActive()
    {
        var level = CameraManager.Instance.CurrentLod;
        Owner.Active = LODViewResource.IsFieldView(level) || LODViewResource.IsFieldMinimalizeView(level);
    }
}
