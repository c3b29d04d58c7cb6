using System.Numerics;

namespace Engine;

/// <summary>Solves the layouts that have changed, outermost first, and updates texts. Does nothing in a frame without changes.</summary>
internal sealed class Layouts : RuntimePart
{
    private const int MaxRounds = 20;

    private List<(int Depth, LayoutRect Rect)> _queue = [],
        _solving = [];
    private List<ILayoutContent> _contents = [],
        _refreshing = [];
    private int _pass;

    public static Layouts Current => Runtime.Part<Layouts>();

    protected internal override void Begin(Runtime runtime)
    {
        runtime.At(FrameStep.Layout, Solve);
        runtime.At(FrameStep.EndLayout, Solve);
        runtime.TreeHasChanged += TreeHasChanged;
    }

    /// <summary>
    /// Must be called when something changes on which an object's size depends. The outermost layout that this may affect is solved again.
    /// </summary>
    public static void Request(LayoutRect rect)
    {
        while (rect.Parent is { Group.Enabled: true } parent && rect.Hint is not { Enabled: true, Ignore: true })
            rect = parent;
        if (rect.Group is not null || rect.Fitter is not null)
            Queue(rect);
    }

    public static void Queue(LayoutRect rect)
    {
        if (rect.IsQueued || !rect.Owner.ActiveInTree)
            return;
        rect.IsQueued = true;
        Current._queue.Add((Depth(rect), rect));
    }

    /// <summary>Requests a call of `Refresh` in the Layout step.</summary>
    public static void Queue(ILayoutContent content) => Current._contents.Add(content);

    public void Solve()
    {
        for (var round = 0; _queue.Count + _contents.Count > 0; round++)
        {
            if (round == MaxRounds)
            {
                Log.Warning($"Layouts keep changing each other: {(_queue.Count > 0 ? _queue[0].Rect.Owner : _contents[0])}");
                foreach (var (_, rect) in _queue)
                    rect.IsQueued = false;
                _queue.Clear();
                return;
            }
            (_queue, _solving) = (_solving, _queue);
            if (_solving.Count > 1)
                _solving.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
            foreach (var (_, rect) in _solving)
            {
                rect.IsQueued = false;
                if (rect.Owner.ActiveInTree)
                    Solve(rect);
            }
            _solving.Clear();

            if (_queue.Count > 0)
                continue;
            (_contents, _refreshing) = (_refreshing, _contents);
            foreach (var content in _refreshing)
            {
                try
                {
                    content.Refresh();
                }
                catch (Exception e)
                {
                    Log.Exception(e, content.ToString());
                }
            }
            _refreshing.Clear();
        }
    }

    /// <summary>
    /// Solves all queued layouts. If `root` is switched off, also solves those at and below it, which are never in the queue.
    /// </summary>
    public void SolveBelow(SceneObject root)
    {
        Solve();
        if (root.ActiveInTree)
            return;
        Visit(root);

        void Visit(SceneObject one)
        {
            if (one.Rect is { } rect && (rect.Group is not null || rect.Fitter is not null) && (one == root || rect.Parent?.Group is null))
                Solve(rect);
            foreach (var child in one.Children)
                if (child.Active)
                    Visit(child);
        }
    }

    // Solves widths first, since the height of a text follows from its width.
    private void Solve(LayoutRect rect)
    {
        _pass++;
        var fitter = rect.Fitter is { Enabled: true } ? rect.Fitter : null;
        var group = rect.Group is { Enabled: true } ? rect.Group : null;
        if (fitter is { Width: true })
            rect.Fit(false, Wish(rect, false));
        group?.Arrange(this, false);
        if (fitter is { Height: true })
            rect.Fit(true, Wish(rect, true));
        group?.Arrange(this, true);
    }

    public Vector2 WishOf(LayoutRect rect)
    {
        Solve();
        _pass++;
        return new Vector2(Wish(rect, false), Wish(rect, true));
    }

    /// <summary>Returns the size that an object prefers on an axis.</summary>
    public float Wish(LayoutRect rect, bool vertical)
    {
        if (rect.Hint is { Enabled: true } hint && (vertical ? hint.Height : hint.Width) is >= 0 and var hinted)
            return hinted;
        ref var wish = ref vertical ? ref rect.WishedHeight : ref rect.WishedWidth;
        if (wish.Pass == _pass)
            return wish.Size;
        var size = rect.Group is { Enabled: true } group ? group.Wish(this, vertical) : rect.Content?.Wish(vertical) ?? 0;
        wish = (_pass, size);
        return size;
    }

    private void TreeHasChanged(SceneObject? below)
    {
        if (below?.Rect is not { } rect)
            return;
        rect.Canvas?.TreeChanged();
        if (rect.Group is not null || rect.Parent?.Group is not null)
            Request(rect);
    }

    private static int Depth(LayoutRect rect)
    {
        var depth = 0;
        for (var one = rect.Owner.Parent; one is not null; one = one.Parent)
            depth++;
        return depth;
    }
}

/// <summary>A component whose content prefers a size: a text, a picture.</summary>
internal interface ILayoutContent
{
    float Wish(bool vertical);

    /// <summary>Called when the rectangle may have another size.</summary>
    void OnResized();

    void Refresh();
}
