using System.Globalization;
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Moves the camera to coordinates that the player types. If these are in another world, a visit to that world begins.</summary>
public sealed class UICoordinateSearchLayerPopup : UILayerPopupBase
{
    private SceneObject? _serverObject;

    [Required]
    private TextField _serverInputField;

    [Required]
    private TextField _xInputField;

    [Required]
    private TextField _yInputField;
    private UIORVEKButton? _searchBtn;
    private float _x,
        _y;

    private static SocialServerManager Worlds => SocialServerManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _searchBtn?.OnClick.Listen(_disposables, () => Search().Forget());
        _serverObject.SetActiveSafe(!ContentsHelper.IsLocked(EContentsKey.WorldVisit));
        _serverInputField.Text = WorldUtil.WorldIdToString(Worlds.CurrentWorldId.Value, false);
        _x = _y = 0;
        BindField(_xInputField, value => _x = value, () => _x);
        BindField(_yInputField, value => _y = value, () => _y);
        foreach (var field in (TextField[])[_serverInputField, _xInputField, _yInputField])
            field.Submitted.Listen(_disposables, _ => Search().Forget());
    }

    // Connects a text field with a number. If the player types something else than a number, the field shows the old one again.
    private void BindField(TextField field, Action<float> set, Func<float> get)
    {
        field.Text = ToText(get());
        field.Ended.Listen(
            _disposables,
            text =>
            {
                if (Util.TryParse<float>(text, out var value) && float.IsFinite(value))
                    set(Math.Clamp(value, 0, WorldUtil.WorldSize));
                field.Text = ToText(get());
            }
        );
    }

    private async Task Search()
    {
        if (!WorldUtil.TryGetWorldStringToId(_serverInputField.Text, out var world))
        {
            UIToastManager.Instance.ShowToast("ServerError_FailedInvalidServerId");
            return;
        }
        var place = new Vector2(_x, _y);
        if (world == Worlds.CurrentWorldId.Value)
        {
            await CameraSettingResource.Instance.TryCameraAction(
                CameraActionTargetType.CoordinateSearch,
                CameraSettingResource.CameraActionAdditionalParam.Create(new Vector3(place, 0))
            );
            MarkPlace(place);
            return;
        }
        // The server list is not asked for a season's worlds, since they are not in it.
        if (world <= WorldUtil.LastKingdom && await Worlds.UpdateServerList() && Worlds.ServerList.All(one => one.ServerId != world))
        {
            UIToastManager.Instance.ShowToast("ServerError_FailedInvalidServerId");
            return;
        }
        // The fields show 0 0 until the player types something, and nothing but sea is there. So 0 0 means the usual place for a visit to
        // begin.
        Worlds.StartVisitServer(world, place == Vector2.Zero ? null : place);
        Close();
    }

    // Shows a pin at that place until the player's next input.
    private static void MarkPlace(Vector2 place)
    {
        var pin = new Lifetime().EndWith(IndicatorManager.Instance.Life);
        IndicatorManager.Instance.ShowFieldSelectorPin(place);
        CameraManager.Instance.OnCameraZoomedAfterSetCamera.Listen(pin, () => IndicatorManager.Instance.SetFieldSelectorPinPosition(place));
        CameraManager.Instance.OnCameraMovedAfterSetCamera.Listen(pin, () => IndicatorManager.Instance.SetFieldSelectorPinPosition(place));
        NewInputManager.Instance.OnInputHappened.Listen(
            pin,
            () =>
            {
                pin.Dispose();
                IndicatorManager.Instance.HideFieldSelectorPin();
            }
        );
    }

    private static string ToText(float value) => value.ToString(CultureInfo.CurrentCulture);
}
