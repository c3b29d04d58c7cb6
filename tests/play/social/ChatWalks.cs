/*
 * Walks through the chat as a player does: a line to the kingdom, a private room with a neighbour,
 * and a place on the map shared as a message. Say sends a line and waits until the room has it,
 * while Look, TapOnMap and CloseAll come from the base class. Each part ends in a state that the
 * next one needs, so the steps cannot change places.
 */
using System.Numerics;
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

public sealed class ChatWalks : SocialWalk
{
    private static UIChatPopupBase Chat => UIManager.Instance.GetOpenedUI<UIChatPopupBase>()!;

    [Fact]
    public void The_player_talks_to_the_kingdom_and_to_a_neighbour_and_shares_a_place()
    {
        Look("chatStrip", "strip");
        Press("chatStrip");
        Until(() => Seen("UIChatPopup") is not null);
        Wait(0.4);
        Say("Hello, everybody! This is a rather long line, which has to wrap in its bubble, since it goes on <b>and on</b>.");
        Look("ChatOwnLine", "kingdom");

        Press("newRoom");
        Until(() => Seen("wanted") is not null);
        Wait(0.4);
        Press("wanted");
        Type("Miru");
        Press("add");
        Until(() => Seen("found/view/content/ChatRecipientRow") is not null);
        Press("found/view/content/ChatRecipientRow");
        Look("found/view/content/ChatRecipientRow", "search");
        Press("membersTab");
        Look("ranks", "members");
        Press("searchTab");
        Press("confirm");
        // The room named after the neighbour must be the selected one before anything is said,
        // because Say checks the selected room.
        Until(() => Chat.CurrSelectedChatRoom?.ChatRoomName == "Miru");
        Wait(0.4);
        Press("words");
        Say("Shall we keep the peace?");
        Runtime.Run(5, 0.1);
        Look("ChatLine", "personal");
        // The last visible row is the newest line, and the portrait in it opens the tooltip about
        // its writer.
        Tap(PlaceOf(Find("lines").Find<UIScrollListView>()!.VisibleRows[^1].Root.FindBelow<UIUserThumbnailWidget>()!.Owner));
        Until(() => UIManager.Instance.RootCanvas.FindBelow<UITooltipAllianceAuthority>() is not null);
        Look("ChatLine", "talker");
        UITooltip.CloseAllTooltip();
        CloseAll();

        var place = TapOnMap<FieldObjectGatherable>(Me.CityPosition, _ => true).GetWorldPosition();
        Look("share", "panel");
        Press("share");
        Until(() => Seen("personalTab") is not null);
        Wait(0.4);
        Press("personalTab");
        Look("UIShareUserSelectPopup", "whom");
        Press("confirm");
        Wait(0.4);
        Look("UIShareLocationPopup", "share");
        Press("post");
        Look("ChatOwnPlaceLine", "place");
        // Moves the view 300 away on both axes, so that only the shared line can bring it back to
        // within 1 of the place.
        CameraManager.Instance.SetViewPointOnField(place + new Vector2(300), teleport: true);
        Press("sharedPlace");
        Until(() => Seen("UIChatPopup") is null && Vector2.Distance(CameraManager.Instance.ViewPointOnField, place) < 1);
    }

    /// <summary>
    /// Types into whatever has the focus, so the caller sees to that. The message must arrive
    /// unchanged, tags included.
    /// </summary>
    private void Say(string text)
    {
        Type(text);
        Press(Key.Enter);
        Until(() => Chat.CurrSelectedChatRoom!.LatestChatData?.Message == text);
    }
}
