namespace Engine;

/// <summary>Something that is drawn at one place in the order that canvases and the world share.</summary>
public interface IDrawn
{
    /// <summary>Index into `SortingLayers`; later layers cover earlier ones.</summary>
    int SortingLayer { get; }

    /// <summary>Order within the layer; higher covers lower. Of equal ones, the one that was added later covers the other.</summary>
    int SortingOrder { get; }

    void Draw(DrawList list);
}

/// <summary>Many objects with places of their own in the drawing order: the world.</summary>
internal interface IDrawnCrowd
{
    void Begin();

    /// <summary>Draws all objects that come before a canvas of that layer and order, and are not drawn yet.</summary>
    void DrawUpTo(DrawList list, int layer, int order);

    /// <summary>Returns the opacity of a canvas, from 0 to 1.</summary>
    float GetClearness(in WorldOrder canvas);
}

/// <summary>Collects everything that is drawn, in order. The window's host sends the list to the graphics card.</summary>
public sealed class Drawing : RuntimePart
{
    private readonly List<(IDrawn Drawn, int Joined)> _drawn = [];
    private int _joined;

    public static Drawing Current => Runtime.Part<Drawing>();

    public DrawList List { get; } = new();

    /// <summary>Colour where nothing else is drawn.</summary>
    public Color Background { get; set; } = Color.Black;

    internal IDrawnCrowd? Crowd { get; set; }

    public void Add(IDrawn drawn) => _drawn.Add((drawn, _joined++));

    public void Remove(IDrawn drawn) => _drawn.RemoveAll(one => ReferenceEquals(one.Drawn, drawn));

    /// <summary>Fills the list with this frame's triangles.</summary>
    public void Collect()
    {
        Sort();
        List.Begin(Runtime.Current.Screen.Size);
        Crowd?.Begin();
        for (var i = 0; i < _drawn.Count; i++)
        {
            var drawn = _drawn[i].Drawn;
            Crowd?.DrawUpTo(List, drawn.SortingLayer, drawn.SortingOrder);
            try
            {
                Draw(List, drawn);
            }
            catch (Exception e)
            {
                Log.Exception(e, drawn.ToString());
            }
        }
        Crowd?.DrawUpTo(List, int.MaxValue, int.MaxValue);
        GlyphPages.Current.Bring();
    }

    /// <summary>Draws all canvases up to `last` in the drawing order, as opaque as they are on the screen.</summary>
    internal void DrawCanvases(DrawList list, in WorldOrder last)
    {
        foreach (var (drawn, _) in _drawn)
            if (new WorldOrder(drawn.SortingLayer, drawn.SortingOrder).ComesUpTo(last))
                Draw(list, drawn);
    }

    private void Draw(DrawList list, IDrawn drawn)
    {
        var clearness = Crowd?.GetClearness(new WorldOrder(drawn.SortingLayer, drawn.SortingOrder)) ?? 1;
        if (clearness == 0)
            return;
        var first = list.VertexCount;
        drawn.Draw(list);
        if (clearness == 1)
            return;
        foreach (ref var corner in list.From(first))
            corner.Color = Color.Dimmed(corner.Color, clearness);
    }

    /// <summary>Adds all canvases to a list, topmost first.</summary>
    internal void CanvasesFromTop(List<Canvas> canvases)
    {
        Sort();
        for (var i = _drawn.Count - 1; i >= 0; i--)
            if (_drawn[i].Drawn is Canvas canvas)
                canvases.Add(canvas);
    }

    private void Sort()
    {
        // Insertion sort: the order rarely changes, and equal ones keep theirs.
        for (var i = 1; i < _drawn.Count; i++)
        {
            var one = _drawn[i];
            var place = i;
            for (; place > 0 && Compare(one, _drawn[place - 1]) < 0; place--)
                _drawn[place] = _drawn[place - 1];
            _drawn[place] = one;
        }
    }

    private static int Compare((IDrawn Drawn, int Joined) a, (IDrawn Drawn, int Joined) b)
    {
        var layer = a.Drawn.SortingLayer.CompareTo(b.Drawn.SortingLayer);
        if (layer != 0)
            return layer;
        var order = a.Drawn.SortingOrder.CompareTo(b.Drawn.SortingOrder);
        return order != 0 ? order : a.Joined.CompareTo(b.Joined);
    }
}

/// <summary>
/// The one ordered list of sorting layers that the world and the canvases share. The game names them at its start, lowest first.
/// </summary>
public static class SortingLayers
{
    private static string[] _names = ["Default"];

    public static void Define(params string[] names) => _names = names;

    /// <summary>Returns the index of a layer. An unknown name is the lowest layer.</summary>
    public static int Named(string name) => Math.Max(0, Array.IndexOf(_names, name));

    public static string Name(int layer) => layer >= 0 && layer < _names.Length ? _names[layer] : "";
}
