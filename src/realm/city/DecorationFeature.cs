/*
 * Answers requests to place, move and store decorations, and sends both their numbers and their
 * layout at login. The player's Decorations part holds two maps: Placed gives the kind on each
 * cell, and Held gives how many of a kind the player owns, standing ones included. What is held
 * beyond the standing ones is in store. Cells are single numbers, which GroundOf turns into
 * squares, so that BuildingFeature can check them against the ground and the buildings.
 * BuildingFeature in turn asks Grounds where decorations stand.
 */
using DataCenter;

namespace Realm;

/// <summary>Places, moves and stores decorations. They are ready at once, and a stored one can be placed again for nothing.</summary>
internal sealed class DecorationFeature : Feature
{
    private const int RowLength = CityGround.RowLength;

    private BuildingFeature Buildings => Realm.Feature<BuildingFeature>();

    protected override void Begin()
    {
        On<CS_DECORATION_CREATE>(Create);
        On<CS_DECORATION_MOVE>(Move);
        On<CS_DECORATION_RETURN>(Return);
    }

    public override void Login(Player player)
    {
        var decorations = player.Part<Decorations>();
        player.Send(
            new SC_INIT_DECORATION_HOLDING_DATA
            {
                holdingData = [.. decorations.Held.Select(one => new DecorationHoldingData { templateId = one.Key, count = one.Value })],
            }
        );
        player.Send(new SC_INIT_DECORATION_LAYOUT_DATA { layoutData = LayoutOf(player) });
    }

    /// <summary>
    /// Turns the map from cell to kind round into one entry per kind with all its cells, the form
    /// that the client is sent.
    /// </summary>
    public static List<DecorationLayoutData> LayoutOf(Player player) =>
        [
            .. player
                .Part<Decorations>()
                .Placed.GroupBy(one => one.Value, one => one.Key)
                .Select(kind => new DecorationLayoutData { templateId = kind.Key, posIndex = [.. kind] }),
        ];

    /// <summary>
    /// Numbers the cells row by row from the corner with the smallest x and y; GroundOf reverses
    /// it. With a row length of 10, for example, (2, -1) gives 2 + 5 + 10 × 4 = 47, and 47 gives
    /// back 7 - 5 = 2 and 4 - 5 = -1.
    /// </summary>
    public static short CellAt((int X, int Y) place) => (short)(place.X + RowLength / 2 + RowLength * (place.Y + RowLength / 2));

    /// <summary>Returns the ground of each placed decoration, except for those on the cells `lifted`.</summary>
    public IEnumerable<(int X, int Y, int Size)> Grounds(Player player, IReadOnlySet<short>? lifted = null)
    {
        foreach (var (cell, kind) in player.Part<Decorations>().Placed)
            if (lifted?.Contains(cell) != true)
                yield return GroundOf(kind, cell);
    }

    /// <summary>
    /// The cell is the corner with the smallest x and y. A kind without a row counts as a single
    /// cell.
    /// </summary>
    private (int X, int Y, int Size) GroundOf(int templateId, short cell) =>
        (
            cell % RowLength - RowLength / 2,
            cell / RowLength - RowLength / 2,
            Realm.Tables.Decoration.GetDataNodeByIndex(templateId)?.Size ?? 1
        );

    private void Create(Player player, CS_DECORATION_CREATE message)
    {
        var result = EResultCS.FaieldDecorationIndexInvalid;
        // Negative cells are refused before GroundOf divides them, and a kind without a row keeps
        // the same answer.
        if (message.posIndex >= 0 && Realm.Tables.Decoration.GetDataNodeByIndex(message.templateId) is { } row)
            result = Place(player, row, message.posIndex);
        player.Send(new SC_DECORATION_CREATE { result = result });
    }

