namespace Verdanth;

/// <summary>
/// The texts and buttons in a part of the interface. Tells how much of them something that is laid over the interface would cover, so that
/// it can be put where it covers least.
/// </summary>
public sealed class TakenRoom
{
    // The cost of covering a pixel of a text, of a button, and of something that must not be covered.
    private const float TextWeight = 3;
    private const float ButtonWeight = 1.5f;
    private const float ForbiddenWeight = 4;

    // Screen pixels: a smaller button costs as much to cover as one of this size.
    private const float LeastButtonArea = 7000;

    // How many buttons of the largest size would fill the screen. Whatever takes clicks on a larger area is a background.
    private const float LargestButtonsPerScreen = 8;

    // The covered areas in screen pixels, with what it costs to cover a pixel of each.
    private readonly List<(Area Area, float Weight)> _taken = [];

    public TakenRoom(SceneObject root) => Visit(root, Whole);

    private static Area Whole => new(0, 0, Screen.Size.X, Screen.Size.Y);

    /// <summary>
    /// Returns the texts and buttons around the element: in its window, on the whole main screen, or in all that hangs over the map.
    /// </summary>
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

    /// <summary>Adds an area that must not be covered at all.</summary>
    public void Keep(Area area) => _taken.Add((area, ForbiddenWeight));

    /// <summary>Returns what it costs to cover that area. Parts of the area beyond the screen cost, too.</summary>
    public float CostOf(Area area)
    {
        var cost = ForbiddenWeight * (SizeOf(area) - SizeOf(area.Intersect(Whole)));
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
        // A green button is the one that leads on, so it must not be covered.
        if (one.Find<Picture>() is { Sprite.Name: "button-green" } green)
            Add(green.Rect.OnScreen, ForbiddenWeight);
        if (one.Find<Clipping>() is { Enabled: true })
            clip = clip.Intersect(one.Rect!.OnScreen);
        foreach (var child in one.Children)
            Visit(child, clip);

        // What takes clicks on a large area is a background.
        void AddButton(Area area)
        {
            var size = SizeOf(area);
            if (size > 0 && size < SizeOf(Whole) / LargestButtonsPerScreen)
                Add(area, ButtonWeight * Math.Max(1, LeastButtonArea / size));
        }

        void Add(Area area, float weight) => _taken.Add((area.Intersect(clip), weight));
    }
}
