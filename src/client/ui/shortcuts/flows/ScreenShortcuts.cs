/*
 * Carries out the shortcut commands that show something on the screen, from popups, scenes and the
 * shop to tooltips and toasts. `RegisterFlows` ties each command to a handler, so it has to run
 * before the shortcut manager can pass such commands here. A handler reads its arguments by
 * position from the `ShortcutItem`, may refuse with a toast, a log entry or silently, and
 * otherwise hands over to the manager of that part of the UI. Handlers that point at something
 * afterwards first await `Opened`. The class keeps no state of its own.
 */
using ClientNetwork;
using DataCenter;
using static Verdanth.ShortcutManager;

namespace Verdanth;

/// <summary>The shortcuts that open a window, a scene, a tooltip or a toast, and leave the camera where it is.</summary>
public static class ScreenShortcuts
{
    private static ShortcutManager Shortcuts => ShortcutManager.Instance;

    /// <summary>Opens the profile of a character, with fresh data from the server. Nothing opens without a reply.</summary>
    public static async Task OpenProfilePopup(long characterId, string guideTargetId = "")
    {
        // The popup's data is requested before the popup is created, so `SetData` never gets a
        // null profile.
        if (await UIManager.Instance.AskBeforeOpening("UIProfilePopup", () => ProfileUtil.Request(characterId)) is not { } profile)
            return;
        var opening = UIManager.Instance.OpenPopupAsync<UIProfilePopup>("UIProfilePopup", popup => popup.SetData(profile));
        // The default token can't be cancelled. The guide is highlighted only if the popup did
        // open.
        if (await Opened(opening, default) is not null)
            Shortcuts.HighlightGuide(guideTargetId);
    }

    /// <summary>Opens the shop at the page with that id.</summary>
    public static void Package(string pageId) => UIPackageScene.Open(pageId).Forget();

    public static void ItemTooltip(string id, SceneObject? target) =>
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "ToolTip_StuffIcon_ItemInfo",
            target,
            tooltip => tooltip.SetTitleText(StringTable.GetItemNameString(id), StringTable.GetItemDescString(id))
        );

    internal static void RegisterFlows(ShortcutManager shortcuts)
    {
        shortcuts.On(EShortcutCommand.OpenPopup, OpenAnyPopup);
        shortcuts.On(EShortcutCommand.GoToScene, GoToUIScene);
        shortcuts.On(EShortcutCommand.UseInventoryItem, UseInventoryItem);
        shortcuts.On(EShortcutCommand.Resupply, Resupply);
        shortcuts.On(EShortcutCommand.ChaosGemPopup, static _ => UIResupplyChaosGemPopup.Open());
        shortcuts.On(EShortcutCommand.Package, OpenShop);
        shortcuts.On(EShortcutCommand.ItemTooltip, static item => ItemTooltip(item.Param(0), item.Target?.Owner));
        shortcuts.On(EShortcutCommand.GotoCommanderScene, CommanderShortcut.Run);
        shortcuts.On(EShortcutCommand.OpenToast, static item => UIToastManager.Instance.ShowToast(item.Param(0)));
        shortcuts.On(EShortcutCommand.OpenEventPopup, OpenEventPopup);
        // The character's id is read when the shortcut runs, not at registration, so it is that of
        // the current character.
        shortcuts.On(
            EShortcutCommand.OpenProfilePopup,
            static (item, _) => OpenProfilePopup(MyCharacterContextManager.Instance.CharacterId, item.GuideTargetId)
        );
    }

    /// <summary>
    /// The bag's case needs exactly two parameters and a readable tab; otherwise the shortcut goes
    /// on as for an ordinary popup, with the first parameter as its name.
    /// </summary>
    private static async Task OpenAnyPopup(ShortcutItem item, CancellationToken token)
    {
        // The second parameter names the tab at which the bag opens.
        if (item.Params is ["UIInventory", _] && item.Read<EItemInventoryCategory>(1) is { } tab)
        {
            await Opened(UIInventoryPopup.Open(tab), token);
            return;
        }
        // Without a watchtower there are no scouts, so it has to be built first.
        if (item.Param(0) == "UIScoutInfoPopup" && ScoutManager.ObservationPost is null)
        {
            // Runs as a shortcut of its own, with the text
            // `OpenBuildingLayerPopup(ObservationPost)`. The guide target of the first shortcut
            // isn't passed on.
            Shortcuts.StartShortcut($"OpenBuildingLayerPopup({EBuildingType.ObservationPost})");
            return;
        }
        await Opened(OpenPopup(item.Param(0)), token);
        Shortcuts.HighlightGuide(item.GuideTargetId);
    }

    private static void GoToUIScene(ShortcutItem item)
    {
        if (item.Param(0) == "Pub" && !VillageManager.Instance.HaveMyBuilding(EBuildingType.Pub))
            UIToastManager.Instance.ShowToastFormat(
                "Fail_NoBuildingInTheVillage",
                StringTable.GetBuildingNameString(nameof(EBuildingType.Pub))
            );
        else
            UISceneManager.Instance.OpenScene(item.Param(0), HandOver);

        // The second parameter names the commander with whom a commander screen opens.
        void HandOver(UIBase scene)
        {
            // Unsummoned commanders count, too. With an unknown commander, or a scene of another
            // type, the scene stays as it opened.
            if (CommanderManager.Instance.GetCommander(item.Param(1), bIncludeUnsummoned: true) is { } commander)
                (scene as UICommanderBaseScene)?.SetCommanderData(commander);
        }
    }

    private static async Task UseInventoryItem(ShortcutItem item, CancellationToken token)
    {
        if (InventoryManager.Instance.GetItemByGroupIdAndStuffOrStatId(item.Param(0), item.Param(1)) is not { } stack)
            UIToastManager.Instance.ShowToast("Failed_OpenInventoryPopupNoneItem");
        else if (await Opened(UIInventoryPopup.Open(stack), token) is not null)
            Shortcuts.PointAt(item.GuideTargetId, "useInventoryItem");
    }

    /// <summary>
    /// The first parameter is a bool and the next ones are currencies: `true` and two currencies
    /// give a list of two. Those after the fifth currency are ignored, and a single unreadable one
    /// among the first five stops the whole shortcut.
    /// </summary>
    private static void Resupply(ShortcutItem item)
    {
        const int MostCurrencies = 5;
        if (!bool.TryParse(item.Param(0), out var hasTargetAmount))
        {
            Log.Error($"The shortcut {item.Command} needs true or false, not '{item.Param(0)}'");
            return;
        }
        var types = new List<ECurrencyType>();
        for (var i = 1; i < item.Params.Count && i <= MostCurrencies; i++)
        {
            if (item.Read<ECurrencyType>(i) is not { } type)
                return;
            types.Add(type);
        }
        UIResupplyMainPopup.Open(types, hasTargetAmount);
    }

    private static void OpenShop(ShortcutItem item)
    {
        // The lock is checked here and not in `Package`, so direct callers of `Package` skip this
        // check.
        if (!ContentsManager.Instance.TellLock(EContentsType.PackageStore, item.Command, item.Param(0)))
            Package(item.Param(0));
    }

    private static void OpenEventPopup(ShortcutItem item)
    {
        var contents = ContentsManager.Instance;
        // The single event is checked first, and events as a whole only if that one isn't locked.
        if (!contents.TellLock(EContentsType.Event, item.Command, item.Param(0)) && !contents.TellLock(EContentsType.Event))
            EventManager.Instance.OpenEventPopup(item.Param(0));
    }
}
