namespace Engine;

/// Something with a place in the one order of everything drawn: a canvas, or a layer of the world.
public interface IDrawn
{
    /// Index into `SortingLayers`; later layers cover earlier ones.
    int SortingLayer { get; }

    /// Within the layer; higher covers lower, equal ones by their joining.
    int SortingOrder { get; }

    void Draw(DrawList list);
}

/// Many things with places of their own in the one order: the world.
internal interface IDrawnCrowd
{
    void Begin();

    /// Draws what is not drawn yet and comes before a canvas of that layer and order.
    void DrawUpTo(DrawList list, int layer, int order);
}

/// Collects what is drawn, in order. The window's host sends the list to the graphics card.
public sealed class Drawing : RuntimePart
{
    private readonly List<(IDrawn Drawn, int Joined)> _drawn = [];
    private int _joined;

    public static Drawing Current => Runtime.Part<Drawing>();

    public DrawList List { get; } = new();

    /// Shows where nothing else is drawn.
    public Color Background { get; set; } = Color.Black;

    internal IDrawnCrowd? Crowd { get; set; }

    public void Add(IDrawn drawn) => _drawn.Add((drawn, _joined++));

    public void Remove(IDrawn drawn) => _drawn.RemoveAll(one => ReferenceEquals(one.Drawn, drawn));

    /// Fills the list with this frame's triangles.
    public void Collect()
    {
        Sort();
        List.Begin(Runtime.Current.Screen.Size);
        Crowd?.Begin();
        for (var i = 0; i < _drawn.Count; i++)
        {
            var drawn = _drawn[i].Drawn;
            Crowd?.DrawUpTo(List, drawn.SortingLayer, drawn.SortingOrder);
            try { drawn.Draw(List); }
            catch (Exception e) { Log.Exception(e, drawn.ToString()); }
        }
        Crowd?.DrawUpTo(List, int.MaxValue, int.MaxValue);
    }

    /// All canvases that can be hit, topmost first.
    internal void CanvasesFromTop(List<Canvas> canvases)
    {
        Sort();
        for (var i = _drawn.Count - 1; i >= 0; i--)
            if (_drawn[i].Drawn is Canvas canvas) canvases.Add(canvas);
    }

    private void Sort()
    {
        // Insertion sort: the order rarely changes, and equal ones keep theirs.
        for (var i = 1; i < _drawn.Count; i++)
        {
            var one = _drawn[i];
            var place = i;
            for (; place > 0 && Compare(one, _drawn[place - 1]) < 0; place--) _drawn[place] = _drawn[place - 1];
            _drawn[place] = one;
        }
    }

    private static int Compare((IDrawn Drawn, int Joined) a, (IDrawn Drawn, int Joined) b)
    {
        var layer = a.Drawn.SortingLayer.CompareTo(b.Drawn.SortingLayer);
        if (layer != 0) return layer;
        var order = a.Drawn.SortingOrder.CompareTo(b.Drawn.SortingOrder);
        return order != 0 ? order : a.Joined.CompareTo(b.Joined);
    }
}

/// The one ordered list of sorting layers that the world and the canvases share. The game names them at its start, lowest first.
public static class SortingLayers
{
    private static string[] _names = ["Default"];

    public static void Define(params string[] names) => _names = names;

    /// An unknown name is the lowest layer.
    public static int Named(string name) => Math.Max(0, Array.IndexOf(_names, name));

    public static string Name(int layer) => layer >= 0 && layer < _names.Length ? _names[layer] : "";
}
