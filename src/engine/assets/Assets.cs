using System.Numerics;

namespace Engine;

/// <summary>
/// Everything that comes from the content folder, found by its address: `icons/food` for a sprite, `PopupFrame` for a template. Assets are
/// shared and counted: dispose the handle when it is no longer needed.
/// </summary>
public static class Assets
{
    private static AssetStore Store => AssetStore.Current;

    /// <summary>Raised when a cooked file has changed while the game runs, with its path below the content folder.</summary>
    public static Signal<string> Refreshed => Store.Refreshed;

    /// <summary>While the player only waits, loading takes most of each frame instead of a small slice.</summary>
    public static bool IsHurried
    {
        get => Store.IsHurried;
        set => Store.IsHurried = value;
    }

    /// <summary>Nobody sees what is drawn: what a frame lacks may come later even in a hurry.</summary>
    public static bool IsUnseen
    {
        get => Store.IsUnseen;
        set => Store.IsUnseen = value;
    }

    /// <summary>The atlases that are loaded now.</summary>
    public static IEnumerable<Atlas> Atlases => Store.Atlases;

    /// <summary>True when there is an asset of any kind with that address.</summary>
    public static bool Has(string address) => Store.Has(null, address);

    public static bool Has<T>(string address)
        where T : class => Store.Has(typeof(T), address);

    /// <summary>
    /// Starts loading, or joins a load that runs. The handle never ends inside this call, even when the asset is there. Cancelling ends the
    /// wait and keeps the reference.
    /// </summary>
    public static Asset<T> Load<T>(string? address, CancellationToken token = default)
        where T : class => new(Store, address ?? "", token, atOnce: false);

    /// <summary>Cancels all work that awaits an asset; false when there is none. What only shows one when it comes goes on.</summary>
    public static bool CancelAwaited() => Store.CancelAwaited();

    /// <summary>The same with a callback, which gets null after a failure and is not called once the handle is disposed.</summary>
    public static Asset<T> Load<T>(string? address, Action<T?> done)
        where T : class
    {
        var asset = Load<T>(address);
        asset.WhenOver(done);
        return asset;
    }

    /// <summary>Answers at once, finishing a running load on the spot.</summary>
    public static Asset<T> Get<T>(string? address)
        where T : class => new(Store, address ?? "", default, atOnce: true);

    /// <summary>Loads what will only be shown later: its pictures come when it is asked for again.</summary>
    public static Asset<T> Prepare<T>(string address)
        where T : class => new(Store, address, default, atOnce: false, showsSoon: false);

    /// <summary>An atlas without its pictures: they come when they are expected or drawn.</summary>
    public static Asset<Atlas> GetBare(string atlas) => new(Store, atlas, default, atOnce: true, showsSoon: false);

    /// <summary>The atlas may be drawn soon: when it is loaded, its pictures come within the next frames.</summary>
    public static void Expect(string atlas)
    {
        foreach (var page in Store.LoadedAtlas(atlas)?.Pages ?? [])
            page.Source?.Expect();
    }

    /// <summary>All pictures of the atlas have come. One that is not loaded has none.</summary>
    public static bool AreThere(string atlas) =>
        Array.TrueForAll(Store.LoadedAtlas(atlas)?.Pages ?? [], static page => page.Source is null or { IsThere: true });

    /// <summary>The sprite may be drawn soon: its picture comes within the next frames, or stays.</summary>
    public static void Expect(Sprite? sprite) => sprite?.Texture.Source?.Expect();

    /// <summary>The same for one that will be drawn at its full size.</summary>
    public static void ExpectLarge(Sprite? sprite)
    {
        sprite?.Texture.Source?.UseFullSize();
        Expect(sprite);
    }

    /// <summary>The sprite's picture does not leave while its atlas is loaded: the player comes back to it again and again.</summary>
    public static void Keep(Sprite? sprite) => sprite?.Texture.Source?.Stays = true;

    /// <summary>Something in view is drawn without its picture, which is still on its way.</summary>
    public static bool ArePicturesMissing => PictureRoom.Current.IsMissingAny;

    /// <summary>The moment of the game's real time at which the last ones have come.</summary>
    public static double PicturesCameAt => PictureRoom.Current.CameAt;

    /// <summary>Pictures that were expected are still on their way. With a held clock each frame waits for its own.</summary>
    public static bool ArePicturesComing => PictureRoom.Current.IsAnyComing && !Runtime.Current.Options.HeldClock;

    /// <summary>Somebody waits for the pictures that were expected in this frame: they come before all others. False when all are there.</summary>
    public static bool HurryExpected() => PictureRoom.Current.HurryExpected() && !Runtime.Current.Options.HeldClock;

    /// <summary>
    /// Loads everything that bears a label, in the order of the addresses. A kind's folder is a label too: "settings" is all settings
    /// files. Their pictures come when they are expected or drawn.
    /// </summary>
    public static AssetGroup<T> LoadLabel<T>(string label, Action<Asset<T>>? each = null)
        where T : class => new([.. Store.Index.Labelled(label).Select(address => Prepare<T>(address))], each);

    /// <summary>
    /// Reads something of `content/builtin` at once, before anything else is up. It stays for the whole run; null when it is missing.
    /// </summary>
    public static T? BuiltIn<T>(string name)
        where T : class
    {
        var address = "builtin/" + name;
        return Store.Has(typeof(T), address) ? Get<T>(address).Value : null;
    }

    /// <summary>
    /// Makes the template of that address, which stays loaded for the rest of the run. Null, and logged, when there is none.
    /// </summary>
    public static SceneObject? Make(string address, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Get<Template>(address).Value?.Make(parent, at, shown);

    /// <summary>The start is over: what it has asked for is read ahead by the next one. See `RuntimeOptions.StartList`.</summary>
    public static void EndStart() => Store.EndStart();

    /// <summary>Takes changed files, as paths below the cooked content, into everything that was made of them.</summary>
    public static void Refresh(params IReadOnlyCollection<string> paths) => Store.Refresh(paths);
}
