/*
 * Carries out the entries and test buttons of the cheat menu on the client. `Run` turns an
 * operation into a delegate and then calls it, while the pairs in `LocalTests` are bound straight
 * to buttons and never pass through `Run`. The methods here keep no state of their own: they flip
 * flags held by other classes and read them back where a toast reports the result. Work that takes
 * time goes to `Life.Run` of the cheat manager, which hands it a cancellation token for its waits.
 */
using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The actions of the cheat menu that the client carries out itself. Only `TrainingRandomSoldier` sends a command to the server.
/// </summary>
public static class CheatOperations
{
    /// <summary>
    /// The numbers follow from the order, so a member put in the middle shifts all after it. A menu
    /// item whose operation isn't set gets the first one, `Restart`.
    /// </summary>
    public enum EOperation
    {
        /// <summary>
        /// Both this and `Reconnect` flush the game state and differ only in the parameter that
        /// they pass.
        /// </summary>
        Restart,
        Reconnect,
        GCToggle,
        TrainingRandomSoldier,
        SoundMuter,
        ShowLogMenu,
        FogOnOff,
        CustomGridDrawer,
        NavMesh,
        Simplification,
        UIInputLock5Sec,
        CloseSocialSession,
        DoNotOpenCheat,
        ForcedException,
        CameraLagMovement,
    }

    /// <summary>
    /// Counts for each indicator style in `LockInput`, so the two styles together block input for
    /// about 10 seconds.
    /// </summary>
    private const double LockSeconds = 5;

    /// <summary>The menu's one-click buttons that run on the client instead of sending commands, with their labels.</summary>
    public static readonly (string Label, Action Test)[] LocalTests =
    [
        ("Fog Camera On/Off", ToggleFog),
        ("접속시간보상 팝업 오픈", OpenAccessTimeReward),
        ("시스템 팝업 테스트 (Show)", () => CallStackTest.CallStackTest1(ORVEKSystemErrorType.LogError, "Log text blah blah")),
        ("시스템 팝업 테스트 (Exception)", () => Task.FromException(new IndexOutOfRangeException()).Forget()),
        ("시스템 팝업 On/Off", ToggleSystemAlert),
        ("Toast Test", () => CheatManager.Instance.Life.Run(ShowSampleToasts)),
    ];

    public static void Run(EOperation operation)
    {
        // The switch only picks the delegate. A value without an arm throws here, before anything
        // has run.
        Action action = operation switch
        {
            EOperation.Restart => () => GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget(),
            EOperation.Reconnect => () => GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget(),
            EOperation.GCToggle => ToggleCollector,
            EOperation.TrainingRandomSoldier => TrainRandomSoldiers,
            EOperation.SoundMuter => ToggleSound,
            EOperation.ShowLogMenu => () => CheatManager.Instance.UseLog(!ExceptionLogHandler.Current.IsUseLog),
            EOperation.FogOnOff => ToggleFog,
            EOperation.CustomGridDrawer => CheatManager.Instance.Grid.Toggle,
            EOperation.NavMesh => NavMeshView.Toggle,
            EOperation.Simplification => () => Options.Simplification = !Options.Simplification,
            EOperation.UIInputLock5Sec => () => CheatManager.Instance.Life.Run(LockInput),
            EOperation.CloseSocialSession => () => NetworkManager.Instance.CloseSession(EConnector.Social),
            EOperation.DoNotOpenCheat => CloseForGood,
            EOperation.ForcedException => () => throw new InvalidOperationException("test exception please ignore"),
            EOperation.CameraLagMovement => () => CameraManager.Instance.UseCameraLag = !CameraManager.Instance.UseCameraLag,
            _ => throw new ArgumentOutOfRangeException(nameof(operation)),
        };
        // The exception of `ForcedException` is thrown by this call and goes on to the caller,
        // since nothing here catches it.
        action();
    }

    private static void ToggleCollector()
    {
        if (GarbageCollectorExample.IsEnabled)
            GarbageCollectorExample.DisableGC();
        else
            GarbageCollectorExample.EnableGC();
        // Reads the state again after the switch, so the toast shows the new state.
        CheatManager.Toast($"GC enabled : {GarbageCollectorExample.IsEnabled}");
    }

    private static void TrainRandomSoldiers()
    {
        var kinds = Array.FindAll(DataContext.Tables.Soldier.DataList, static row => row.IsTrainable);
        // Without a trainable row nothing is sent, and no index is drawn from an empty array.
        // Otherwise one row is drawn: template id 1203 would give the argument "1203 10000".
        if (kinds.Length > 0)
            CheatManager.Send(
                "SoldierCreate",
                string.Create(CultureInfo.InvariantCulture, $"{kinds[Chance.Below(kinds.Length)].TemplateId} 10000")
            );
    }

    private static void ToggleSound()
    {
        // The option must change before `ApplyOptions`, which gets no argument, or the old setting
        // would be applied again.
        Options.MuteSound = !Options.MuteSound;
        SoundManager.ApplyOptions();
    }

    private static void ToggleFog()
    {
        // Does nothing unless there is a fog manager with a living view. `IsCreated` is asked
        // first, so that `Instance` isn't touched without one.
        if (FogManager.IsCreated && FogManager.Instance.View.OrNull() is { } fog)
            fog.Owner.Active = !fog.Owner.Active;
    }

    private static async Task LockInput(CancellationToken token)
    {
        foreach (var style in new[] { InputBlockUI.EStyle.TransparentIndicator, InputBlockUI.EStyle.BlackIndicator })
        {
            // The block is disposed at the end of each round, so the transparent one is gone
            // before the black one starts. It is also released if the wait throws.
            using var block = UIManager.Instance.BlockInput(style, "cheat menu");
            await Wait.RealSeconds(LockSeconds, token);
        }
    }

    private static async Task ShowSampleToasts(CancellationToken token)
    {
        // The waits add up: the toasts appear at about 0, 1, 1.5, 2 and 3.5 seconds.
        var toasts = UIToastManager.Instance;
        toasts.ShowToast("TostTest_1", "TopHig, Large Message 1");
        await Wait.Seconds(1, token);
        toasts.ShowToast("TostTest_2", "TopMid Middle Message 2");
        await Wait.Seconds(0.5, token);
        toasts.ShowToast("TostTest_3", "TopLow Low Message 3");
        await Wait.Seconds(0.5, token);
        toasts.ShowToast("TostTest_4", "This is rolling text message example");
        await Wait.Seconds(1.5, token);
        toasts.ShowToast("TostTest_5", "This is special Toast Message!");
    }

    private static void CloseForGood()
    {
        // Nothing in this class sets the flag back to false.
        CheatManager.Instance.DoNotOpenCheat = true;
        CheatManager.Instance.OnActiveCheatMenu(false);
    }

    // Closes the menu first, since it would cover the popup.
    private static void OpenAccessTimeReward()
    {
        // Before the login has ended, only a toast appears and the menu stays open.
        if (!GameManager.Instance.IsEndLogin)
        {
            CheatManager.Toast("로그인 이후 팝업 오픈 가능!!");
            return;
        }
        CheatManager.Instance.OnActiveCheatMenu(false);
        MyCharacterContextManager.Instance.AccessTimeReward.OpenPopup().Forget();
    }

    private static void ToggleSystemAlert()
    {
        var setting = ORVEKSystemUtilityProjectSettingAsset.Instance;
        setting.SetEnable(!setting.Enable);
        CheatManager.Toast($"SystemAlertDialog.Enable changed : {setting.Enable}");
    }
}
