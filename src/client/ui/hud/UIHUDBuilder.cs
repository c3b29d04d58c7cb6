/*
 * Fills one row of the builder list: UIHUDBuildQueue passes SetData a BuildInfo at each refresh,
 * and a tap acts on the latest one.
 */
using Engine;

namespace Verdanth;

/// One builder: a tap goes to his work, or finds him some.
public sealed class UIHUDBuilder : UIWidget
{
    private BuildInfo? _info;
    private Label? _status;
    private UITimerSlider? _timer;
    private UIORVEKButton? _button;

    public void SetData(BuildInfo info)
    {
        _info = info;
        _status.SetTextSafe(BuildManager.Instance.GetStatus(info.QueueIndex));
        _timer.SetActiveSafe(info.UnderConstruction);
        _timer.OrNull()?.SetData(info.Job);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClickAddListenerSafe(OnClicked).EndWith(_disposables);
    }

    private void OnClicked()
    {
        // Before the first SetData, for an idle builder, or when GetMyBuilding returns null, there
        // is nothing to focus on, so the popup opens.
        if (_info is { UnderConstruction: true } && VillageManager.Instance.GetMyBuilding(_info.BuildingObjectId) is { } building) CameraManager.Instance.FocusTo(building).Forget();
        else ConstructionManager.Instance.OpenBuildingCenterPopup();
    }
}
