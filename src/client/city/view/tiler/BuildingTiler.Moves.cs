using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth;

// New places: for what is being placed, and for what the player drags.
public sealed partial class BuildingTiler
{
    // What speaks against a place that is offered, in cells that a better one may lie farther off: something hides it, something stands right
    // before it or behind it, a street or a cottage would have to give way.
    private const float HiddenCost = 100;
    private const float CrowdedCost = 5;
    private const float StreetCost = 5;
    private const float CottageCost = 2;

    // From the finger to the object that it drags.
    private Vector3? _movingOffset;

    /// <summary>A building that the player is placing, near a point of the world. It stands where there is room.</summary>
    public Building CreateTemporaryBuilding(int templateId, Vector3 worldPosition)
    {
        UnselectBuilding();
        var (_, x, y) = SnapWorldPosition(worldPosition);
        var building = Take<Building>(BuildingObjectAsset);
        building.Initialize(_characterId, templateId, x, y, Age);
        PlaceTemporary(building);
        return building;
    }

    private void PlaceTemporary(VillageObject one)
    {
        var wanted = one.GridPosition with { Size = one.Size };
        var keepsPlace = one.IsDeco && !IsOccupied(wanted) && !BlocksGate(one, wanted);
        var place = keepsPlace ? wanted : FindEmptyGridPosition(one.Size, one.GridPosition.X, one.GridPosition.Y);
        one.SubmitMovePositionToPosition(place, GridPositionToWorldPosition(place));
        one.SetWorldPosition(one.ConfirmedPosition);
        one.UpdateBuildingVisualTemplate(_relationship);
        one.BindEvent(OnSelectTemporary, OnMoving, OnMovingEnd);
        ModelVillageObjects.Add(one);
        CameraManager.Instance.FocusTo(one).Forget();
    }

    /// <summary>The player gives up what is selected and being placed.</summary>
    [Listed]
    public void DeleteTemporaryBuilding()
    {
        if (SelectedVillageObject is { IsTemporaryBuilding: true } building)
            RemoveTemporaryVillageObject(building);
    }

    public void RemoveTemporaryVillageObject(VillageObject building)
    {
        if (!ModelVillageObjects.Remove(building))
            return;
        if (SelectedVillageObject == building)
            UnselectBuilding();
        ObjectPool.Keep(building.Owner);
    }

    // --- Room

    /// <summary>Something stands there, or it is not wholly on the city's ground.</summary>
    public bool IsOccupied(GridPosition square, GridPosition? except = null) =>
        !VillageManager.IsInTiler(square, Age) || !Cells.IsEmpty(square, except);

    /// <summary>What is selected cannot stand where it is dragged.</summary>
    public bool IsSelectedBuildingOverlapped() => SelectedVillageObject is { } one && IsOverlapped(one);

    // Its own old ground is free for it.
    private bool IsOverlapped(VillageObject one)
    {
        var (place, own) = (one.GetMoveGridPosition(), one.GridPosition with { Size = one.Size });
        if (one.IsTemporaryBuilding)
            return IsOccupied(place) || BlocksGate(one, place);
        return place != own && (IsOccupied(place, own) || BlocksGate(one, place));
    }

    private bool BlocksGate(VillageObject one, GridPosition place) => one is not Decoration { Data.IsRoad: true } && IsInGateway(place);

    private bool IsInGateway(GridPosition place) => CityGround.IsInGateway(CityGround.HalfSideOf(Age), place.X, place.Y, place.Size);

    [Listed]
    public bool ModelBuildingIsOverlappedWithExists() =>
        SelectedVillageObject is { IsTemporaryBuilding: true } && IsSelectedBuildingOverlapped();

    /// <summary>
    /// The free place whose far corner is nearest to a cell, in full view if there is any such, and rather a little farther off than in a crowd
    /// or on a street. The city's middle when it is full.
    /// </summary>
    public GridPosition FindEmptyGridPosition(int size, int xBase, int yBase)
    {
        var middle = new GridPosition(0, 0, size);
        if (LogicalGridPositionData.Instance.GetLogicalGridPositionValue(Age) is not { } ground)
            return middle;
        var free =
            from x in Enumerable.Range(-ground.NegativeHalfSizeX, ground.SizeX)
            from y in Enumerable.Range(-ground.NegativeHalfSizeY, ground.SizeY)
            let place = new GridPosition(x, y, size)
            where !IsOccupied(place) && !IsInGateway(place)
            orderby CostOf(place) + Vector2.Distance(new(x + size - 1, y + size - 1), new(xBase, yBase))
            select place;
        return free.FirstOrDefault(middle);
    }

    private float CostOf(GridPosition place)
    {
        var cost = (CoversStreet(place) ? StreetCost : 0) + (HasCottageNear(place) ? CottageCost : 0);
        // A single cell is offered where the player looks, hidden or not.
        if (place.Size == 1)
            return cost;
        var corner = MathUtil.SwizzleXY(GridPositionToWorldPosition(place));
        var isHidden =
            IsHidden(null, corner, corner + new Vector2(0, GridPosition.HeightCriterion * place.Size))
            || Village.Castle?.HidesWithGuardPost(place) == true;
        return cost
            + (isHidden ? HiddenCost : 0)
            + (Cells.IsEmpty(place with { X = place.X - 2, Y = place.Y - 2 }) ? 0 : CrowdedCost)
            + (Cells.IsEmpty(place with { X = place.X + 2, Y = place.Y + 2 }) ? 0 : CrowdedCost);
    }

