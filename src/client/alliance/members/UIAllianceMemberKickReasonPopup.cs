/*
 * Lets the player pick one reason and then asks the server to remove the member. `Open` supplies
 * the member's name and id, `HandleInitialize` selects a first reason, and each click on a row
 * passes through `OnClickTab`, which stores the reason and redraws the marks. The first button
 * sends whatever `_kickReason` holds at that time.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The window that removes a member from the alliance. The member is told the reason that is chosen here.</summary>
public sealed class UIAllianceMemberKickReasonPopup : UIAlliancePopupBase
{
    [Required]
    private UIBaseItemList _uiItemList;
    private string _name = "";
    private long _characterId;
    private EAllianceKickReason _kickReason;

    public static void Open(string name, long characterId) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceMemberKickReasonPopup>(
            "UIAllianceMemberKickReasonPopup",
            popup =>
            {
                (popup._name, popup._characterId) = (name, characterId);
                popup.OverrideTitle = StringUtil.SafeFormat(
                    StringTable.GetUIPopupTitleString("UIAllianceMemberKickReasonPopup"),
                    Markup.Literal(name)
                );
            }
        );

    public override void OnButton1Clicked()
    {
        // `Kick` builds its request before its first await, so the message carries the member and
        // the reason as they are at the click, whatever the base handler does next.
        Kick().Forget();
        base.OnButton1Clicked();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Starts with a reason already marked, so confirming without touching the list sends the
        // one that the player sees as chosen.
        OnClickTab(EAllianceKickReason.AllianceKickReason1);
    }

    private void OnClickTab(EAllianceKickReason chosen)
    {
        _kickReason = chosen;
        // The rows come from the enum itself, in the order of its values. A new value therefore
        // gets a row without a change here, but its button stays blank until the string table has
        // a text under the value's name.
        var reasons = Enum.GetValues<EAllianceKickReason>();
        _uiItemList.AddOrUpdateItems<UIAllianceChoiceItem>(
            reasons.Length,
            (i, item) =>
            {
                // Must be set before `SetData`, because the name is also the key for the reason's
                // text.
                item.Owner.Name = reasons[i].ToString();
                item.SetData(
                    StringTable.GetAllianceKickReasonTextString(item.Owner.Name) ?? "",
                    null,
                    reasons[i] == chosen,
                    () => OnClickTab(reasons[i])
                );
            }
        );
    }

    private async Task Kick()
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_MEMBER_KICK_REQUEST>(
            new CS_ALLIANCE_MEMBER_KICK_REQUEST { characterId = _characterId, kickReason = _kickReason }
        );
        // The list of members is not changed here; this only tells the player of a success.
        if (reply?.result == EResultCS.Success)
            Toast("SuccessAllianceKick", Markup.Literal(_name));
    }
}
