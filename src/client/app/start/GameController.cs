using Engine;
using Verdanth.Entries;

namespace Verdanth;

/// <summary>Brings settings assets, managers and their scene references to life in a fixed order, and ends them at a teardown.</summary>
public sealed class GameController : ComponentSingleton<GameController>
{
    /// <summary>All files of that folder of the content.</summary>
    public const string AssetSingletonKey = "settings";

    /// <summary>Templates with this label carry the scene references of managers.</summary>
    public const string ManagerObjectKey = "ManagerObject";

    // Each may use those before it while it is created.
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

    /// <summary>Registers a settings asset, unless there is one of its class.</summary>
    public static void AddAssetSingleton(AssetSingletonBase asset) => asset.Initialize();

    /// <summary>What the notices of the start need of the settings: the look and the sounds of their buttons, as loud as the player wants.</summary>
    public static void InitializeBuiltInAssetSingletons()
    {
        foreach (var name in (string[])["SoundDefaultResource", "ORVEKButtonResource", "OptionsResource"])
            if (Assets.Get<AssetSingletonBase>(name).EndWith(Instance.Life).Value is { } asset)
                AddAssetSingleton(asset);
        SoundManager.ApplyOptions();
    }

    /// <summary>True when all settings files are loaded and registered.</summary>
    public static Task<bool> InitializeAssetSingletons() => LoadAll<AssetSingletonBase>(AssetSingletonKey, AddAssetSingleton);

    /// <summary>Makes every manager that has not been made by now, and lets the features start.</summary>
    public static void InitializeManager()
    {
        foreach (var manager in Managers)
            manager();
        GameFeatures.Tell(static feature => feature.Start());
    }

    /// <summary>True when every template with scene references was there. Must come before the managers that bind to them.</summary>
    public static Task<bool> InitializeManagerObject() =>
        LoadAll<Template>(ManagerObjectKey, static template => template.Make().MakePersistent());

    /// <summary>Ends managers and settings assets. A reconnect keeps the managers that are marked for it.</summary>
    internal static new void DestroyAll(EFlushMode mode)
    {
        SingletonProperties.DestroyAll(mode);
        AssetSingletonBase.DestroyAll();
    }

    // What is loaded stays as long as this manager.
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