    // On it, or right before it.
    private bool HasCottageNear(GridPosition place) =>
        Village.Castle?.HasCottageOn(new GridPosition(place.X - 1, place.Y - 1, place.Size + 1)) == true;

    private bool CoversStreet(GridPosition place) => Village.Castle?.Streets.Crosses(place) == true;

    // --- Dragging

    /// <summary>A finger that holds it has come to a point of the world.</summary>
    public bool OnMoving(VillageObject one, Vector3 position)
    {
        if (one != SelectedVillageObject || one.IsInvisible || ConstructionManager.Instance.IsBeingCreated(one))
            return false;
        _movingOffset ??= one.Owner.Position - SnapWorldPosition(position).Position;
        var (place, x, y) = SnapWorldPosition(position + _movingOffset.Value);
        if (_group.Count > 0)
        {
            if (!one.IsMoveAsked)
                MoveGroup(new GridPosition(x, y));
            return true;
        }
        one.SetWorldPosition(place);
        one.SetMoveGridPosition(x, y);
        one.Moving();
        var isOverlapped = IsSelectedBuildingOverlapped();
        one.Visual.OrNull()?.SetFits(!isOverlapped);
        Marks?.SetGridMarker(one.GetMoveGridPosition(), place, isOverlapped);
        Marks?.SetArrowMarker(one.GetMoveGridPosition(), place);
        ConstructionManager.Instance.OnMoving.OnNext(one);
        return true;
    }

    /// <summary>The next finger takes hold of what is selected wherever it touches it.</summary>
    public void ForgetGrip() => _movingOffset = null;

    /// <summary>It was let go. Where it cannot stand it stays selected, until it is dragged again or goes back.</summary>
    public bool OnMovingEnd(VillageObject one)
    {
        _movingOffset = null;
        if (one != SelectedVillageObject)
            return false;
        if (_group.Count > 0)
            AskForPlaces();
        else if (!one.IsTemporaryBuilding)
            AskForPlace(one);
        ConstructionManager.Instance.OnMovingEnd.OnNext(one);
        return true;
    }

    // One place at a time: what is dragged on meanwhile is asked for after the answer.
    private void AskForPlace(VillageObject one)
    {
        if (one.IsMoveAsked)
            return;
        var place = one.GetMoveGridPosition();
        if ((place.X, place.Y) == (one.GridPosition.X, one.GridPosition.Y))
        {
            if (one.IsDragged)
                OnMoveEndResult(true, one, place);
            return;
        }
        if (IsOverlapped(one))
        {
            UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
            return;
        }
        if (one.IsDeco && !VillageManager.AreDecorationsOpen)
            return;
        one.IsMoveAsked = true;
        Ask().Forget();

        async Task Ask()
        {
            var use = one.Use.Number;
            var result = await RequestMove(one, place);
            // The object may stand for another building by now.
            if (one.IsAlive() && one.Use.Number == use)
                OnMoveEndResult(result == EResultCS.Success, one, place);
        }
    }

    // Null without an answer.
    private static async Task<EResultCS?> RequestMove(VillageObject one, GridPosition place)
    {
        if (one.IsDeco)
        {
            var decoration = new DecorationMoveData { fromIndex = one.Index, toIndex = place.Index };
            return (await Send<SC_DECORATION_MOVE>(new CS_DECORATION_MOVE { data = [decoration] }))?.result;
        }
        var building = new BuildingMoveData
        {
            objectId = one.ObjectId,
            x = place.X,
            y = place.Y,
        };
        return (await Send<SC_BUILDING_MOVE>(new CS_BUILDING_MOVE { data = [building] }))?.result;

        static Task<T?> Send<T>(INetworkSerializable request)
            where T : class, INetworkSerializable => NetworkManager.Instance.Send<T>(request, waitForPrevPacketResponse: true);
    }

    /// <summary>Only what the server has accepted keeps its new place.</summary>
    private void OnMoveEndResult(bool isMoved, VillageObject one, GridPosition place)
    {
        if (GoesOn(one, isMoved, place))
            return;
        if (isMoved)
        {
            one.SubmitMovePositionToPosition(place, GridPositionToWorldPosition(place));
            one.SetWorldPosition(one.ConfirmedPosition);
        }
        one.MoveEndResult(isMoved);
        if (one == SelectedVillageObject)
        {
            Marks?.HideGridMarker();
            Marks?.SetArrowMarker(one.GridPosition, one.Owner.Position);
        }
        ConstructionManager.Instance.OnMovingResult.OnNext(one);
    }

    // The player has dragged it on before the answer came: that place counts, unless it cannot stand there and was let go of.
    // False when it is where the server was asked to put it.
    private bool GoesOn(VillageObject one, bool isMoved, GridPosition place)
    {
        if (!one.IsDragged || one.GetMoveGridPosition() == place)
            return false;
        one.IsMoveAsked = false;
        Settle(one, isMoved ? place : one.GridPosition);
        if (_movingOffset is not null && one == SelectedVillageObject)
            return true;
        AskForPlace(one);
        if (one is { IsMoveAsked: false, IsDragged: true, IsSelected: false })
            one.MoveBackToStart();
        return true;
    }
}
