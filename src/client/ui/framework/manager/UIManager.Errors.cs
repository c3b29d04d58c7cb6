using DataCenter;
using R3;

namespace Verdanth;

/// <summary>Tells the player of errors: with the popup or toast whose row has the error's id, else with a general notice.</summary>
public sealed partial class UIManager
{
    private const string NO_ANSWER_POPUP = "UINoServerResponsePopup";
    private const string GENERAL_POPUP = "ErrorMessageNotice";

    // Returns the popup for a login that the game server refuses, which leads back to the login. Null for any other code.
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

    /// <summary>Shows why a server has refused a request.</summary>
    public void ShowServerError(EResultCS result, params object[] formatArgs)
    {
        // The text of this refusal names the research, which only a caller who knows the gather point can pass. Others show a more general
        // text.
        if (result == EResultCS.FailedTroopGatherNeedsResearch && formatArgs.Length == 0)
            UIToastManager.Instance.ShowToast("GatherNeedsSomeResearch");
        else if (NeedToShowServerError(result) && !OpenLayerPopupAsyncLoginError(result))
            ShowError("ServerError_" + result, IsHandledTypeByClient(result), formatArgs);
    }

    /// <summary>Shows why the client itself has refused something.</summary>
    public void ShowClientError(string name, params object[] formatArgs) => ShowError("ClientError_" + name, isSilent: false, formatArgs);

    /// <summary>False for a refusal that is no fault of the player's, and is not shown.</summary>
    public static bool NeedToShowServerError(EResultCS code) => code != EResultCS.FailedInvalidWeekAttendanceBook;

    /// <summary>Whether the screen that sent the request tells the player of this refusal itself.</summary>
    public static bool IsHandledTypeByClient(EResultCS code) =>
        code is EResultCS.FailedFreeGrowthFundRewardCount or EResultCS.FailedPremiumGrowthFundRewardCount;

    /// <summary>Opens the popup for a failed login. Returns false when the code means something else.</summary>
    public bool OpenLayerPopupAsyncLoginError(EResultCS code)
    {
        if (LoginPopup(code) is not { } id)
            return false;
        OpenErrorPopup(id, Reconnect);
        return true;
    }

    /// <summary>Shows why the gateway has refused a request. An outdated game can only be quit.</summary>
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

    /// <summary>Tells the player that a request got no answer in time. The game connects again when the popup closes.</summary>
    [Listed]
    public void HandleDoNotReceivePairPacket(ushort protocol) => OpenErrorPopup(NO_ANSWER_POPUP, Reconnect);

    /// <summary>Opens a notice whose row and texts have that id.</summary>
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
        else if (!IsPopupOpen(GENERAL_POPUP))
            OpenPopupAsync<UIPopupBase>(GENERAL_POPUP, popup => popup.OverrideDesc = id);
    }

    /// <summary>
    /// Opens an error's popup, and ends all blocks of the input so that the player can close it. `closed` runs however the popup closes.
    /// While the same popup is open, no second one opens and `closed` is ignored: many failures at once are shown as one.
    /// </summary>
    public void OpenErrorPopup(string id, Action closed)
    {
        LiftInputBlocks();
        if (!IsPopupOpen(id))
            OpenPopupAsync<UIPopupBase>(id, popup => popup.ClosedEvent.Take(1).Subscribe(_ => closed()));
    }

    private bool IsPopupOpen(string id) => _openedPopupUI.Exists(popup => popup.PopupNode?.Id == id && popup.IsStillOpen);

    private void LiftInputBlocks()
    {
        NewInputManager.Instance.UnblockAll();
        ReleaseAllInput();
    }

    private static void Reconnect() => GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
}
