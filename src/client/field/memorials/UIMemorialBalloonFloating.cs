/*
 * Keeps the balloon matched to its memorial: `CheckActive` decides whether it shows, and
 * `UpdateProperty` which of its two pictures.
 */
namespace Verdanth;

/// <summary>The balloon over a memorial that can be dug out or restored. A tap on it opens the memorial's panel.</summary>
public sealed class UIMemorialBalloonFloating : UIFloatingTypeBase<MemorialPlace>
{
    [Required]
    private UIORVEKButton _btnBalloon;

    [Required]
    private SceneObject _goDiscoverable,
        _goRestorable;

    private FieldObjectMemorial? Data => Floatable?.MemorialObjectData;

    /// <summary>
    /// Without a memorial the state is null, which matches neither value, so the balloon stays
    /// hidden.
    /// </summary>
    protected override bool CheckActive() =>
        LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod)
        && Data?.State is EMemorialState.Excavatable or EMemorialState.Restorable;

    protected override void BindProperty(Lifetime until)
    {
        _btnBalloon.OnClick.Listen(until, () => FieldObjectTouchManager.Instance.SelectFieldObject(Data));
        // A state change can affect both picture and visibility: from `Excavatable` to
        // `Restorable` the picture switches, and on to `Restoring` the balloon goes away.
        Data?.OnUpdate.Listen(
            until,
            _ =>
            {
                UpdateProperty();
                UpdateActive();
            }
        );
    }

    protected override void UpdateProperty()
    {
        _goDiscoverable.Active = Data?.State == EMemorialState.Excavatable;
        _goRestorable.Active = Data?.State == EMemorialState.Restorable;
    }
}
