using System.Numerics;

namespace Engine;

/// <summary>
/// Gives access to everything in the content folder by its address: `icons/food` is a sprite, `PopupFrame` a template. Assets are shared
/// and their references counted: dispose the handle when it is no longer needed.
/// </summary>
public static class Assets
{
    private static AssetStore Store => AssetStore.Current;

    /// <summary>Raised when a cooked file has changed while the game runs, with its path below the content folder.</summary>
    public static Signal<string> Refreshed => Store.Refreshed;

    /// <summary>Set while the player only waits: loading then takes most of each frame instead of a small slice.</summary>
    public static bool IsHurried
    {
        get => Store.IsHurried;
        set => Store.IsHurried = value;
    }

    /// <summary>
    /// Set while the player cannot see what is drawn: frames then don't wait for missing pictures, even with `IsHurried`.
    /// </summary>
    public static bool IsUnseen
    {
        get => Store.IsUnseen;
        set => Store.IsUnseen = value;
    }

    /// <summary>The atlases that are loaded now.</summary>
    public static IEnumerable<Atlas> Atlases => Store.Atlases;

    /// <summary>Whether there is an asset of any kind with that address.</summary>
    public static bool Has(string address) => Store.Has(null, address);

    public static bool Has<T>(string address)
        where T : class => Store.Has(typeof(T), address);

    /// <summary>
    /// Starts loading, or joins a load that is running. The handle never completes inside this call, even when the asset is loaded already.
    /// Cancelling ends the wait and keeps the reference.
    /// </summary>
    public static Asset<T> Load<T>(string? address, CancellationToken token = default)
        where T : class => new(Store, address ?? "", token, atOnce: false);

    /// <summary>Cancels all code that awaits an asset; false when there is none. Loads that only have a callback go on.</summary>
    public static bool CancelAwaited() => Store.CancelAwaited();

    /// <summary>
    /// Loads an asset and passes it to `done`, or null after a failure. `done` is not called once the handle is disposed.
    /// </summary>
    public static Asset<T> Load<T>(string? address, Action<T?> done)
        where T : class
    {
        var asset = Load<T>(address);
        asset.WhenOver(done);
        return asset;
    }

    /// <summary>Loads an asset inside this call, and finishes a load that is already running.</summary>
    public static Asset<T> Get<T>(string? address)
        where T : class => new(Store, address ?? "", default, atOnce: true);

    /// <summary>Loads an asset that will only be shown later: its pictures are loaded when it is requested again or drawn.</summary>
    public static Asset<T> Prepare<T>(string address)
        where T : class => new(Store, address, default, atOnce: false, showsSoon: false);

    /// <summary>Loads an atlas without its pictures: they are loaded when they are requested or drawn.</summary>
    public static Asset<Atlas> GetBare(string atlas) => new(Store, atlas, default, atOnce: true, showsSoon: false);

    /// <summary>
    /// Loads an atlas's pictures within the next frames, because they may be drawn soon. Does nothing while the atlas itself is not loaded.
    /// </summary>
    public static void Expect(string atlas)
    {
        foreach (var page in Store.LoadedAtlas(atlas)?.Pages ?? [])
            page.Source?.Expect();
    }

    /// <summary>Whether all pictures of the atlas are loaded; also true when the atlas itself is not.</summary>
    public static bool AreThere(string atlas) =>
        Array.TrueForAll(Store.LoadedAtlas(atlas)?.Pages ?? [], static page => page.Source is null or { IsThere: true });

    /// <summary>Loads the sprite's picture within the next frames, or keeps it loaded, because it may be drawn soon.</summary>
    public static void Expect(Sprite? sprite) => sprite?.Texture.Source?.Expect();

    /// <summary>Like `Expect`, for a sprite that will be drawn at its full size.</summary>
    public static void ExpectLarge(Sprite? sprite)
    {
        sprite?.Texture.Source?.UseFullSize();
        Expect(sprite);
    }

    /// <summary>Keeps the sprite's picture loaded as long as its atlas, for a sprite that the player sees again and again.</summary>
    public static void Keep(Sprite? sprite) => sprite?.Texture.Source?.Stays = true;

    /// <summary>Whether something in view is drawn without its picture, which is still being loaded.</summary>
    public static bool ArePicturesMissing => PictureRoom.Current.IsMissingAny;

    /// <summary>When the last picture was loaded, as `GameClock.RealTime`.</summary>
    public static double PicturesCameAt => PictureRoom.Current.CameAt;

    /// <summary>
    /// Whether requested pictures are still being loaded. Always false with a held clock, where each frame waits for its pictures.
    /// </summary>
    public static bool ArePicturesComing => PictureRoom.Current.IsAnyComing && !Runtime.Current.Options.HeldClock;

    /// <summary>Loads the pictures requested in this frame before all others. False when all of them are loaded.</summary>
    public static bool HurryExpected() => PictureRoom.Current.HurryExpected() && !Runtime.Current.Options.HeldClock;

    /// <summary>
    /// Loads all assets that bear a label, in the order of their addresses. A folder's name is a label too: "settings" stands for all
    /// settings files. Their pictures are loaded when they are requested or drawn.
    /// </summary>
    public static AssetGroup<T> LoadLabel<T>(string label, Action<Asset<T>>? each = null)
        where T : class => new([.. Store.Index.Labelled(label).Select(address => Prepare<T>(address))], each);

    /// <summary>
    /// Loads a file of `content/builtin` inside this call, for code that runs before all else is loaded. It stays for the whole run; null
    /// when it is missing.
    /// </summary>
    public static T? BuiltIn<T>(string name)
        where T : class
    {
        var address = "builtin/" + name;
        return Store.Has(typeof(T), address) ? Get<T>(address).Value : null;
    }

    /// <summary>
    /// Makes an object from the template with that address, which stays loaded for the rest of the run. Without such a template it logs an
    /// error and returns null.
    /// </summary>
    public static SceneObject? Make(string address, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Get<Template>(address).Value?.Make(parent, at, shown);

    /// <summary>
    /// Ends the game's start. What was loaded until now is listed in `RuntimeOptions.StartList`, and the next start loads it ahead.
    /// </summary>
    public static void EndStart() => Store.EndStart();

    /// <summary>Updates loaded assets in place after files have changed. `paths` are relative to the cooked content.</summary>
    public static void Refresh(params IReadOnlyCollection<string> paths) => Store.Refresh(paths);
}
