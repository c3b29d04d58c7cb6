using System.Globalization;
using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Goes to a place of the map by its numbers, in another world too.</summary>
public sealed class UICoordinateSearchLayerPopup : UILayerPopupBase
{
    private SceneObject? _serverObject;

    [Required]
    private TextField _serverInputField = null!;

    [Required]
    private TextField _xInputField = null!;

    [Required]
    private TextField _yInputField = null!;
    private UIORVEKButton? _searchBtn;
    private float _x,
        _y;

    private static SocialServerManager Worlds => SocialServerManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _searchBtn.OnClickAddListenerSafe(() => Search().Forget()).EndWith(_disposables);
        _serverObject.SetActiveSafe(!ContentsHelper.IsLocked(EContentsKey.WorldVisit));
        _serverInputField.Text = WorldUtil.WorldIdToString(Worlds.CurrentWorldId.Value, false);
        _x = _y = 0;
        Follow(_xInputField, value => _x = value, () => _x);
        Follow(_yInputField, value => _y = value, () => _y);
    }

    // What is no number leaves the old one.
    private void Follow(TextField field, Action<float> set, Func<float> get)
    {
        field.Text = Written(get());
        field.Ended.Listen(
            _disposables,
            text =>
            {
                if (Util.TryParse<float>(text, out var value) && float.IsFinite(value))
                    set(Math.Clamp(value, 0, WorldUtil.WorldSize));
                field.Text = Written(get());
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
        // A season's worlds are not in the list.
        if (world <= WorldUtil.LastKingdom && await Worlds.UpdateServerList() && Worlds.ServerList.All(one => one.ServerId != world))
        {
            UIToastManager.Instance.ShowToast("ServerError_FailedInvalidServerId");
            return;
        }
        // The sea's corner is where the fields begin, and no place to see.
        Worlds.StartVisitServer(world, place == Vector2.Zero ? null : place);
        Close();
    }

    // The pin stays until the player touches the map.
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

    private static string Written(float value) => value.ToString(CultureInfo.CurrentCulture);
}
