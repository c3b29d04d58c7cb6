using Engine;

namespace Verdanth;

/// <summary>The main screen's way to the search. It is there while the player looks at the map of the own world.</summary>
public sealed class UIFieldSearchButton : UIWidget
{
    [Required]
    private UIORVEKButton _button = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, UIFieldSearchLayerPopup.Open);
        CameraManager.Instance.CurrentLodReactive.Subscribe(_disposables, _ => UpdateActive());
        // At once where the city's buttons come or go.
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, _ => UpdateActive());
        UpdateActive();
    }

    private void UpdateActive()
    {
        var level = CameraManager.Instance.CurrentLod;
        Owner.Active = LODViewResource.IsFieldView(level) || LODViewResource.IsFieldMinimalizeView(level);
    }
}
