/*
 * Applies the server's decoration messages to three things that must agree: the records in
 * `MyDecorations`, the taken cells from `CellsOf`, and the views. Holding messages set only how
 * many the player owns, while layout messages go through `Put`, `Move` and `RemoveAll`. Those
 * change the record first, because it turns down entries that don't fit, and only then the cells
 * and views.
 */
using ClientNetwork;
using DataCenter;

namespace Verdanth;

// Roads and ornaments. Records, taken cells and views all follow the layout that the server sends.
public sealed partial class VillageManager
{
    public static UserVillageDecorationData MyDecorations => MyVillageData.Decorations;

    public void OnSC_INIT_DECORATION_HOLDING_DATA(SC_INIT_DECORATION_HOLDING_DATA message)
    {
        if (!AreDecorationsOpen)
            return;
        // A kind that the message leaves out keeps its old total, and one without a client row is
        // skipped.
        foreach (var kind in message.holdingData)
            if (MyDecorations.GetData(kind.templateId) is { } data)
                data.TotalCount = kind.count;
    }

    public void OnSC_CHANGE_DECORATION_HOLDING_DATA(SC_CHANGE_DECORATION_HOLDING_DATA message)
    {
        foreach (var kind in message.updated)
        {
            if (MyDecorations.GetData(kind.templateId) is not { } data)
                continue;
            // Several decorations of a new kind at once are a gift, which stays in storage. Otherwise the player has bought one to place it
            // now.
            data.IsCreateNewDeco |= data.TotalCount > 0 || kind.count == 1;
            // Must follow the flag, which reads the old total: going from 0 to 5 leaves the flag
            // as it was, from 0 to 1 or from 2 to 3 sets it.
            data.TotalCount = kind.count;
        }
    }

    public void OnSC_INIT_DECORATION_LAYOUT_DATA(SC_INIT_DECORATION_LAYOUT_DATA message)
    {
        if (!HasGrid || !AreDecorationsOpen)
            return;
        // Copied to a list first, since `Layout` reads lazily from the dictionary that `RemoveAll`
        // changes.
        RemoveAll([.. MyDecorations.Layout().Select(static one => one.Index)]);
        Put(message.layoutData.SelectMany(static kind => kind.posIndex, static (kind, index) => (kind.templateId, index)));
    }

    public void OnSC_CHANGE_DECORATION_LAYOUT_DATA(SC_CHANGE_DECORATION_LAYOUT_DATA message)
    {
        if (!HasGrid)
            return;
        Put(message.added.SelectMany(static kind => kind.posIndex, static (kind, index) => (kind.templateId, index)));
        Move(message.updated);
        RemoveAll(message.deleted);
    }

    /// <summary>Asks the server to put decorations back into store.</summary>
    public async Task Request_DECORATION_RETURN(List<short> indexs)
    {
        if (indexs.Count == 0)
            return;
        var reply = await NetworkManager.Instance.Send<SC_DECORATION_RETURN>(
            new CS_DECORATION_RETURN { posIndex = indexs },
            waitForPrevPacketResponse: true
        );
        // The reply only decides the toast; no record or cell changes here.
        if (reply?.result == EResultCS.Success)
            UIToastManager.Instance.ShowToast("SuccessDecoPacking");
    }

    private void Put(IEnumerable<(int TemplateId, short Index)> added)
    {
        // The filter itself adds the records, so it must run exactly once, which the list ensures.
        // Unknown kinds, places off the grid and taken cells drop out.
        List<(int TemplateId, short Index)> known = [.. added.Where(one => MyDecorations.Put(one.TemplateId, one.Index))];
        foreach (var (_, index) in known)
            CellsOf(Me.CharacterId).PutDecoration(MyDecorations.GetData(index)!.GroundOf(index));
        MyVillage.OrNull()?.OnAddMyDecorations(known);
    }

    // Frees the old cells of all pieces first, since a row of roads may move on to some of its own cells.
    private void Move(List<DecorationMoveData> moves)
    {
        if (moves.Count == 0)
            return;
        var cells = CellsOf(Me.CharacterId);
        var moved = new List<(VillageDecorationData Kind, Decoration? View, short To)>();
        foreach (var move in moves)
        {
            if (MyDecorations.Remove(move.fromIndex) is not { } kind)
                continue;
            // The view is read before the cells are freed, because freeing them drops the only
            // reference used here.
            moved.Add((kind, cells.At(move.fromIndex) as Decoration, move.toIndex));
            cells.RemoveDecoration(kind.GroundOf(move.fromIndex));
        }
        foreach (var (kind, view, to) in moved)
        {
            // With roads at x 3 and 4 moving one cell on, the piece bound for 4 is accepted only
            // because the loop above has already removed that cell's record.
            if (!MyDecorations.Put(kind.TemplateId, to))
                continue;
            cells.PutDecoration(kind.GroundOf(to), view);
            if (view is not null)
                Tiler?.Settle(view, kind.GroundOf(to));
        }
        Tiler?.UpdateDecoRoadImage();
    }

    private void RemoveAll(IReadOnlyCollection<short> indexs)
    {
        if (indexs.Count == 0)
            return;
        foreach (var index in indexs)
        {
            // An index listed twice is skipped the second time, as its record is gone.
            if (MyDecorations.Remove(index) is not { } kind)
                continue;
            var view = CellsOf(Me.CharacterId).At(index) as Decoration;
            CellsOf(Me.CharacterId).RemoveDecoration(kind.GroundOf(index));
            if (view is not null)
                Tiler?.DestroyDecoration(view);
        }
        ReddotManager.Instance.Refresh(ReddotTagHelper.ConstructionReddotTag);
        Tiler?.UpdateDecoRoadImage();
    }
}
