using System.Numerics;
using ClientNetwork;
using DataCenter;
using OBase.Network;

namespace Verdanth;

// Where buildings stand: finds room for new ones, and moves those that the player drags.
public sealed partial class BuildingTiler
{
    // What each drawback of a free place counts, in cells: a place without the drawback is preferred unless it is farther away by more.
    private const float HiddenCost = 100;

    // Cost, in cells, of something right in front of a free place. Something right behind the place costs as much again.
    private const float CrowdedCost = 5;
    private const float StreetCost = 5;
    private const float CottageCost = 2;

    // From the finger's position on the map to that of the object that it drags; null when nothing is dragged.
    private Vector3? _movingOffset;

    /// <summary>Makes a building for the player to place. It first stands on free ground near a position on the map.</summary>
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

    /// <summary>Removes the selected building if the player is still placing it.</summary>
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

    /// <summary>Whether something stands on the square, or a part of it lies outside the city. Cells of `except` count as free.</summary>
    public bool IsOccupied(GridPosition square, GridPosition? except = null) =>
        !VillageManager.IsInTiler(square, Age) || !Cells.IsEmpty(square, except);

    /// <summary>Whether the selected object cannot stand where it is dragged now.</summary>
    public bool IsSelectedBuildingOverlapped() => SelectedVillageObject is { } one && IsOverlapped(one);

    // The ground that the object has now counts as free.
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
    /// Returns a free place near a cell. Places that no building hides come first. Those right beside other buildings or on a street are
    /// used only if there are no others nearby. Returns the city's middle when the city is full.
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
        // An object of a single cell is offered a place where the player looks, even a hidden one.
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

    // Whether a cottage stands on the place or right in front of it.
    private bool HasCottageNear(GridPosition place) =>
        Village.Castle?.HasCottageOn(new GridPosition(place.X - 1, place.Y - 1, place.Size + 1)) == true;

    private bool CoversStreet(GridPosition place) => Village.Castle?.Streets.Crosses(place) == true;

    // --- Dragging

    /// <summary>
    /// Moves an object with the finger that drags it. `position` is the finger's position on the map. Returns false when the object cannot
    /// be moved.
    /// </summary>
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

    /// <summary>Lets the next finger drag the selected object from wherever it touches it.</summary>
    public void ForgetGrip() => _movingOffset = null;

    /// <summary>
    /// Asks the server to move an object to where the player has released it. Where it cannot stand, the object stays selected until it is
    /// dragged again or returns to its old place.
    /// </summary>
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

    // Asks the server for one move at a time. If the object is dragged on meanwhile, its next move is asked for after the reply.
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
            // By now the view may have been reused for another building.
            if (one.IsAlive() && one.Use.Number == use)
                OnMoveEndResult(result == EResultCS.Success, one, place);
        }
    }

    // Returns null when there is no reply.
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

    // Ends a move after the server's reply. The object only keeps a place that the server has accepted.
    private void OnMoveEndResult(bool isMoved, VillageObject one, GridPosition place)
    {
        if (ContinueMove(one, isMoved, place))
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
            // While a finger touches the map, perhaps to drag the object again, the map stays where it is.
            if (!NewInputManager.Instance.PrimaryTouchDown)
                one.MoveCameraBoundaryForThis();
        }
        ConstructionManager.Instance.OnMovingResult.OnNext(one);
    }

    // Handles an object that the player has dragged on before the reply came: once it is released, asks for its latest place. An object
    // that cannot stand there returns to its old place, unless it is still selected. Returns false when the object was not dragged on.
    private bool ContinueMove(VillageObject one, bool isMoved, GridPosition place)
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
