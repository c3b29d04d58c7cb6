using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Sends the player somewhere by a short command from a table: `ShortcutManager.Instance.StartShortcut("OpenPopup(UIInventory)", target)`.
/// A feature answers its own commands with `On`.
/// </summary>
public sealed class ShortcutManager : ComponentSingleton<ShortcutManager>
{
    public enum EShortcutCommand
    {
        None = 0,
        OpenPopup = 1,
        SelectDesignatedBuilding = 2,
        SelectLowestLevelBuilding = 3,
        UseAccelerateItem = 4,
        OpenBuildingLayerPopup = 5,
        FindFieldObjectCity = 6,
        GoToScene = 7,
        OpenResearchPopup = 8,
        UseInventoryItem = 9,
        OpenFieldObjectSearchLayerPopup = 10,
        Resupply = 11,
        ChaosGemPopup = 12,
        Package = 13,
        ItemTooltip = 14,
        OpenAllianceStartupPopup = 15,
        OpenAllianceMainPopup = 16,
        OpenAllianceSupportPopup = 17,
        OpenAllianceResearchTreePopup = 18,
        OpenAllianceGiftPopup = 19,
        OpenAllianceTerritoryPopup = 20,
        OpenFindFieldObjectMail = 21,
        OpenRallyPopup = 22,
        GotoCommanderScene = 23,
        OpenToast = 24,
        OpenEventPopup = 25,
        OpenGuideMissionPopup = 26,
        OpenProfilePopup = 27,
        All = 28,
        RecommandUpgradeBuilding = 29,
        RecommandNewResearch = 30,
        FindField = 31,
    }

    /// <summary>A command with what stands after it, and the element that was touched.</summary>
    public sealed record ShortcutItem(EShortcutCommand Command, IReadOnlyList<string> Params, LayoutRect? Target)
    {
        /// <summary>Empty beyond the last.</summary>
        public string Param(int index) => Params.ElementAtOrDefault(index) ?? "";
    }

    private static readonly char[] Separators = [' ', ',', '(', ')'];

    private readonly Dictionary<EShortcutCommand, Action<ShortcutItem>> _handlers = [];

    /// <summary>Does not wait for what the command does.</summary>
    public void StartShortcut(string shortcutCmd, LayoutRect? target = null)
    {
        if (CreateShortcut(shortcutCmd, target) is not { } item)
            Log.Error($"'{shortcutCmd}' is no shortcut");
        else if (_handlers.TryGetValue(item.Command, out var handler))
            handler(item);
        else
            Log.Warning($"Nothing answers the shortcut {shortcutCmd}");
    }

    public void On(EShortcutCommand command, Action<ShortcutItem> handler) => _handlers[command] = handler;

    /// <summary>Null when it names no command.</summary>
    public static ShortcutItem? CreateShortcut(string cmd, LayoutRect? target)
    {
        var pieces = cmd.Split(Separators, StringSplitOptions.RemoveEmptyEntries);
        return pieces.Length > 0 && Enum.TryParse<EShortcutCommand>(pieces[0], ignoreCase: true, out var command)
            ? new ShortcutItem(
                command,
                [.. pieces.Skip(1).Select(static piece => piece.Equals("null", StringComparison.OrdinalIgnoreCase) ? "" : piece)],
                target
            )
            : null;
    }

    /// <summary>A popup, or a panel over the map; nothing for an id that is neither.</summary>
    public static Observable<SceneObject?> OpenPopup(string popupId) =>
        DataContext.Tables.UIPopup.GetDataNode(popupId) is not null ? UIManager.Instance.OpenPopupAsync(popupId)
        : DataContext.Tables.UILayerPopup.GetDataNode(popupId) is not null ? UIManager.Instance.OpenLayerPopupAsync(popupId)
        : Observable.Empty<SceneObject?>();

    protected override void OnCreated()
    {
        base.OnCreated();
        On(EShortcutCommand.OpenPopup, static item => OpenPopup(item.Param(0)));
        On(EShortcutCommand.GoToScene, static item => UISceneManager.Instance.OpenScene(item.Param(0)));
        On(EShortcutCommand.OpenToast, static item => UIToastManager.Instance.ShowToast(item.Param(0)));
        On(
            EShortcutCommand.Resupply,
            static item =>
                UIResupplyPopup.Open(
                    Enum.TryParse<ECurrencyType>(item.Param(1), ignoreCase: true, out var currency) ? currency : ECurrencyType.Food
                )
        );
        On(EShortcutCommand.ChaosGemPopup, static _ => OpenPopup("UIResupplyGemPopup"));
    }
}
