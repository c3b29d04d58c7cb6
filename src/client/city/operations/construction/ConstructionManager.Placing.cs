using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

// New buildings and decorations: chosen, placed on the city's ground, and asked for.
public sealed partial class ConstructionManager
{
    // So many rows down the screen a decoration looks for a place that can be seen.
    private const int FrontRows = 10;

    private bool _bConstructionMode;

    // Where the last piece of road was put: the next one goes on from there.
    private GridPosition? _beforeRoadConstrucionIndex;

    // What the server is asked for right now: it can neither be moved nor given up until the answer.
    private VillageObject? _creating;

    /// <summary>False while the server is asked for a new building.</summary>
    public bool FinishConstruction => _creating is null;

    /// <summary>The server is being asked for this preview, at the place where it stands.</summary>
    public bool IsBeingCreated(VillageObject preview) => preview == _creating;

    /// <summary>The player may place something new now.</summary>
    public bool EnterConstructionMode()
    {
        DeleteNonProgressBuilding();
        _bConstructionMode = true;
        return true;
    }

    public void ExitConstructionMode() => _bConstructionMode = false;

    /// <summary>Puts a building of that kind into the player's hands, between the middles of screen and city unless a place is given.</summary>
    public void CreateTemporaryBuilding(int templateId, System.Numerics.Vector3? position = null)
    {
        if (!_bConstructionMode || Tiler is not { } tiler)
            return;
        var inView = System.Numerics.Vector3.Lerp(tiler.Owner.Position, CameraManager.Instance.GetScreenCenterFieldPosition(), 0.5f);
        Prepare(tiler.CreateTemporaryBuilding(templateId, position ?? inView));
    }

    /// <summary>The same for a decoration. It is small: what stands in the middle would hide it, so it comes in front of that.</summary>
    public void CreateTemporaryDecoration(int templateId, System.Numerics.Vector3? position = null)
    {
        if (!_bConstructionMode || Tiler is not { } tiler)
            return;
        _beforeRoadConstrucionIndex = null;
        Prepare(
            tiler.CreateTemporaryDecoration(templateId, position ?? FrontOf(tiler, CameraManager.Instance.GetScreenCenterFieldPosition()))
        );
    }

    private static System.Numerics.Vector3 FrontOf(BuildingTiler tiler, System.Numerics.Vector3 middle)
    {
        for (var row = 0; row < FrontRows; row++)
        {
            var place = middle - new System.Numerics.Vector3(0, 2 * GridPosition.HeightCriterion * row, 0);
            if (tiler.SnapWorldPosition(place) is var (_, x, y) && !tiler.IsOccupied(new GridPosition(x, y)))
                return place;
        }
        return middle;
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

    /// <summary>The player wants it where it is now.</summary>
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

    /// <summary>Gives up what is being placed: by its button, by Escape, and when the player leaves the city.</summary>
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
            // The player hears why from the general answer to refusals.
            tiler.RemoveTemporaryVillageObject(building);
            return false;
        }
        OnCreateConfirmTemporary.OnNext(building);
        if (tiler.SelectedVillageObject == building)
            tiler.UnselectBuilding();
        return true;
    }

    // Null without an answer.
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

    // Puts the next piece into the player's hands, straight on if there is room. Not when the last stored one is used up: the next would cost something.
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
