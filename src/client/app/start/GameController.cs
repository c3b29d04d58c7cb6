using Engine;
using R3;

namespace Verdanth;

/// Brings settings assets, managers and their scene references to life in a fixed order, and ends them at a teardown.
public sealed class GameController : ComponentSingleton<GameController>
{
    /// All files of that folder of the content.
    public const string AssetSingletonKey = "settings";

    /// Templates with this label carry the scene references of managers.
    public const string ManagerObjectKey = "ManagerObject";

    // Each may use those before it while it is created.
    private static readonly Func<SingletonProperties>[] Managers =
    [
        () => ObjectPoolManager.Instance,
        () => NetworkManager.Instance,
        () => DataManager.Instance,
        () => NewInputManager.Instance,
        () => CameraManager.Instance,
        () => FieldTransformManager.Instance,
        () => FieldObjectManager.Instance,
        () => SpatialUIManager.Instance,
        () => UISceneManager.Instance,
        () => UIManager.Instance,
        () => TroopManager.Instance,
        () => UIToastManager.Instance,
        () => UIFloatingManager.Instance,
        () => UpdateManager.Instance,
        () => SoundManager.Instance,
    ];

    /// Registers a settings asset, unless there is one of its class.
    public static void AddAssetSingleton(AssetSingletonBase asset) => asset.Initialize();

    /// True when all settings files are loaded and registered.
    public static Observable<bool> InitializeAssetSingletons() => LoadAll<AssetSingletonBase>(AssetSingletonKey, AddAssetSingleton);

    /// Makes every manager that has not been made by now.
    public static Observable<bool> InitializeManager()
    {
        foreach (var manager in Managers) manager();
        return Observable.Return(true);
    }

    /// True when every template with scene references was there. Must come before the managers that bind to them.
    public static Observable<bool> InitializeManagerObject() => LoadAll<Template>(ManagerObjectKey, static template => template.Make().MakePersistent());

    /// Ends managers, settings assets and scene references. A reconnect keeps the managers that are marked for it.
    internal static new void DestroyAll(GameStarter.EFlushMode mode)
    {
        SingletonProperties.DestroyAll(mode);
        AssetSingletonBase.DestroyAll();
        BaseManagerObject.Clear();
    }

    // What is loaded stays as long as this manager.
    private static Observable<bool> LoadAll<T>(string label, Action<T> each) where T : class => Observable.FromAsync(async _ =>
    {
        var group = Assets.LoadLabel<T>(label, asset =>
        {
            if (asset.Value is { } value) each(value);
        }).EndWith(Instance.Life);
        await group;
        return group.All.All(asset => asset.Value is not null);
    });
}
