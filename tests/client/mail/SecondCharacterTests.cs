/*
 * Signs in a second player over plain message connections and lets this player and the real client
 * write to each other. The constructor asks the gateway for ports and one-time keys, then opens
 * one connection to the game and one to the utility service. The test sends a letter and a chat
 * line over them, answers both in the client's own windows, and reads the answers from the game
 * connection. BareClient.Await drops messages of other kinds on its way, so requests and waits
 * must follow the order in which the realm sends.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;
using Xunit;
using Kind = NetworkMessage.EMailContentsType;

namespace Verdanth.Tests;

/// <summary>Tests letters and chat with another player's character, which has connections of its own.</summary>
public sealed class SecondCharacterTests : MailTest
{
    private const long Account = 4242;
    /// <summary>
    /// Holds a markup tag and a format placeholder, both of which have to appear on screen as
    /// typed. If either were interpreted, the label would differ from what AssertShown waits for.
    /// </summary>
    private const string Shout = "<size=90>Hello {0}";

    /// <summary>
    /// Opened by the constructor and closed by the using declarations at the start of the test.
    /// </summary>
    private readonly BareClient _game,
        _utility;

    public SecondCharacterTests()
    {
        // Needed only for the ports and keys, so it closes when the constructor ends.
        using var gateway = new BareClient(Realm!.GatewayPort, MessagePrefix.GC);
        var game = gateway.Ask<GC_AUTH>(
            new CG_AUTH
            {
                publishserId = Account,
                bpToken = "other",
                bpaCode = "",
            }
        );
        // Comes without a request of its own, after the answer to the login. It carries a separate
        // port and key, as the game's key is not the one used for the utility service.
        var utility = gateway.Await<GC_REGISTER_UTILITY>();
        _game = new BareClient(game.socialListenPort, MessagePrefix.SC);
        // Waiting for the end of the login, and not just for the first answer, lets the test look
        // up this account's player right away.
        _game.Ask<SC_LOGIN_END>(
            new CS_AUTH
            {
                publisherId = Account,
                oneTimeKey = game.oneTimeKey,
                clientInfo = new ClientInfo(),
            }
        );
        _utility = new BareClient(utility.utilityListenPort, MessagePrefix.UC);
        _utility.Ask<UC_AUTH>(
            new CU_AUTH
            {
                publisherId = Account,
                oneTimeKey = utility.oneTimeKey,
                clientInfo = new ClientInfo(),
            }
        );
    }

    [Fact]
    public void A_letter_and_a_personal_line_arrive_as_plain_text_and_are_answered()
    {
        using var game = _game;
        using var utility = _utility;
        var other = Realm!.PlayerOf(Account)!;
        var myName = MyCharacterContextManager.Instance.MyCharacterContextData!.Name;
        var myId = utility.Ask<UC_CHARACTER_NAME_CHECK>(new CU_CHARACTER_NAME_CHECK { characterName = myName }).characterId;

        utility.Ask<UC_PERSONAL_MAIL_SEND>(
            new CU_PERSONAL_MAIL_SEND
            {
                receiveCharacterIdList = [myId],
                title = "Trade?",
                contents = Shout,
            }
        );
        Until(() => Groups(EMailCategory.Personal).Count == 2);
        var letter = Read(EMailCategory.Personal, Kind.PersonalUserMessage);
        Assert.EndsWith(other.Name, TextOf(letter, EMailCommonPropertyID.FirstTitle));
        AssertShown("MailTextBody", Shout);
        Press("reply");
        Write("letter", "Gladly");
        Press("send");
        Until(() => Seen("MailReplyPopup") is null);
        // Two mail lists are waiting on this connection, in this order: the sender's own copy of
        // the first letter, then the reply. Nothing has read them before, since the letter itself
        // went over the utility connection.
        var copy = SummaryOf(game.Await<SC_MAIL_LIST>());
        var answer = SummaryOf(game.Await<SC_MAIL_LIST>());
        Assert.Equal(
            (other.CharacterId, myId, "Trade?", true),
            (copy.sender.characterId, answer.sender.characterId, answer.title, answer.isReply)
        );
        // The pushed mail is only a summary. The text of the reply lies in a document of its own,
        // which has to be loaded from the summary's address.
        var document = AzureBlobManager.Instance.GetDataFromJson<PersonalMailDetailSchema>(answer.detailUrl);
        Until(() => document.IsCompleted);
        Assert.Equal("Gladly", document.Result!.mainText);

        UIManager.Instance.ClosePopupAll();
        game.Ask<SC_CHAT_RESPONSE>(
            new CS_PRIVATE_CHAT
            {
                listenerId = myId,
                message = Shout,
                metaData = new ChatMetaData(),
            }
        );
        Until(() => ChatManager.Instance.HasAnyChatRoomInCategory(EChatCategory.PersonalChat));
        var room = ChatManager.Instance.GetChatRoomById(EChatCategory.PersonalChat, $"{other.CharacterId}")!;
        // The room has not been opened yet, so the one line received still counts as unread.
        Assert.Equal((other.Name, 1), (room.ChatRoomName, room.GetReddotValue()));
        ChatManager.OpenChatPopupByRoom(room);
        AssertShown("UIChatPopup", Shout);
        Write("words", "Well met");
        Press("send");
        // Until now the latest line was the other player's. Once it is the player's own, the
        // answer has reached the room.
        Until(() => room.LatestChatData is TranslatedChatData { IsMine: true });
        Assert.Equal("Well met", game.Await<SC_PRIVATE_CHAT>().messages.Single().message);
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// Expects exactly one mail in each push, and throws if there are none or several.
    /// </summary>
    private static PersonalMailSchema SummaryOf(SC_MAIL_LIST push) =>
        MailJson.Read<PersonalMailSchema>(push.loadedMails.Single().contents)!;

    /// <summary>
    /// Compares whole label texts with the literal form of the words, so a label that merely
    /// contains them doesn't count. While the window is closed the comparison yields null, which is
    /// not true, and the wait goes on.
    /// </summary>
    private void AssertShown(string window, string words) =>
        Until(() => Seen(window)?.FindAllBelow<Label>().Exists(label => label.Text == Markup.Literal(words)) == true);
}
