using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Tells the player what went wrong: with a popup or toast of its own where there is one, else with a general notice.</summary>
public sealed partial class UIManager
{
    private const string NO_ANSWER_POPUP = "UINoServerResponsePopup";
    private const string GENERAL_POPUP = "ErrorMessageNotice";

    // A login that the game server refuses. Each of these popups leads back to the login.
    private static string? LoginPopup(EResultCS code) =>
        code switch
        {
            EResultCS.FailedAuthInvalidBinaryRevision => "FailedAuthInvalidBinaryRevision",
            EResultCS.FailedAuthInvalidResourceRevision => "FailedAuthInvalidResourceRevision",
            EResultCS.FailedAuthInvalidNetworkRevision => "FailedAuthInvalidNetworkRevision",
            EResultCS.FailedServerNotResponse => NO_ANSWER_POPUP,
            EResultCS.FailedServerNotOpen => "UIServerClosePopup",
            EResultCS.FailedInvalidDbJob => "UIWorldNotKeptPopup",
            EResultCS.FailedServerNotOpenForNewbie or EResultCS.FailedServerOverChar => "UIServerOverCharPopup",
            EResultCS.FailedCreateSpawnArea => "UIFailCreateSpawnAreaPopup",
            _ => null,
        };

    private static bool IsOutdated(EResultCS code) =>
        code
            is EResultCS.FailedAuthInvalidBinaryRevision
                or EResultCS.FailedAuthInvalidResourceRevision
                or EResultCS.FailedAuthInvalidNetworkRevision;

    /// <summary>A server refused a request.</summary>
    public void ShowServerError(EResultCS result, params object[] formatArgs)
    {
        // This refusal's own text names the research, which only a caller who knows the gather point can give.
        if (result == EResultCS.FailedTroopGatherNeedsResearch && formatArgs.Length == 0)
            UIToastManager.Instance.ShowToast("GatherNeedsSomeResearch");
        else if (NeedToShowServerError(result) && !OpenLayerPopupAsyncLoginError(result))
            ShowError("ServerError_" + result, IsHandledTypeByClient(result), formatArgs);
    }

    /// <summary>The client refused something by itself.</summary>
    public void ShowClientError(string name, params object[] formatArgs) => ShowError("ClientError_" + name, isSilent: false, formatArgs);

    /// <summary>False for what is no fault of the player's.</summary>
    public static bool NeedToShowServerError(EResultCS code) => code != EResultCS.FailedInvalidWeekAttendanceBook;

    /// <summary>The screen that asked tells these itself.</summary>
    public static bool IsHandledTypeByClient(EResultCS code) =>
        code is EResultCS.FailedFreeGrowthFundRewardCount or EResultCS.FailedPremiumGrowthFundRewardCount;

    /// <summary>True when the code means that the login failed.</summary>
    public bool OpenLayerPopupAsyncLoginError(EResultCS code)
    {
        if (LoginPopup(code) is not { } id)
            return false;
        OpenErrorPopup(id, Reconnect);
        return true;
    }

    /// <summary>The gateway refused.</summary>
    [Listed]
    public void GCErrorPopup(EResultCS code)
    {
        if (IsOutdated(code))
            OpenErrorPopup(LoginPopup(code)!, Runtime.Current.Quit);
        else
        {
            LiftInputBlocks();
            ShowServerError(code);
        }
    }

    /// <summary>A request got no answer in time.</summary>
    [Listed]
    public void HandleDoNotReceivePairPacket(ushort protocol) => OpenErrorPopup(NO_ANSWER_POPUP, Reconnect);

    /// <summary>Says what the texts of that id say.</summary>
    public void OpenNoticePopup(string key) => OpenPopupAsync<UIPopupBase>(key);

    private void ShowError(string id, bool isSilent, object[] formatArgs)
    {
        var tables = DataContext.Tables;
        if (tables.UIPopup.GetDataNode(id) is not null)
            OpenPopupAsync(id);
        else if (tables.UIToast.GetDataNode(id) is not null)
        {
            if (isSilent)
                return;
            var text = StringTable.GetUIToastTextString(id);
            var message = formatArgs.Length > 0 ? StringUtil.SafeFormat(text, formatArgs) : text;
            var fallback = string.IsNullOrWhiteSpace(text) ? id : null;
            UIToastManager.Instance.ShowToast(id, string.IsNullOrWhiteSpace(message) ? fallback : message);
        }
        else
            OpenPopupAsync<UIPopupBase>(GENERAL_POPUP, popup => popup.OverrideDesc = id);
    }

    /// <summary>Whatever the game was waiting for, the player can close this, and the game goes on however it closes. Many failures at once are one to the player.</summary>
    public void OpenErrorPopup(string id, Action closed)
    {
        LiftInputBlocks();
        if (_openedPopupUI.Exists(popup => popup.PopupNode?.Id == id && !popup.IsDead && !popup.IsClosingOrClosed))
            return;
        OpenPopupAsync<UIPopupBase>(id, popup => popup.ClosedEvent.Take(1).Subscribe(_ => closed()));
    }

    private void LiftInputBlocks()
    {
        NewInputManager.Instance.UnblockAll();
        ReleaseAllInput();
    }

    private static void Reconnect() => GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
}
