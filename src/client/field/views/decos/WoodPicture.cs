using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A wood's drawing taken apart: its ground, and its trees from the rear to the front, all on one texture.</summary>
public sealed class WoodPicture
{
    // Trees are numbered, with gaps.
    private const int MostTrees = 96;

    private static readonly string[] Atlases = ["stands", "woods"];

    private sealed class Store : RuntimePart
    {
        public readonly Dictionary<Sprite, WoodPicture?> Woods = [];

        // The textures' pages may be laid anew while the game runs.
        protected override void Begin(Runtime runtime) => Assets.Refreshed.Listen(_ => Woods.Clear());
    }

    private WoodPicture(Sprite floor, Sprite[] trees) => (Floor, Trees, Areas) = (floor, trees, Array.ConvertAll(trees, AreaOf));

    public Sprite Floor { get; }
    public Sprite[] Trees { get; }

    /// <summary>What each tree covers, in units from the wood's own place.</summary>
    public Area[] Areas { get; }

    /// <summary>The same for all woods of this picture that part.</summary>
    public WoodShape Shape => field ??= new WoodShape(this);

    /// <summary>Null for what is drawn in one piece only.</summary>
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

    /// <summary>How far a wood reaches from its middle, in units of the map.</summary>
    public static float ReachOf(WorldSprite wood) =>
        wood.Sprite is { } sprite ? sprite.Size.X / 2 / WorldSprite.PointsToUnit * MathF.Abs(wood.Owner.Scale.X) : 0;

    /// <summary>Where a part of it stands, in units from the wood's own place.</summary>
    public static Vector2 FootOf(Sprite part) => AreaOf(part).Min with { X = AreaOf(part).Min.X + AreaOf(part).Width / 2 };

    /// <summary>What a part of it covers, in units from the wood's own place.</summary>
    public static Area AreaOf(Sprite part)
    {
        var low = (part.Drawn.Min - part.Pivot * part.Size) / WorldSprite.PointsToUnit;
        return Area.Between(low, low + part.Drawn.Size / WorldSprite.PointsToUnit);
    }
}
