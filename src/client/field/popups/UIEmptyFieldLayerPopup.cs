using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What can be done at an empty place of the map.</summary>
public sealed class UIEmptyFieldLayerPopup : UIDirectionPopupBase
{
    [Required]
    private Label _coordinates = null!;

    [Required]
    private UIORVEKButton _marchButton = null!;
    private Vector2 _worldPosition;

    /// <summary>The marked circle around the place.</summary>
    public static float Radius => EGeneralSetting.RadiusEmptyField.GetNodeValue();

    /// <summary>Ends when the panel is closed.</summary>
    public static Task Open(Vector2 place)
    {
        var closed = new Completion<bool>();
        UIManager
            .Instance.OpenLayerPopupAsync<UIEmptyFieldLayerPopup>(
                "UIEmptyFieldLayerPopup",
                popup =>
                {
                    popup.SetTargetPosition(place);
                    popup.ClosedEvent.Subscribe(_ => closed.Complete(true));
                }
            )
            .Subscribe(popup =>
            {
                if (popup is null)
                    closed.Complete(false);
            });
        return closed.Task;
    }

    public void SetTargetPosition(Vector2 worldPosition)
    {
        _worldPosition = worldPosition;
        SetPoint(new Vector3(worldPosition, 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        IndicatorManager.Instance.ShowFieldSelectorPin(_worldPosition);
        _coordinates.Text = _worldPosition.ToCoordinateString();
        // The same as dropping the own city there.
        _marchButton.OnClick.Listen(_disposables, () => MyCharacterContextManager.Instance.MyCityData?.OnDropTo(_worldPosition));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        IndicatorManager.Instance?.HideFieldSelectorPin();
    }

    protected override void Follow()
    {
        StayBeside(_worldPosition, Radius);
        IndicatorManager.Instance.SetFieldSelectorPinPosition(_worldPosition);
    }
}
