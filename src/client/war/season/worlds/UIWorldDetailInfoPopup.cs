/*
 * Asks the server for a kingdom's details and shows them in a window. `Open` copies the reply into
 * the caller's `SocialServerInfo` and only then opens the window. `SetData` has to store that
 * object before `HandleInitialize` runs, which fills the window from it once.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A window about a kingdom, with its age, king and language, and a button for visiting it.</summary>
public sealed class UIWorldDetailInfoPopup : UIPopupBase
{
    [Required]
    private UIORVEKButton VisitButton;

    [Required]
    private UIORVEKText ElapsedTimeText;

    [Required]
    private Label LanguageText,
        KingText;

    private SocialServerInfo? _data;

    public static async Task Open(SocialServerInfo world)
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIWorldDetailInfoPopup",
            () => NetworkManager.Instance.Send<UC_KINGDOM_DETAIL>(new CU_KINGDOM_DETAIL { serverId = world.ServerId })
        );
        // A missing reply and a refusal both end here, before `world` is changed.
        if (reply?.result != EResultCS.Success)
            return;
        // A kingdom without a king gets an empty name, which `HandleInitialize` takes as the sign
        // that there is none.
        world.KingCharactername = reply.kingSummaryData?.kingCharacterName ?? "";
        world.KingAllianceInitial = reply.kingSummaryData?.kingAllianceInitial ?? "";
        world.LanguageType = reply.kingSummaryData?.languageType ?? default;
        world.IsFogAllClear = reply.fogAllClear;
        _ = UIManager.Instance.OpenPopupAsync<UIWorldDetailInfoPopup>("UIWorldDetailInfoPopup", popup => popup.SetData(world));
    }

    public void SetData(SocialServerInfo world)
    {
        _data = world;
        OverrideTitle = StringUtil.FormatUI("KingdomInfoTitle", WorldUtil.WorldIdToString(world.ServerId, false));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_data is not { } world)
            return;
        var hasKing = world.KingCharactername.Length > 0;
        ElapsedTimeText.SetTime(world.OpenTime);
        KingText.Text = hasKing
            ? Markup.Literal(AllianceUtil.GetFullName(world.KingAllianceInitial, world.KingCharactername))
            : StringUtil.FormatUI("None");
        // The language comes from the king's summary. Without a king it would only be the default
        // value, so a dash is shown.
        LanguageText.Text = (hasKing ? StringTable.GetLanguageNameString(world.LanguageType.ToString()) : null) ?? "-";
        // The state also carries the decision to `OnVisitClicked`, which answers a tap on the
        // dimmed button with a message.
        VisitButton.State =
            world.ServerId == SocialServerManager.Instance.CurrentWorldId.Value ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        VisitButton.OnClick.Listen(_disposables, () => OnVisitClicked(world));
    }

    /// <summary>
    /// Another kingdom can be visited only when its fog is all clear; the player's own needs no
    /// such check. The world on the screen is ruled out first.
    /// </summary>
    private void OnVisitClicked(SocialServerInfo world)
    {
        if (VisitButton.State == EUIButtonState.Dimmed)
            UIToastManager.Instance.ShowToast("FailedWorldVisitSameWorld");
        else if (world.IsFogAllClear || MyCharacterContextManager.Instance.IsMyServerId(world.ServerId))
            SocialServerManager.Instance.StartVisitServer(world.ServerId);
        else
            UIToastManager.Instance.ShowToast("FailedDifferentWorldVisitNotFogAllRemove");
    }
}
