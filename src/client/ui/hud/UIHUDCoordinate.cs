using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Shows the coordinates that the camera looks at, opens the search for others, and switches between the city and the map.
/// </summary>
public sealed class UIHUDCoordinate : UIWidget
{
    private UIORVEKButton? _btnSearch,
        _btnSwitchView;
    private Label? _txtmCoordinate,
        _word;
    private Picture? _destination;
    private Sprite? _toMap,
        _toCity;

    private static CameraManager Camera => CameraManager.Instance;

    private static bool IsInCity => LODViewResource.IsVillageView(Camera.CurrentLod);

    public void UpdateScreenCoordinate() =>
        _txtmCoordinate.SetTextSafe(
            Camera.ViewPointOnField.ToCoordinateStringWithServer(SocialServerManager.Instance.CurrentWorldId.Value)
        );

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Camera.OnCameraMovedAfterSetCamera.Listen(_disposables, UpdateScreenCoordinate);
        Camera.CurrentLodReactive.Subscribe(_disposables, _ => UpdateView());
        Camera.CurrentViewCity.Subscribe(_disposables, _ => UpdateView());
        SocialServerManager.Instance.CurrentWorldId.Skip(1).Subscribe(_disposables, _ => UpdateScreenCoordinate());
        _btnSearch?.OnClick.Listen(
            _disposables,
            static () => UIManager.Instance.OpenLayerPopupAsync<UICoordinateSearchLayerPopup>("UICoordinateSearchLayerPopup")
        );
        _btnSwitchView?.OnClick.Listen(_disposables, SwitchView);
        _btnSwitchView?.OnPointed.Listen(_disposables, PrepareOtherView);
        UpdateView();
    }

    private void UpdateView()
    {
        UpdateScreenCoordinate();
        // At the nearest zoom level the whole screen is one place on the map, so a word is shown instead of the coordinates.
        var showsPlace = Camera.CurrentLod > ELevelOfDetail.LOD1;
        _txtmCoordinate.SetActiveSafe(showsPlace);
        _word.SetActiveSafe(!showsPlace);
        _destination.SetSpriteSafe(IsInCity ? _toMap : _toCity);
        if (_btnSwitchView.IsAlive())
            _btnSwitchView.Text = StringTable.GetUIString(IsInCity ? "HUD_WorldMap" : "HUD_MyCity");
    }

    private static void PrepareOtherView()
    {
        if (IsInCity)
            ViewPictures.ExpectNearMap(CameraManager.Instance.ViewPointOnField);
        else
            ViewPictures.ExpectCity();
    }

    // Switches between the city and the map around it. Closes panels first: one that belongs to the city is of no use on the map, nor the
    // other way round.
    private static void SwitchView()
    {
        UIManager.Instance.CloseLayerPopup();
        CameraSettingResource.Instance.TryCameraAction(IsInCity ? CameraActionTargetType.Field : CameraActionTargetType.MyVillage).Forget();
    }
}
