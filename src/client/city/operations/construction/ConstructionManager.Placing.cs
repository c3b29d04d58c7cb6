using ClientNetwork;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

// New buildings: chosen, placed on the city's ground, and asked for.
public sealed partial class ConstructionManager
{
    private bool _bConstructionMode;

    // What the server is asked for right now: it can neither be moved nor given up until the answer.
    private VillageObject? _creating;

    /// False while the server is asked for a new building.
    public bool FinishConstruction => _creating is null;

    /// The player may place something new now.
    public bool EnterConstructionMode()
    {
        DeleteNonProgressBuilding();
        return _bConstructionMode = true;
    }

    public void ExitConstructionMode() => _bConstructionMode = false;

    /// Puts a building of that kind into the player's hands, in the middle of the screen unless a place is given.
    public void CreateTemporaryBuilding(int templateId, System.Numerics.Vector3? position = null)
    {
        if (!_bConstructionMode || Tiler is not { } tiler) return;
        var building = tiler.CreateTemporaryBuilding(templateId, position ?? CameraManager.Instance.GetScreenCenterFieldPosition());
        building.ReverseSelector();
        building.ReverseMover();
        OnPrepareTemporary.OnNext(building);
        ExitConstructionMode();
    }

    /// The player wants it where it is now.
    public void OnBuildConfirmBtnClicked()
    {
        if (_creating is not null || Tiler is not { SelectedVillageObject: Building { IsTemporaryBuilding: true } building } tiler) return;
        if (tiler.IsSelectedBuildingOverlapped()) UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
        else if (!BuildManager.Instance.CanConstruct()) OpenBuildingCenterPopup(building.BuildingType);
        else Create(tiler, building).Forget();
    }

    public void OnBuildCancelBtnClicked()
    {
        ExitConstructionMode();
        DeleteNonProgressBuilding();
    }

    private async Task Create(BuildingTiler tiler, Building building)
    {
        var place = building.GetMoveGridPosition();
        _creating = building;
        SC_BUILDING_CREATE? reply;
        try { reply = await NetworkManager.Instance.Send<SC_BUILDING_CREATE>(new CS_BUILDING_CREATE { templateId = building.TemplateId, x = place.X, y = place.Y }); }
        finally { _creating = null; }
        ExitConstructionMode();
        if (!tiler.IsAlive()) return;
        if (reply?.result != EResultCS.Success)
        {
            // The player hears why from the general answer to refusals.
            tiler.RemoveTemporaryVillageObject(building);
            return;
        }
        OnCreateConfirmTemporary.OnNext(building);
        if (tiler.SelectedVillageObject == building) tiler.UnselectBuilding();
    }

    private void DeleteNonProgressBuilding()
    {
        if (Tiler is not { } tiler) return;
        foreach (var one in tiler.ModelVillageObjects.ToArray())
            if (one != _creating) tiler.RemoveTemporaryVillageObject(one);
    }
}
