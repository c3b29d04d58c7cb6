using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

// Lets the player choose and place new buildings and decorations, and asks the server for them.
public sealed partial class ConstructionManager
{
    // How many rows of cells, down the screen, are searched for a free cell for a decoration.
    private const int SearchedRows = 10;

    private bool _bConstructionMode;

    // The cell of the road's last piece, to continue in the same direction. Null until the first piece is placed.
    private GridPosition? _beforeRoadConstrucionIndex;

    // The new building or decoration that the server is being asked for; null for none. Until the answer it can neither be moved nor
    // cancelled.
    private VillageObject? _creating;

    /// <summary>False while the server is asked for a new building.</summary>
    public bool FinishConstruction => _creating is null;

    /// <summary>Whether the server is being asked for this new building.</summary>
    public bool IsBeingCreated(VillageObject preview) => preview == _creating;

    /// <summary>Lets the player place something new. Removes what was being placed before.</summary>
    public bool EnterConstructionMode()
    {
        DeleteNonProgressBuilding();
        _bConstructionMode = true;
        return true;
    }

    public void ExitConstructionMode() => _bConstructionMode = false;

    /// <summary>
    /// Shows a new building for the player to place. Without `position` it appears between the city's middle and the screen's middle.
    /// </summary>
    public void CreateTemporaryBuilding(int templateId, System.Numerics.Vector3? position = null)
    {
        if (!_bConstructionMode || Tiler is not { } tiler)
            return;
        var inView = System.Numerics.Vector3.Lerp(tiler.Owner.Position, CameraManager.Instance.GetScreenCenterFieldPosition(), 0.5f);
        Prepare(tiler.CreateTemporaryBuilding(templateId, position ?? inView));
    }

    /// <summary>
    /// Shows a new decoration for the player to place. Without `position` it appears in front of what stands in the screen's middle, since
    /// a larger building would hide it.
    /// </summary>
    public void CreateTemporaryDecoration(int templateId, System.Numerics.Vector3? position = null)
    {
        if (!_bConstructionMode || Tiler is not { } tiler)
            return;
        _beforeRoadConstrucionIndex = null;
        Prepare(
            tiler.CreateTemporaryDecoration(templateId, position ?? FrontOf(tiler, CameraManager.Instance.GetScreenCenterFieldPosition()))
        );
    }

    // Returns `middle` if its cell is free. Otherwise returns the second free place in front of it, since what stands at `middle` covers
    // most of the first one.
    private static System.Numerics.Vector3 FrontOf(BuildingTiler tiler, System.Numerics.Vector3 middle)
    {
        System.Numerics.Vector3? first = null;
        for (var row = 0; row < SearchedRows; row++)
        {
            var place = middle - new System.Numerics.Vector3(0, 2 * GridPosition.HeightCriterion * row, 0);
            var (_, x, y) = tiler.SnapWorldPosition(place);
            if (tiler.IsOccupied(new GridPosition(x, y)))
                continue;
            if (row == 0 || first is not null)
                return place;
            first = place;
        }
        return first ?? middle;
    }

    private void Prepare(VillageObject? one)
    {
        if (one is null)
            return;
        one.ReverseSelector();
        one.ReverseMover();
        Tiler?.ForgetGrip();
        OnPrepareTemporary.OnNext(one);
        ExitConstructionMode();
    }

    /// <summary>Asks the server for the new building or decoration, at the place where it is now.</summary>
    public void OnBuildConfirmBtnClicked()
    {
        if (_creating is not null || Tiler is not { SelectedVillageObject: { IsTemporaryBuilding: true } one } tiler)
            return;
        if (tiler.IsSelectedBuildingOverlapped())
            UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
        else if (one is Decoration decoration)
            Create(tiler, decoration).Forget();
        else if (!BuildManager.Instance.CanConstruct())
            OpenBuildingCenterPopup(one);
        else
            Create(tiler, one).Forget();
    }

    /// <summary>
    /// Removes what is being placed. Called by the cancel button and by Escape, and whenever something else comes first: the map, another
    /// screen, a building that the game selects.
    /// </summary>
    public void OnBuildCancelBtnClicked()
    {
        ExitConstructionMode();
        DeleteNonProgressBuilding();
    }

    private async Task<bool> Create(BuildingTiler tiler, VillageObject building)
    {
        _creating = building;
        EResultCS? result;
        try
        {
            result = await RequestCreate(building, building.GetMoveGridPosition());
        }
        finally
        {
            _creating = null;
        }
        ExitConstructionMode();
        if (!tiler.IsAlive())
            return false;
        if (result != EResultCS.Success)
        {
            // The general handling of refusals has told the player why.
            tiler.RemoveTemporaryVillageObject(building);
            return false;
        }
        OnCreateConfirmTemporary.OnNext(building);
        if (tiler.SelectedVillageObject == building)
            tiler.UnselectBuilding();
        return true;
    }

    // Returns null when the server does not answer.
    private static async Task<EResultCS?> RequestCreate(VillageObject one, GridPosition place)
    {
        if (one.IsDeco)
        {
            var decoration = new CS_DECORATION_CREATE { templateId = one.TemplateId, posIndex = place.Index };
            return (await NetworkManager.Instance.Send<SC_DECORATION_CREATE>(decoration))?.result;
        }
        var building = new CS_BUILDING_CREATE
        {
            templateId = one.TemplateId,
            x = place.X,
            y = place.Y,
        };
        return (await NetworkManager.Instance.Send<SC_BUILDING_CREATE>(building))?.result;
    }

    private async Task Create(BuildingTiler tiler, Decoration decoration)
    {
        var (data, place, stored) = (decoration.Data, decoration.GetMoveGridPosition(), decoration.Data.SaveCount);
        if (!await Create(tiler, (VillageObject)decoration))
            return;
        UIToastManager.Instance.ShowToast(
            "SuccessBuildingDeco",
            StringUtil.SafeFormat(StringTable.GetUIToastTextString("SuccessBuildingDeco"), data.Name)
        );
        if (data.IsRoad)
            ReConstructionRoad(tiler, data, place, stored);
    }

    // Shows the next piece of road for the player to place, straight on if there is room. Does nothing when the last stored piece was used:
    // the next one would cost something.
    private void ReConstructionRoad(BuildingTiler tiler, VillageDecorationData road, GridPosition last, int storedBefore)
    {
        var before = _beforeRoadConstrucionIndex;
        _beforeRoadConstrucionIndex = last;
        if (storedBefore > 0 && road.SaveCount == 0 || !road.CanConstruct || tiler.SelectedVillageObject is not null)
            return;
        List<Vector2Int> ways = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1)];
        var way = before is { } from ? new Vector2Int(last.X - from.X, last.Y - from.Y) : default;
        if (Math.Abs(way.X) + Math.Abs(way.Y) == 1)
            ways.Insert(0, way);
        foreach (var next in ways.Select(way => last + way))
        {
            if (tiler.IsOccupied(next))
                continue;
            Prepare(tiler.CreateTemporaryDecoration(road.TemplateId, next.X, next.Y));
            return;
        }
    }

    private void DeleteNonProgressBuilding()
    {
        if (Tiler is not { } tiler)
            return;
        foreach (var one in tiler.ModelVillageObjects.ToArray())
            if (one != _creating)
                tiler.RemoveTemporaryVillageObject(one);
    }
}
