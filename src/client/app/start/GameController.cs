using Verdanth.Entries;

namespace Verdanth;

/// <summary>Creates the settings assets and the managers in a fixed order, and destroys them when the game is torn down.</summary>
public sealed class GameController : ComponentSingleton<GameController>
{
    /// <summary>Label of the settings assets: all files in the content's folder of that name.</summary>
    public const string AssetSingletonKey = "settings";

    /// <summary>Label of the templates that hold the managers' references to scene objects.</summary>
    public const string ManagerObjectKey = "ManagerObject";

    // In the order of their creation: each may use those above it.
    private static readonly Func<object>[] Managers =
    [
        () => ObjectPoolManager.Instance,
        () => FieldTransformManager.Instance,
        () => FieldManager.Instance,
        () => NetworkManager.Instance,
        () => DataManager.Instance,
        () => NewInputManager.Instance,
        () => CameraManager.Instance,
        () => SpatialUIManager.Instance,
        () => UISceneManager.Instance,
        () => UIManager.Instance,
        () => SoundManager.Instance,
        () => CommanderManager.Instance,
        () => UIFloatingManager.Instance,
        () => QuestManager.Instance,
        () => EventManager.Instance,
        () => IndicatorManager.Instance,
        () => StatManager.Instance,
        () => AllianceManager.Instance,
        () => InventoryManager.Instance,
        () => TroopManager.Instance,
        () => FieldObjectManager.Instance,
        () => GovernorManager.Instance,
        () => ConstructionManager.Instance,
        () => TerrainManager.Instance,
        () => VillageManager.Instance,
        () => FilterViewManager.Instance,
        () => FilterViewTerrainManager.Instance,
        () => FogManager.Instance,
        () => ScoutManager.Instance,
        () => UIToastManager.Instance,
        () => TranslateManager.Instance,
        () => UpdateManager.Instance,
        () => UnitUpdater.Instance,
    ];

    /// <summary>Registers a settings asset, unless there is already one of its class.</summary>
    public static void AddAssetSingleton(AssetSingletonBase asset) => asset.Initialize();

    /// <summary>
    /// Loads the settings that popups need during the start: the look and the sounds of buttons, and the player's volumes.
    /// </summary>
    public static void InitializeBuiltInAssetSingletons()
    {
        foreach (var name in (string[])["SoundDefaultResource", "ORVEKButtonResource", "OptionsResource"])
            if (Assets.Get<AssetSingletonBase>(name).EndWith(Instance.Life).Value is { } asset)
                AddAssetSingleton(asset);
        SoundManager.ApplyOptions();
    }

    /// <summary>Loads and registers all settings files. Returns false when one of them cannot be loaded.</summary>
    public static Task<bool> InitializeAssetSingletons() => LoadAll<AssetSingletonBase>(AssetSingletonKey, AddAssetSingleton);

    /// <summary>Creates every manager that does not exist yet, and calls `Start` on all features.</summary>
    public static void InitializeManager()
    {
        foreach (var manager in Managers)
            manager();
        GameFeatures.Tell(static feature => feature.Start());
    }

    /// <summary>
    /// Creates the objects that hold the managers' references to scene objects; must be called before `InitializeManager`. Returns false
    /// when a template is missing.
    /// </summary>
    public static Task<bool> InitializeManagerObject() =>
        LoadAll<Template>(ManagerObjectKey, static template => template.Make().MakePersistent());

    /// <summary>Destroys managers and settings assets. A reconnect keeps the managers marked `KeepReconnect`.</summary>
    internal static new void DestroyAll(EFlushMode mode)
    {
        SingletonProperties.DestroyAll(mode);
        AssetSingletonBase.DestroyAll();
    }

    // Loads all assets with a label and calls `each` for every one. They stay loaded until the `GameController` is destroyed.
    private static async Task<bool> LoadAll<T>(string label, Action<T> each)
        where T : class
    {
        var group = Assets
            .LoadLabel<T>(
                label,
                asset =>
                {
                    if (asset.Value is { } value)
                        each(value);
                }
            )
            .EndWith(Instance.Life);
        await group;
        return group.All.All(asset => asset.Value is not null);
    }
}
