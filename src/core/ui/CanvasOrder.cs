namespace Verdanth;

/// <summary>Sorts the canvases of each layer so that they don't mix, and the newest is on top.</summary>
internal sealed class CanvasOrder
{
    /// <summary>
    /// The step in sorting order from one canvas to the next. The numbers between are for parts of a window that lie over it.
    /// </summary>
    public const int SORTING_ORDER_TERM = 100;

    // The open canvases of each sorting layer, the lowest canvas first.
    private readonly Dictionary<int, List<Canvas>> _openUICanvas = [];

    public void PutOnTop(Canvas? canvas)
    {
        if (canvas is null)
            return;
        if (!_openUICanvas.TryGetValue(canvas.SortingLayer, out var canvases))
            _openUICanvas[canvas.SortingLayer] = canvases = [];
        canvases.RemoveAll(one => one.IsDead || one == canvas);
        canvas.SortingOrder = canvases.Count > 0 ? Math.Max(0, canvases[^1].SortingOrder + SORTING_ORDER_TERM) : 0;
        canvases.Add(canvas);
    }

    public void Remove(Canvas? canvas)
    {
        if (canvas is not null && _openUICanvas.TryGetValue(canvas.SortingLayer, out var canvases))
            canvases.Remove(canvas);
    }

    public void Clear() => _openUICanvas.Clear();
}
