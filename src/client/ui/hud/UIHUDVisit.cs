/*
 * Sets its parts from three inputs: the camera's level of detail, the city in view and the
 * simplification options. `OnChangeLOD` and `OnViewCityChanged` each handle one camera stream, and
 * both end in `UpdateHUDSimple`, which decides from `_isOtherCity` and the option whether the
 * switch for simplified graphics is shown.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The main screen while the player visits another world: the name of that world, and the way home.</summary>
public sealed class UIHUDVisit : UIScene
{
    private UIORVEKButton? _returnButton,
        _worldVisitButton;
    private SceneObject? _miniMap;
    private Label? _visitServerText;
    private UIHUDSimple? _hudSimple;
    /// <summary>
    /// `_isFilterView` holds the result for the previous level, so that a change can be told from a
    /// repeat.
    /// </summary>
    private bool _isOtherCity,
        _isFilterView;

    private static CameraManager Camera => CameraManager.Instance;
    private static SocialServerManager Worlds => SocialServerManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Camera.CurrentViewCity.Skip(1).Subscribe(_disposables, OnViewCityChanged);
        Camera.CurrentLodReactive.Subscribe(_disposables, OnChangeLOD);
        Worlds.CurrentWorldId.Subscribe(
            _disposables,
            id => _visitServerText.SetTextSafe(StringUtil.FormatUI("DifferentWorldVisitInfoTitle", WorldUtil.WorldIdToString(id, false)))
        );
        Options.SubscribeSimplificationUIActivator(_ => UpdateHUDSimple()).EndWith(_disposables);
        _returnButton?.OnClick.Listen(_disposables, static () => Worlds.ReturnWorld());
        _worldVisitButton?.OnClick.Listen(_disposables, static () => UIMainMenu.OpenWorldList().Forget());
        // Puts the map and the button in the right state from the start. A repeated level does no
        // harm, since the animation plays only on a change.
        OnChangeLOD(Camera.CurrentLod);
    }

    private void OnChangeLOD(ELevelOfDetail level)
    {
        var isFilterView = LODViewResource.IsFilterView(level);
        // Must be compared before the field is overwritten below. Moving between two levels that
        // are both filter views plays nothing.
        if (isFilterView != _isFilterView)
            PlayAnim(isFilterView ? "FilterViewLayerOn" : "FilterViewLayerOff").Forget();
        _isFilterView = isFilterView;
        _miniMap.SetActiveSafe(isFilterView);
        _worldVisitButton.SetActiveSafe(isFilterView);
        UpdateHUDSimple();
    }

    private void OnViewCityChanged(IViewedCity? city)
    {
        // False for the player's own city and also for null, so `city` can't be null where its
        // owner's name is read below.
        _isOtherCity = city is { IsMine: false };
        // The name of the city that the camera has left may still be shown, or wait for its turn.
        UIToastManager.Instance.CloseToast("CamearNotice_MyCityView");
        if (_isOtherCity)
            UIToastManager.Instance.ShowToast(
                "CamearNotice_MyCityView",
                StringUtil.FormatUI("Village_AnotherPlayer_Title", Markup.Literal(city!.OwnerName))
            );
        UpdateHUDSimple();
    }

    private void UpdateHUDSimple()
    {
        _hudSimple.SetActiveSafe(Options.IsShowSimplificationUI && !_isOtherCity);
        // Refreshed even while the switch is hidden, so its check box matches the option when it
        // appears.
        _hudSimple.OrNull()?.UpdateSimple();
    }
}
