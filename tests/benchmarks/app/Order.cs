/*
 * Leads the game back to its default scene, closes what is open with the Escape key, and then
 * compares the state of the interface, the camera and the player's currencies with what is
 * expected. Check does this in a fixed order, since the comparisons mean something only once
 * nothing is open any more. IsIn is both the test for being back and the hand that gets there, as
 * it presses and taps while the runtime keeps asking it. Faults go to the caller's `tell` and do
 * not stop the run.
 */
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>What must hold whenever the player has closed everything, whatever happened before.</summary>
internal static class Order
{
    private const string Quit = "UISimpleExitPopup";

    public static void Check(Runtime runtime, RealmHost realm, Action<string> tell)
    {
        Console.WriteLine($"{GameClock.RealTime / 60:F1} min: check");
        // IsIn answers notices and leaves other screens while it is being asked, so this wait is
        // itself the way back. If it fails, the game is restarted for the next check and the
        // comparisons are left out, as they would only repeat the one fault.
        if (!runtime.RunUntil(IsIn, 150))
        {
            tell(
                $"No way back into the game: {GameStarter.GameState}, {GameStarter.CurrentStep.CurrentValue}, {UISceneManager.Instance?.CurrentScene?.Node.Id}, {TopPopup}"
            );
            GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
            runtime.RunUntil(IsIn, 60);
            return;
        }
        // What was just asked for comes first.
        runtime.Run(2, 0.1);
        // The way back leads through everything that is open to the question whether to quit.
        for (
            var steps = 0;
            TopPopup != Quit || UIManager.Instance.GetOpenedUI<UIPopupBase>() != UIManager.Instance.GetLastOpenedPopup();
            steps++
        )
        {
            // After 40 presses without getting there the loop gives up, but the comparisons below
            // still run and name what stayed open.
            if (steps == 40)
            {
                tell(
                    $"The way back does not get past {TopPopup ?? $"{UIManager.Instance.GetLastOpenedUI<UIBase>()} ({UIManager.Instance.GetLastOpenedUI<UIBase>()?.State})"}"
                );
                break;
            }
            Keys.Press(Key.Escape);
            runtime.Run(1.2, 0.1);
        }
        // A toast on top takes it first.
        for (var steps = 0; steps < 5 && TopPopup == Quit; steps++)
        {
            // Escape also answers the question whether to quit, so one press is enough unless
            // something above it takes the key. The test of TopPopup before each further press
            // keeps Escape from asking the question anew.
            Keys.Press(Key.Escape);
            runtime.Run(1.2, 0.1);
        }
        runtime.Run(8, 0.1);

        var ui = UIManager.Instance;
        var camera = CameraManager.Instance;
        Expect(TopPopup is null, $"{TopPopup} is still open");
        Expect(!ui.HasOpened<UILayerPopupBase>(), $"{ui.GetOpenedUI<UILayerPopupBase>()} is still open");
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
        if (realm.Players.ToList().Find(player => player.CharacterId == me.CharacterId) is not { } player)
        {
            tell("The player's character is unknown to the realm");
            return;
        }
        // A currency of which the client has no data gives null, which equals no amount, so it is
        // a fault even where the realm says 0.
        foreach (var (type, amount) in player.Part<Wallet>().Currencies)
            Expect(me.GetResourceData(type)?.OwnAmount == amount, $"{type}: not what the realm says");
        foreach (var slot in UISceneManager.Instance.CurrentUIScene!.FindAllBelow<UIResourceSlot>())
            Expect(
                !slot.IsActive || slot.Amount == StuffUtil.GetAmount(slot.StuffType, slot.StuffId),
                $"{slot.StuffId}: the HUD shows another number"
            );

        void Expect(bool holds, string fault)
        {
            if (!holds)
                tell(fault);
        }
    }

    /// <summary>
    /// Null stands for no manager, no popup or a popup without a node. It is looked up anew at each
    /// use, so loops that test it see the effect of the last key.
    /// </summary>
    private static string? TopPopup => UIManager.IsCreated ? UIManager.Instance?.GetLastOpenedPopup()?.PopupNode?.Id : null;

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
        // The stage comes first, whatever the scene's id. In the default scene nothing is pressed,
        // since Escape there would bring up the question whether to quit.
        if (AdventureFieldStateMachine.Current is { } stage)
            stage.GiveUp().Forget();
        else if (id == "HUDVisit")
            SocialServerManager.Instance.ReturnWorld();
        else if (id != "DefaultScene")
            Keys.Press(Key.Escape);
    }

    private static bool IsIn()
    {
        // A notice such as "Connect again" wants its answer first, and a refused login another try.
        if (GameClock.Frame % 120 == 0)
        {
            if (TopPopup is not null)
                Keys.Press(Key.Escape);
            else if (Asking?.FindBelow<UIORVEKButton>() is { IsActive: true } again)
                Fingers.Tap(again.Owner);
            else if (GameStarter.IsInGame && UISceneManager.Instance?.IsCurrentSceneReady() == true)
                LeaveScreen(UISceneManager.Instance.CurrentScene!.Node.Id);
        }
        return GameStarter.IsInGame
            && GameManager.IsCreated
            && GameManager.Instance is { IsEndLogin: true }
            && UISceneManager.Instance is { } scenes
            && scenes.IsCurrentSceneReady()
            && scenes.CurrentScene!.Node.Id == "DefaultScene";
    }
}
