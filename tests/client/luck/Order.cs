using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Realm;

namespace Verdanth.Luck;

/// <summary>
/// Checks that the game is in order once the player has closed all windows: nothing is locked, hidden or different from the realm.
/// </summary>
internal static class Order
{
    public const string Quit = "UISimpleExitPopup";

    // Seconds until the numbers at the screen's top include the goods that a troop has just brought home.
    private const int MaxCarrySeconds = 12;

    // Seconds until the camera has come down into the city after a login.
    private const int MaxArrivalSeconds = 10;

    public static void Check(Playground ground, Action<string> tell)
    {
        if (!ComeBack(ground, 150))
        {
            tell(
                $"No way back into the game: {GameStarter.GameState}, {GameStarter.CurrentStep.CurrentValue}, {Sight.Scene}, {Sight.Top}{Holding()}"
            );
            ground.RestartProgram();
            ComeBack(ground, 60);
            return;
        }
        // Lets the requests that the player has just made come to their end.
        ground.Run(2);
        // Escape closes one window after another. On the bare main screen it asks whether to quit.
        for (var steps = 0; Sight.IsOnMainScreen && !AsksOnlyToQuit; steps++)
        {
            if (steps == 40)
            {
                tell($"The way back does not get past {Sight.Top}, {UIManager.Instance.GetLastOpenedUI<UIBase>()}");
                break;
            }
            GoBack(ground);
        }
        // Closes the question whether to quit. Escape may first close a toast that lies over it.
        for (var steps = 0; steps < 5 && Sight.Popup == Quit; steps++)
            GoBack(ground);
        ground.Run(5);
        // The camera may be locked for a while: windows also open by themselves, and a request that was lost long ago may end in a new
        // login.
        for (var seconds = 0; seconds < MaxArrivalSeconds && Sight.IsOnMainScreen && CameraManager.Instance.CameraLocked; seconds++)
            ground.Run(1);
        if (Sight.IsOnMainScreen && Sight.Top == Sight.MainScreen && !ground.Runtime.IsQuitting)
            CheckMainScreen(ground, tell);
    }

    /// <summary>Quickly closes all windows. Returns false when the main screen cannot be reached yet.</summary>
    public static bool CloseEverything(Playground ground)
    {
        if (!Sight.IsOnMainScreen && !ComeBack(ground, 20))
            return false;
        UIManager.Instance.ClosePopupAll();
        UIManager.Instance?.CloseLayerPopup();
        VillageManager.Instance?.MyVillageUnselect();
        ground.Run(0.3);
        // Closing some notices starts a new login.
        return ComeBack(ground, 20);
    }

    private static string Holding()
    {
        if (!UISceneManager.IsCreated)
            return "";
        var change = UISceneManager.Instance.IsSceneChanging ? ", the scene is changing" : "";
        return $"{change}, the input is blocked by: {string.Join(", ", UIManager.Instance.InputBlockReasons)}";
    }

    private static bool AsksOnlyToQuit => UIManager.Instance.GetOpenedUI<UIPopupBase>()?.PopupNode?.Id == Quit && Sight.Popup == Quit;

    private static void GoBack(Playground ground)
    {
        // During maintenance the player can only close the game and start it again.
        if (Sight.Popup == "UIMaintenancePopup")
        {
            ground.RestartProgram();
            ComeBack(ground, 60);
            return;
        }
        Keys.Press(Key.Escape);
        ground.Run(0.8);
    }

    private static void CheckMainScreen(Playground ground, Action<string> tell)
    {
        var ui = UIManager.Instance;
        var camera = CameraManager.Instance;
        var reachable = Sight.Reachable<ITakesClick>();
        Expect(
            reachable.Count >= 3,
            $"Something lies over the main screen: {Hits.First(Screen.Size / 2)?.Object}, {reachable.FirstOrDefault()}"
        );
        Expect(!ui.InputBlockReasons.Any(), $"The input is blocked: {string.Join(", ", ui.InputBlockReasons)}");
        Expect(NewInputManager.Instance.CanFireInputEvent, "Touches of the map are blocked");
        Expect(!camera.CameraLocked, "The camera is locked");
        Expect(!camera.MapSyncPaused.CurrentValue, "The map is not kept in step");
        Expect(!camera.ZoomLocks.IsHeld.CurrentValue, $"The zoom is locked: {string.Join(", ", camera.ZoomLocks.Reasons)}");
        Expect(
            !UISceneManager.Instance.IsHideScene(),
            $"The HUD is hidden: {string.Join(", ", UISceneManager.Instance.HideSceneReason.Keys)}"
        );

        var me = MyCharacterContextManager.Instance;
        if (ground.Me is not { } player)
        {
            tell("The player's character is unknown to the realm");
            return;
        }
        // The realm may have changed an amount just now, and the game hears of that a moment later.
        if (WrongCurrencies().Count > 0)
            ground.Run(0.5);
        foreach (var type in WrongCurrencies())
            tell($"{type}: not what the realm says");
        // The numbers at the screen's top leave out what a troop has brought home until an animation has carried it there.
        for (var seconds = 0; seconds < MaxCarrySeconds && WrongSlots().Any(); seconds++)
            ground.Run(1);
        foreach (var slot in WrongSlots())
            tell($"{slot.StuffId}: the HUD shows another number");

        List<ECurrencyType> WrongCurrencies() =>
            [
                .. player
                    .Part<Wallet>()
                    .Currencies.Where(one => me.GetResourceData(one.Key)?.OwnAmount != one.Value)
                    .Select(static one => one.Key),
            ];

        static IEnumerable<UIResourceSlot> WrongSlots() =>
            UISceneManager
                .Instance.CurrentUIScene!.FindAllBelow<UIResourceSlot>()
                .Where(static slot => slot.IsActive && slot.Amount != StuffUtil.GetAmount(slot.StuffType, slot.StuffId));

        void Expect(bool holds, string fault)
        {
            if (!holds)
                tell(fault);
        }
    }

    // The loading screen's message or the login screen, where the game waits for a button; null for none.
    private static UIBase? Asking
    {
        get
        {
            if (GameStarter.GameState == GameStarter.EGameState.Loading)
                return BuiltInUIManager.Instance.GetLastOpenedPopup();
            return UISceneManager.IsCreated ? UISceneManager.Instance?.CurrentUIScene as UILoginScene : null;
        }
    }

    // Leaves a full-screen interface. Escape is enough but for a stage of the adventure and for a visit to another world.
    private static void LeaveScreen(string id)
    {
        if (AdventureFieldStateMachine.Current is { } stage)
            stage.GiveUp().Forget();
        else if (id == "HUDVisit")
            SocialServerManager.Instance.ReturnWorld();
        else if (id != Sight.MainScreen)
            Keys.Press(Key.Escape);
    }

    private static bool ComeBack(Playground ground, double seconds)
    {
        var end = ground.Seconds + seconds;
        while (!Sight.IsOnMainScreen || ground.Runtime.IsQuitting)
        {
            if (ground.Seconds >= end)
                return false;
            // A message such as "Connect again" must be closed first, and a refused login must be tried again.
            if (ground.Runtime.IsQuitting)
                ground.RestartProgram();
            else if (Sight.Popup is not null)
                Keys.Press(Key.Escape);
            else if (Asking?.FindBelow<UIORVEKButton>() is { IsActive: true } again)
                Fingers.Tap(again.Owner);
            else if (GameStarter.IsInGame && Sight.Scene is { } scene)
                LeaveScreen(scene);
            ground.Runtime.Run(1, 0.05);
        }
        return true;
    }
}
