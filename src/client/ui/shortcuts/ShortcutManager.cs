using DataCenter;

namespace Verdanth;

/// <summary>
/// Sends the player somewhere by a short command from a table, and points at what is to be pressed there:
/// `ShortcutManager.Instance.StartShortcut("SelectDesignatedBuilding(Temple,Upgrade)")`.
/// </summary>
public sealed partial class ShortcutManager : ComponentSingleton<ShortcutManager>
{
    /// <summary>The steps of a command. The token is cancelled when the game ends.</summary>
    public delegate Task Flow(ShortcutItem item, CancellationToken token);

    private readonly Dictionary<EShortcutCommand, Flow> _flows = [];

    /// <summary>Starts a shortcut, and does not wait for its end. A command without a flow does nothing.</summary>
    public void StartShortcut(string shortcutCmd, LayoutRect? target = null)
    {
        if (CreateShortcut(shortcutCmd, target) is not { } item)
            Log.Error($"'{shortcutCmd}' is no shortcut");
        else if (_flows.TryGetValue(item.Command, out var flow))
            Life.Run(token => flow(item, token));
    }

    /// <summary>Sets the flow of a command, in place of any former one.</summary>
    public void On(EShortcutCommand command, Flow flow) => _flows[command] = flow;

    /// <summary>Sets what a command does. For commands whose steps never wait.</summary>
    public void On(EShortcutCommand command, Action<ShortcutItem> handler) =>
        On(
            command,
            (item, _) =>
            {
                handler(item);
                return Task.CompletedTask;
            }
        );

    /// <summary>Opens the popup or layer popup with that id. The result is null for an id that is neither.</summary>
    public static Task<SceneObject?> OpenPopup(string popupId)
    {
        if (DataContext.Tables.UIPopup.GetDataNode(popupId) is not null)
            return UIManager.Instance.OpenPopupAsync(popupId);
        return DataContext.Tables.UILayerPopup.GetDataNode(popupId) is not null
            ? UIManager.Instance.OpenLayerPopupAsync(popupId)
            : Task.FromResult<SceneObject?>(null);
    }

    /// <summary>
    /// Waits until a window has opened, including its animation. Returns null when none has opened, or when it was closed before.
    /// </summary>
    public static async Task<T?> Opened<T>(Task<T> opening, CancellationToken token)
    {
        var opened = await opening.WaitAsync(token);
        var window = opened as UIBase ?? (opened as SceneObject)?.Find<UIBase>();
        if (window is null)
            return opened;
        await Wait.Until(() => !window.IsStillOpen || window.State == UIBase.EState.Opened, token);
        return window.State == UIBase.EState.Opened ? opened : default;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CityShortcuts.RegisterFlows(this);
        MapShortcuts.RegisterFlows(this);
        ScreenShortcuts.RegisterFlows(this);
        AllianceShortcuts.RegisterFlows(this);
        IndicatorManager.Instance.OnFocusTurnedOff.Listen(Life, ClearClickGuide);
    }
}
