using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The chronicle as the server has last told it: a story that a whole kingdom goes through, stage by stage.</summary>
public sealed class ChronicleManager : VanillaSingleton<ChronicleManager>
{
    private readonly Lifetime _life = new();
    private readonly Lifetime _fogNotice = new();
    private bool _isRequested;

    public ChronicleReddotData Reddot { get; } = new();

    /// <summary>Raised when new data have come, or when the chronicle has lifted the fog.</summary>
    public Signal OnUpdateChronicle { get; } = new();

    /// <summary>The server's last data; null until the first have come.</summary>
    public SC_ENTER_CHRONICLE? ChronicleData { get; private set; }

    public override void Restart()
    {
        _life.Clear();
        _fogNotice.Clear();
        base.Restart();
    }

    public void EndLogIn()
    {
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(
            _life,
            static _ => ContentsManager.Instance.UnlockContent(EContentsType.Chronicle)
        );
        NetworkManager.Instance.Send<SC_ENTER_CHRONICLE>(new CS_ENTER_CHRONICLE()).Forget();
    }

    /// <summary>
    /// Returns true when a stage that lifts the fog is over, or when the world has no chronicle. False while nothing is known.
    /// </summary>
    public bool CheckChronicleFogClear()
    {
        if (ChronicleData is not { } data)
            return false;
        var stages = DataContext.Tables.Chronicle.GetDataNodeByIndex(data.chronicleTemplateId)?.ChronicleStageList ?? [];
        return data.currentStageNumber == 0
            || stages.Any(stage => stage.StageNumber < data.currentStageNumber && stage.FogDataNode is { IsFogAllRemove: true });
    }

    public void OnSC_ENTER_CHRONICLE(SC_ENTER_CHRONICLE message)
    {
        if (message.result != EResultCS.Success)
            return;
        ChronicleData = message;
        if (CheckChronicleFogClear() && !FogManager.Instance.FogData.IsAllCleared)
            FogManager.Instance.FogClearFromChronicle();
        OnUpdateChronicle.Raise();
    }

    /// <summary>Lifts the fog. If there was any left, a toast tells the player at the next look at the map.</summary>
    public void OnSC_FOG_ALL_CLEAR_BY_CHRONICLE_NOTIFY()
    {
        if (!FogManager.Instance.FogData.IsAllCleared)
            CameraManager.Instance.CurrentLodReactive.Subscribe(_fogNotice, _ => AnnounceFogClear());
        FogManager.Instance.FogClearFromChronicle();
        OnUpdateChronicle.Raise();
    }

    public async Task OpenChroniclePopup()
    {
        if (await Ask<SC_ENTER_CHRONICLE>(new CS_ENTER_CHRONICLE()) is { result: EResultCS.Success } reply)
            _ = UIManager.Instance.OpenPopupAsync<UIChroniclePopup>("UIChroniclePopup", popup => popup.SetData(reply));
    }

    /// <summary>Opens the chronicle of a world that the player only visits. Nothing can be claimed there.</summary>
    public async Task OpenViewingChroniclePopup()
    {
        if (await Ask<SC_ENTER_CHRONICLE_FOR_VIEW>(new CS_ENTER_CHRONICLE_FOR_VIEW()) is { result: EResultCS.Success } reply)
            _ = UIManager.Instance.OpenPopupAsync<UIChroniclePopup>("UIChronicleViewingPopup", popup => popup.SetData(reply));
    }

    // Sends a request. Returns null when the server doesn't reply, or when an earlier request still waits for its reply.
    private async Task<T?> Ask<T>(OBase.Network.INetworkSerializable request)
        where T : class, OBase.Network.INetworkSerializable
    {
        if (_isRequested)
            return null;
        _isRequested = true;
        var reply = await NetworkManager.Instance.Send<T>(request, waitForPrevPacketResponse: true);
        _isRequested = false;
        return reply;
    }

    private void AnnounceFogClear()
    {
        if (LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod))
            return;
        _fogNotice.Clear();
        UIToastManager.Instance.ShowToast("EndChronicleFogAllRemove");
    }
}
