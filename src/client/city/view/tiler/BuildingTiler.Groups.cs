using System.Numerics;
using ClientNetwork;

namespace Verdanth;

// Lines of road. A whole line is moved and turned together, about its selected piece.
public sealed partial class BuildingTiler
{
    private readonly List<Decoration> _group = [];

    // Whether the selected line of road was rotated and not dragged since. If so, unselecting the line asks the server to move it.
    private bool _isTurned;

    /// <summary>All pieces of the selected line of road; empty when a single object is selected.</summary>
    public IReadOnlyList<Decoration> SelectedVillageObjectGroup => _group;

    /// <summary>Selects the longer of the two straight lines of road through the selected piece.</summary>
    public void SelectRoadLine()
    {
        if (SelectedVillageObject is Decoration pivot && _group.Count == 0)
            AddSelectedVillageObjectGroup(RoadLineOf(pivot));
    }

    /// <summary>
    /// Returns the longer of the two straight lines of road through a piece, including the piece. The city's own streets are not part of
    /// it, since the player cannot move them.
    /// </summary>
    public List<Decoration> RoadLineOf(Decoration pivot)
    {
        if (!pivot.Data.IsRoad)
            return [pivot];
        var (across, along) = (Line(1, 0), Line(0, 1));
        return across.Count < along.Count ? along : across;

        List<Decoration> Line(int x, int y)
        {
            var line = new List<Decoration> { pivot };
            foreach (var way in new[] { new Vector2Int(x, y), new Vector2Int(-x, -y) })
                for (
                    var cell = pivot.GridPosition + way;
                    cell.IsOnGrid && Cells.At(cell.Index) is Decoration next && next.TemplateId == pivot.TemplateId;
                    cell += way
                )
                    line.Add(next);
            return line;
        }
    }

    private void AddSelectedVillageObjectGroup(List<Decoration> group)
    {
        _group.AddRange(group);
        foreach (var one in group)
            if (one != SelectedVillageObject)
            {
                one.IsFollowing = true;
                one.Select();
            }
        ShowGroup();
    }

    /// <summary>Turns the selected line of road by a quarter about its selected piece.</summary>
    public void RotationSelectedVillageObjectGroup()
    {
        if (_group.Count == 0 || SelectedVillageObject is not { IsMoveAsked: false } pivot)
            return;
        var centre = pivot.GetMoveGridPosition();
        foreach (var one in _group)
        {
            var old = one.GetMoveGridPosition();
            MoveTo(one, centre.X + (old.Y - centre.Y), centre.Y - (old.X - centre.X));
        }
        foreach (var one in _group)
            one.Turn();
        _isTurned = true;
        ShowGroup();
    }

    /// <summary>Makes the last rotation a mere preview: the pieces of road return to their old places when they are unselected.</summary>
    public void ForgetTurn() => _isTurned = false;

    private void MoveGroup(GridPosition to)
    {
        var from = SelectedVillageObject!.GetMoveGridPosition();
        if (from == to)
            return;
        foreach (var one in _group)
        {
            var old = one.GetMoveGridPosition();
            MoveTo(one, old.X + to.X - from.X, old.Y + to.Y - from.Y);
        }
        foreach (var one in _group)
            one.Moving();
        _isTurned = false;
        ShowGroup();
        ConstructionManager.Instance.OnMoving.OnNext(SelectedVillageObject);
    }

    private void MoveTo(VillageObject one, int x, int y)
    {
        one.SetMoveGridPosition(x, y);
        one.SetWorldPosition(GridPositionToWorldPosition(new GridPosition(x, y)));
    }

    // Updates the marks and colours for the line of road. Its selected piece takes the touches for all pieces.
    private void ShowGroup()
    {
        if (SelectedVillageObject is not { } pivot)
            return;
        var fits = !IsGroupOverlapped();
        var cells = _group.ConvertAll(static one => one.GetMoveGridPosition());
        var (centre, left, low) = (pivot.GetMoveGridPosition(), cells.Min(static cell => cell.X), cells.Min(static cell => cell.Y));
        var (right, top) = (cells.Max(static cell => cell.X) + 1, cells.Max(static cell => cell.Y) + 1);
        foreach (var one in _group)
        {
            if (one.IsDragged)
                one.Visual.OrNull()?.SetFits(fits);
            one.BuildingEvent?.IsCovered = one != pivot;
        }
        pivot.BuildingEvent?.SetShape([At(left, low), At(right, low), At(right, top), At(left, top)]);
        var corner = GridPositionToWorldPosition(new GridPosition(left, low));
        Marks?.SetGridMarker(corner, right - left, top - low, isOverlapped: !fits);
        Marks?.SetArrowMarker(corner, right - left, top - low);

        Vector2 At(int x, int y) => MathUtil.SwizzleXY(GridPosition.GridPositionToLocalPosition(x - centre.X, y - centre.Y));
    }