    private EResultCS Place(Player player, DataCenter.Decoration.DataNode row, short cell)
    {
        var decorations = player.Part<Decorations>();
        // The limit is for standing ones; those in store don't count towards it.
        var standing = decorations.Placed.Values.Count(kind => kind == row.TemplateId);
        if (standing >= CityGround.MostOf(Realm.Tables, row, Buildings.LevelOf(player, EBuildingType.Temple)))
            return EResultCS.FailedDecorationExceedMaxCount;
        var ground = GroundOf(row.TemplateId, cell);
        if (!Buildings.IsFree(player, ground) || BlocksGate(player, row.TemplateId, ground))
            return EResultCS.FaieldDecorationIndexDuplicated;

        // With 3 held and 2 standing, one is in store and is placed for nothing. With 2 held and 2
        // standing, another is bought and 3 are held.
        var held = decorations.Held.GetValueOrDefault(row.TemplateId);
        if (held <= standing)
        {
            var price = row
                .BuildCostList.Select(cost => Realm.ToStuff(cost.StuffType, cost.StuffId, cost.StuffAmount))
                .OfType<StuffData>()
                .ToList();
            // Nothing has changed up to here, so a refused payment can simply return its reason.
            if (Realm.Wallet.Pay(player, price) is not EResultCS.Success and var refusal)
                return refusal;
            decorations.Held[row.TemplateId] = ++held;
            player.Send(
                new SC_CHANGE_DECORATION_HOLDING_DATA
                {
                    updated = [new DecorationHoldingData { templateId = row.TemplateId, count = held }],
                }
            );
        }
        decorations.Placed[cell] = row.TemplateId;
        player.Send(
            new SC_CHANGE_DECORATION_LAYOUT_DATA { added = [new DecorationLayoutData { templateId = row.TemplateId, posIndex = [cell] }] }
        );
        return EResultCS.Success;
    }

    /// <summary>
    /// Roads may lie in a gateway; other kinds would block it.
    /// </summary>
    private bool BlocksGate(Player player, int templateId, (int X, int Y, int Size) ground) =>
        Realm.Tables.Decoration.GetDataNodeByIndex(templateId)?.Category != EDecorationCategory.Road
        && BuildingFeature.IsInGateway(player, ground);

    // Moves all of the decorations or, if one of them can't be moved, none.
    private void Move(Player player, CS_DECORATION_MOVE message)
    {
        var placed = player.Part<Decorations>().Placed;
        // Check changes nothing, so a refusal leaves the layout whole.
        var result = Check();
        if (result == EResultCS.Success)
        {
            // The kinds are read and all old cells emptied before any new cell is filled. With
            // moves from 5 to 6 and from 6 to 7, moving one by one would overwrite the decoration
            // on 6 before its turn.
            var kinds = message.data.ConvertAll(move => placed[move.fromIndex]);
            foreach (var move in message.data)
                placed.Remove(move.fromIndex);
            for (var i = 0; i < kinds.Count; i++)
                placed[message.data[i].toIndex] = kinds[i];
            player.Send(new SC_CHANGE_DECORATION_LAYOUT_DATA { updated = message.data });
        }
        player.Send(new SC_DECORATION_MOVE { result = result });

        EResultCS Check()
        {
            var lifted = message.data.Select(move => move.fromIndex).ToHashSet();
            // Fewer cells in the set than moves means that a cell was named twice, and one
            // decoration can't go to two places.
            if (lifted.Count < message.data.Count || !lifted.All(placed.ContainsKey))
                return EResultCS.FailedDecorationNotPlaced;
            // IsFree sees only what stands now, so the new grounds are also compared with one
            // another.
            var grounds = new List<(int X, int Y, int Size)>();
            foreach (var move in message.data)
            {
                if (move.toIndex < 0)
                    return EResultCS.FaieldDecorationIndexInvalid;
                var ground = GroundOf(placed[move.fromIndex], move.toIndex);
                if (
                    !Buildings.IsFree(player, ground, lifted: lifted)
                    || BlocksGate(player, placed[move.fromIndex], ground)
                    || grounds.Any(other => BuildingFeature.Overlap(ground, other))
                )
                    return EResultCS.FailedDecorationMoveOverlapped;
                grounds.Add(ground);
            }
            return EResultCS.Success;
        }
    }

    private void Return(Player player, CS_DECORATION_RETURN message)
    {
        var placed = player.Part<Decorations>().Placed;
        // One cell on which no decoration starts refuses the whole list. Held stays as it is,
        // which is what puts the removed ones in store.
        var result = message.posIndex.All(placed.ContainsKey) ? EResultCS.Success : EResultCS.FailedDecorationNotPlaced;
        if (result == EResultCS.Success)
        {
            foreach (var cell in message.posIndex)
                placed.Remove(cell);
            player.Send(new SC_CHANGE_DECORATION_LAYOUT_DATA { deleted = message.posIndex });
        }
        player.Send(new SC_DECORATION_RETURN { result = result });
    }
}
