/*
 * Carries out what the network code asks of the game by passing each call to the manager in
 * charge. Message handlers reach it through `NetworkRun.Current.Game`, as `AccountEntry` does for
 * the end of the login. It keeps no state and looks the managers up at each call, so it also works
 * with those made after a restart. Teardowns are started without being awaited.
 */
using System.Numerics;
using DataCenter;
using Verdanth.Entries;

namespace Verdanth;

/// <summary>Lets the network connections act on the game: restart it, show popups, block the player's input.</summary>
internal sealed class GameConnection : NetworkGame
{
    public override bool IsInGame => GameStarter.IsInGame;

    public override ELanguageType Language => LanguageManager.Instance.GetELanguageType();

    public override (int Client, int Resource, int Network) Revision =>
        (ClientData.Revision.ClientRevision, ClientData.Revision.ResourceRevision, ClientData.Revision.NetworkRevision);

    /// <summary>
    /// A reconnect has no position here, so the camera begins at the player's own city and
    /// `toastId` is shown after its flight. Every other mode, even `Quit`, becomes a restart, which
    /// drops the toast.
    /// </summary>
    public override void Flush(EFlushMode mode, string? toastId = null) =>
        GameStarter
            .FlushGameState(mode == EFlushMode.Reconnect ? FlushGameStateParam.WorldVisit(toastId: toastId) : FlushGameStateParam.Restart())
            .Forget();

    public override IDisposable BlockInput(string reason) =>
        UIManager.Instance.BlockInput(InputBlockUI.EStyle.TransparentIndicator, reason);

    public override IDisposable CoverScreen(string reason) => UIManager.Instance.BlockInput(InputBlockUI.EStyle.BlackIndicator, reason);

    public override void ShowPopup(string id, Action closed) => UIManager.Instance.OpenErrorPopup(id, closed);

    public override void ShowServerError(EResultCS code) => UIManager.Instance.ShowServerError(code);

    public override void ShowToast(string id, string? text = null) => UIToastManager.Instance.ShowToast(id, text);

    public override void OnConnecting() => GameManager.Instance.ConnectionState = GameManager.EConnectionState.Connecting;

    public override void OnConnectionLost() => GameManager.Instance.ConnectionState = GameManager.EConnectionState.Failed;

    public override void OnReconnectEstablished() => GameManager.Instance.OnReconnectEstablished();

    public override void ChooseCivilization() => MyCharacterContextManager.Instance.OnSC_NEED_CREATE_ACCOUNT();

    public override void EndLogin() => GameManager.Instance.EndLogin();

    public override void ClearWorld() => GameFeatures.Tell(static feature => feature.ClearWorld());

    public override async Task ShowVisitedWorld()
    {
        // Ends with an exception when the game is torn down meanwhile, so that neither the
        // features nor the toast follow.
        await UISceneManager.Instance.OpenScene("HUDVisit").WaitAsync(GameStarter.CancellationTokenOnGameExit);
        GameFeatures.Tell(static feature => feature.Visiting());
        var world = SocialServerManager.Instance;
        var toast = world.CurrentWorldInfo.WorldType == EWorldType.SvS ? "WorldInfoSvS" : "WorldInfoKingdom";
        var number = WorldUtil.WorldIdToString(world.CurrentWorldId.Value, false);
        ShowToast(toast, StringUtil.SafeFormat(StringTable.GetUIToastTextString(toast), number));
    }

    /// <summary>
    /// The object id 0 makes `PlayCameraAction` fly to the position; an unknown id other than 0
    /// would lead to the player's city.
    /// </summary>
    public override Task LookAtVisitedWorld(Vector2? pos) =>
        GameManager.PlayCameraAction(EInitCameraAction.WorldVisit, pos ?? WorldVisitSetting.Instance.WorldVisitDefaultPos, 0);

    /// <summary>
    /// An object id other than 0 wins, and then `pos` and `toastId` are ignored. With 0 and no
    /// position, the camera goes to the player's city.
    /// </summary>
    public override void ReturnHome(Vector2? pos, long objectId, string? toastId) =>
        GameStarter
            .FlushGameState(objectId != 0 ? FlushGameStateParam.WorldVisit(objectId) : FlushGameStateParam.WorldVisit(pos, toastId))
            .Forget();

    public override string NewCharacterName => StringTable.GetUIString("AutoNickName") ?? "";

    public override long SavedNumber(string key) => OrvekPlayerPrefs.GetLongGlobal(key);

    public override void SaveNumber(string key, long value) => OrvekPlayerPrefs.SetLongGlobal(key, value);
}
