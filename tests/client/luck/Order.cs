using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Realm;

namespace Verdanth.Luck;

/// <summary>What must hold whenever the player has closed everything, whatever happened before.</summary>
internal static class Order
{
    public const string Quit = "UISimpleExitPopup";

    // Seconds until the counter no longer waits for it.
    private const int LongestCarrying = 12;

    // Seconds until the camera has come down into the city after a login.
    private const int LongestArrival = 10;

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
        // What was just asked for comes first.
        ground.Run(2);
        // The way back leads through everything that is open to the question whether to quit.
        for (var steps = 0; Sight.IsOnMainScreen && !AsksOnlyToQuit; steps++)
        {
            if (steps == 40)
            {
                tell($"The way back does not get past {Sight.Top}, {UIManager.Instance.GetLastOpenedUI<UIBase>()}");
                break;
            }
            GoBack(ground);
        }
        // A toast on top takes it first.
        for (var steps = 0; steps < 5 && Sight.Popup == Quit; steps++)
            GoBack(ground);
        ground.Run(5);
        // Windows come by themselves too, and a request that was lost long ago may end in a new login.
        for (var seconds = 0; seconds < LongestArrival && Sight.IsOnMainScreen && CameraManager.Instance.CameraLocked; seconds++)
            ground.Run(1);
        if (Sight.IsOnMainScreen && Sight.Top == Sight.MainScreen && !ground.Runtime.IsQuitting)
            CheckMainScreen(ground, tell);
    }

    /// <summary>The quick way to the bare main screen; false when that is not there yet.</summary>
    public static bool CloseEverything(Playground ground)
    {
        if (!Sight.IsOnMainScreen && !ComeBack(ground, 20))
            return false;
        UIManager.Instance.ClosePopupAll();
        UIManager.Instance?.CloseLayerPopup();
        VillageManager.Instance?.MyVillageUnselect();
        ground.Run(0.3);
        // Some notices lead to a new login when they close.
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
        // While the servers rest, a player can only leave and come again.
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
        foreach (var (type, amount) in player.Part<Wallet>().Currencies)
            Expect(me.GetResourceData(type)?.OwnAmount == amount, $"{type}: not what the realm says");
        // What a troop has brought home is counted once it has been carried there.
        for (var seconds = 0; seconds < LongestCarrying && WrongSlots().Any(); seconds++)
            ground.Run(1);
        foreach (var slot in WrongSlots())
            tell($"{slot.StuffId}: the HUD shows another number");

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

    // What wants a button to be pressed before the game goes on.
    private static UIBase? Asking
    {
        get
        {
            if (GameStarter.GameState == GameStarter.EGameState.Loading)
                return BuiltInUIManager.Instance.GetLastOpenedPopup();
            return UISceneManager.IsCreated ? UISceneManager.Instance?.CurrentUIScene as UILoginScene : null;
        }
    }

    // A stage and another world ask more than Escape.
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
            // A notice such as "Connect again" wants its answer first, and a refused login another try.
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
