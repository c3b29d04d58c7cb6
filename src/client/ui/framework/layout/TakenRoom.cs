using Engine;

namespace Verdanth;

/// <summary>
/// What is to be read and pressed in a part of the interface. Whoever lays something over it looks here for the place that covers least.
/// </summary>
public sealed class TakenRoom
{
    private const float TextWeight = 3;
    private const float ButtonWeight = 1.5f;
    private const float BeyondWeight = 4;

    // A small button counts like one of this many pixels.
    private const float LeastButton = 7000;

    // So many of the largest would fill the screen.
    private const float LargestButton = 8;

    // In pixels of the screen.
    private readonly List<(Area Area, float Weight)> _taken = [];

    public TakenRoom(SceneObject root) => Visit(root, Whole);

    private static Area Whole => new(0, 0, Screen.Size.X, Screen.Size.Y);

    /// <summary>All that is shown together with the element: its window, the whole main screen, or all that hangs over the map.</summary>
    public static TakenRoom Around(SceneObject element)
    {
        var ui = UIManager.Instance;
        var root = element;
        while (root.Parent is { } parent && parent != ui.RootCanvas.Owner && parent != ui.TutorialCanvas.Owner)
        {
            root = parent;
            if (root == ui.FloatingCanvas.Owner || root == ui.FloatingRootCanvas.Owner)
                break;
        }
        return new TakenRoom(root);
    }

    /// <summary>Something that must not be covered at all.</summary>
    public void Keep(Area area) => _taken.Add((area, BeyondWeight));

    /// <summary>How much a thing of that area would cover; what lies beyond the screen is lost, too.</summary>
    public float CostOf(Area area)
    {
        var cost = BeyondWeight * (SizeOf(area) - SizeOf(area.Intersect(Whole)));
        foreach (var (taken, weight) in _taken)
            cost += weight * SizeOf(taken.Intersect(area));
        return cost;
    }

    private static float SizeOf(Area area) => area.Width * area.Height;

    private void Visit(SceneObject one, Area clip)
    {
        if (!one.Active || one.Find<AlphaGroup>() is { Alpha: < 0.5f })
            return;
        if (one.Find<Label>() is { Enabled: true, Text.Length: > 0 } label)
        {
            var letters = label.Outcome.Letters;
            Add(Area.Between(label.Rect.ToScreen(letters.Min), label.Rect.ToScreen(letters.Max)), TextWeight);
        }
        if (one.Find<ITakesClick>() is not null && one.Rect is { } rect)
            AddButton(rect.OnScreen);
        // The way forward.
        if (one.Find<Picture>() is { Sprite.Name: "button-green" } green)
            Add(green.Rect.OnScreen, BeyondWeight);
        if (one.Find<Clipping>() is { Enabled: true })
            clip = clip.Intersect(one.Rect!.OnScreen);
        foreach (var child in one.Children)
            Visit(child, clip);

        // What takes clicks on a large area is a background.
        void AddButton(Area area)
        {
            var size = SizeOf(area);
            if (size > 0 && size < SizeOf(Whole) / LargestButton)
                Add(area, ButtonWeight * Math.Max(1, LeastButton / size));
        }

        void Add(Area area, float weight) => _taken.Add((area.Intersect(clip), weight));
    }
}
