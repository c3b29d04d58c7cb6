using System.Numerics;

namespace Verdanth;

/// <summary>A wood's drawing in parts: its ground, and its single trees from the rear to the front, all on one texture.</summary>
public sealed class WoodPicture
{
    // The trees of a wood are numbered, and all numbers are less than this one. Some numbers may be unused.
    private const int MostTrees = 96;

    private static readonly string[] Atlases = ["stands", "woods"];

    private sealed class Store : RuntimePart
    {
        public readonly Dictionary<Sprite, WoodPicture?> Woods = [];

        // Forgets all pictures if the atlases are made anew, which can happen while the game runs.
        protected override void Begin(Runtime runtime) => Assets.Refreshed.Listen(_ => Woods.Clear());
    }

    private WoodPicture(Sprite floor, Sprite[] trees) => (Floor, Trees, Areas) = (floor, trees, Array.ConvertAll(trees, AreaOf));

    public Sprite Floor { get; }
    public Sprite[] Trees { get; }

    /// <summary>The area that each tree's drawing covers, in map units from the wood's position, at scale 1.</summary>
    public Area[] Areas { get; }

    /// <summary>
    /// The mesh for woods that are drawn tree by tree. All woods with this drawing share it until their trees fade or grow.
    /// </summary>
    public WoodShape Shape => field ??= new WoodShape(this);

    /// <summary>Returns the parts of a wood's drawing; null for a drawing that only exists in one piece.</summary>
    public static WoodPicture? Of(Sprite? whole)
    {
        if (whole is null)
            return null;
        var woods = Runtime.Part<Store>().Woods;
        if (!woods.TryGetValue(whole, out var wood))
            woods[whole] = wood = Find(whole);
        return wood;
    }

    private static WoodPicture? Find(Sprite whole)
    {
        var atlas = Array.Find(Atlases, name => FieldSprites.Get($"{name}/{whole.Name}") == whole);
        if (atlas is null || FieldSprites.Get($"{atlas}/{whole.Name}-floor") is not { } floor)
            return null;
        var trees = new List<Sprite>();
        for (var i = 0; i < MostTrees; i++)
            if (FieldSprites.Get($"{atlas}/{whole.Name}-tree-{i}") is { } tree && tree.Texture == floor.Texture)
                trees.Add(tree);
        return new WoodPicture(floor, [.. trees.OrderByDescending(static tree => FootOf(tree).Y)]);
    }

    /// <summary>Returns how far a wood reaches from its middle, in map units.</summary>
    public static float ReachOf(WorldSprite wood) =>
        wood.Sprite is { } sprite ? sprite.Size.X / 2 / WorldSprite.PointsToUnit * MathF.Abs(wood.Owner.Scale.X) : 0;

    /// <summary>
    /// Returns the lower end of a part of a wood's drawing, where it stands on the ground. It is given in map units from the wood's
    /// position, at scale 1.
    /// </summary>
    public static Vector2 FootOf(Sprite part) => AreaOf(part).Min with { X = AreaOf(part).Min.X + AreaOf(part).Width / 2 };

    /// <summary>Returns what a part of a wood's drawing covers, in map units from the wood's position, at scale 1.</summary>
    public static Area AreaOf(Sprite part)
    {
        var low = (part.Drawn.Min - part.Pivot * part.Size) / WorldSprite.PointsToUnit;
        return Area.Between(low, low + part.Drawn.Size / WorldSprite.PointsToUnit);
    }
}
