/*
 * Checks the real content folder of the repository for sprites whose names are composed rather
 * than written out. NamesOf asks AtlasCook for its orders and takes their names, with no atlas
 * being read. Each test builds the names it wants and subtracts those found, so surplus sprites
 * pass and a failure lists the missing ones.
 */
using Cook.Sprites;
using NetworkMessage;
using Xunit;

namespace Tests.Cook.Sprites;

/// <summary>The game puts the names of these sprites together from enumerations and numbers.</summary>
public sealed class WorldSpriteTests
{
    private static readonly string Sprites = Path.Combine(Root(), "content", "sprites");

    [Fact]
    public void Every_kind_of_building_has_its_sprites_in_every_age_and_civilization()
    {
        var names = NamesOf("buildings");
        // The wall is put together from pieces of the atlas `city`.
        var kinds = Enum.GetNames<EBuildingType>().Except(["None", "Wall", "DecoTest1", "DecoTest2", "Count"]);
        var wanted =
            from civilization in Enum.GetNames<ECivilizationType>().Except(["None", "Max"])
            from age in Enumerable.Range(1, 5)
            from kind in kinds
            from stage in Enumerable.Range(1, 3)
            select $"{civilization}-{age}/{kind}-{stage}";
        Assert.Empty(wanted.Except(names));
    }

    [Fact]
    public void Every_fighter_has_all_pictures_of_its_flip_books()
    {
        var names = NamesOf("troops");
        // Ten figures with 8 + 4 + 4 frames in five facings make 800 names, such as
        // infantry-walk-0-7.
        var wanted =
            from who in new[] { "infantry", "archery", "cavalry", "siege", "commander", "banner", "Sylva", "barbarian", "ogre", "wolf" }
            from action in new[] { ("walk", 8), ("strike", 4), ("idle", 4) }
            from facing in Enumerable.Range(0, 5)
            from frame in Enumerable.Range(0, action.Item2)
            select $"{who}-{action.Item1}-{facing}-{frame}";
        Assert.Empty(wanted.Except(names));
    }

    private static HashSet<string> NamesOf(string atlas) =>
        [.. new AtlasCook(Sprites, Path.Combine(Sprites, atlas)).Orders().Select(order => order.Name)];

    /// <summary>
    /// Climbs from the folder of the test binaries to the one that holds Directory.Packages.props.
    /// Without such a file on the way, the parent becomes null at the top and Path.Combine throws.
    /// </summary>
    private static string Root()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Directory.Packages.props")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }
}