    private bool IsGroupOverlapped()
    {
        var own = _group.Select(static one => one.Index).ToHashSet();
        return _group.Any(one =>
            one.GetMoveGridPosition() is var cell
            && (!VillageManager.IsInTiler(cell, Age) || !own.Contains(cell.Index) && !Cells.IsEmpty(cell.Index))
        );
    }

    // Asks the server to move the selected line of road. If the line cannot stand there, it returns when it is unselected.
    private void AskForPlaces()
    {
        if (_group.Count == 0 || _group[0].IsMoveAsked || IsGroupOverlapped())
            return;
        var moves = _group
            .Where(static one => one.GetMoveGridPosition() != one.GridPosition)
            .Select(static one => new DecorationMoveData { fromIndex = one.Index, toIndex = one.GetMoveGridPosition().Index })
            .ToList();
        if (moves.Count == 0)
        {
            SettleGroup();
            return;
        }
        var asked = _group.ConvertAll(static one => (View: one, Use: one.Use.Number, Place: one.GetMoveGridPosition()));
        foreach (var one in _group)
            one.IsMoveAsked = true;
        Ask().Forget();

        async Task Ask()
        {
            var reply = await NetworkManager.Instance.Send<SC_DECORATION_MOVE>(
                new CS_DECORATION_MOVE { data = moves },
                waitForPrevPacketResponse: true
            );
            if (!this.IsAlive())
                return;
            var (pivot, isMoved) = (asked[0].View, reply?.result == EResultCS.Success);
            foreach (var (one, use, place) in asked)
                if (one.IsAlive() && one.Use.Number == use && !ContinueMove(one, isMoved, place))
                    one.MoveEndResult(isMoved);
            // Unselects the moved line of road, but not what the player has selected while waiting for the reply.
            if (_group.Count > 0 && SelectedVillageObject == pivot)
                FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
            if (_group.Count > 0 && SelectedVillageObject == pivot)
                UnselectBuilding();
            UpdateDecoRoadImage();
            if (pivot.IsAlive())
                ConstructionManager.Instance.OnMovingResult.OnNext(pivot);
        }
    }

    // Ends the move of a line of road that was released where it was before. The server need not be asked.
    private void SettleGroup()
    {
        if (SelectedVillageObject is not { IsDragged: true } pivot)
            return;
        _isTurned = false;
        foreach (var one in _group)
            one.MoveEndResult(moved: true);
        FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
        UnselectBuilding();
        ConstructionManager.Instance.OnMovingResult.OnNext(pivot);
    }

    private void ClearSelectedVillageObjectGroup(VillageObject pivot)
    {
        if (_group.Count == 0)
            return;
        if (_isTurned)
            AskForPlaces();
        _isTurned = false;
        Decoration[] group = [.. _group];
        _group.Clear();
        foreach (var one in group)
        {
            if (!one.IsAlive())
                continue;
            one.BuildingEvent?.IsCovered = false;
            if (one != pivot)
                one.Unselect();
            one.IsFollowing = false;
            one.Visual.OrNull()?.ShapeTouch();
        }
    }

    /// <summary>
    /// Returns the sides on which a piece of road joins others, as they are drawn now: pieces that are being moved have left their old
    /// cells.
    /// </summary>
    public ESideRoadType GetSideRoadType(Decoration road)
    {
        IReadOnlyList<Decoration> moving =
            _group.Contains(road) ? _group
            : road.IsMoveAsked ? [.. GetVillageObjects<Decoration>(road.TemplateId).Where(static one => one.IsMoveAsked)]
            : [road];
        return UserVillageDecorationData.GetSideRoadType(
            road.GetMoveGridPosition(),
            next =>
                Village.Castle?.Streets.IsStreet(next.X, next.Y) == true
                || moving.Any(one => one.GetMoveGridPosition() == next)
                || Village.Data.Decorations.GetData(next.Index)?.TemplateId == road.TemplateId
                    && !moving.Any(one => !one.IsTemporaryBuilding && one.GridPosition == next)
        );
    }
}
