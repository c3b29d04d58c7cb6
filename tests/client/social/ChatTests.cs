using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

public class ChatTests : BootTest
{
    public ChatTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static ChatManager Chat => ChatManager.Instance;
    private static ChatRoom Kingdom => Chat.GetOrCreateChatRoom(EChatCategory.KingdomChat);
    private static UIChatPopupBase Window => UIManager.Instance.GetOpenedUI<UIChatPopupBase>()!;
    private ChatFeature Server => Realm!.Feature<ChatFeature>();
    private long Neighbour => Realm!.People.Neighbours[0].CharacterId;
    private TextField Input => Seen("words")!.Find<TextField>()!;

    [Fact]
    public void What_was_read_stays_read_after_a_restart_and_a_new_room_counts_its_first_line()
    {
        Assert.Equal(30, Kingdom.GetReddotValue());
        Open(Kingdom);
        Assert.Equal(0, Kingdom.GetReddotValue());
        InRealm(player => Server.Whisper(Neighbour, player.CharacterId, "Psst"));
        Assert.Same(Kingdom, Window.CurrSelectedChatRoom);

        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        Assert.Equal(0, Kingdom.GetReddotValue());
        var personal = Chat.GetChatRoomById(EChatCategory.PersonalChat, $"{Neighbour}")!;
        Assert.Equal(1, personal.GetReddotValue());

        Open(personal);
        Press("leave");
        Until(() => Window.CurrSelectedChatRoom == Kingdom);
        Assert.False(Chat.HasAnyChatRoomInCategory(EChatCategory.PersonalChat));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_line_locks_the_field_for_its_cooldown_and_a_banned_one_is_not_heard()
    {
        Open(Kingdom);
        Keys.Type("Hi 😀<s>");
        Press("send");
        Until(() => Kingdom.LatestChatData!.Message == "Hi <s>");
        Assert.True(Input.ReadOnly);
        Assert.Equal(ESendChatResult.FailBanChatTime, Chat.SendServerChat("Again"));
        Until(() => Input is { ReadOnly: false, HasFocus: true });

        Assert.Equal(ESendChatResult.Success, Chat.SendAllianceChat("You idiot"));
        Assert.Equal(ESendChatResult.FailBanChatTime, Chat.SendServerChat("While that one is under way"));
        Until(() => !Chat.ChatTransmissionLocked);
        Assert.DoesNotContain(Chat.GetChatRoom(EChatCategory.AllianceChat)!.ChatDatas, line => line.Message == "You idiot");

        Keys.Type("Dear idiot");
        Press("send");
        Until(() => !Chat.ChatTransmissionLocked);
        Assert.Equal("Dear idiot", Input.Text);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_reader_who_has_scrolled_up_keeps_the_place_while_old_lines_go()
    {
        Cheat("ChatFlood", "200");
        Open(Kingdom);
        var board = Seen("lines")!.Find<UIScrollListView>()!;
        board.StartAt(100);
        Runtime.Step(2);
        var row = (UIScrollListView.OrvekScrollListBaseVH)board.VisibleRows[2];
        var line = row.TargetItem!;
        var height = row.Root.MakeRect().OnScreen.Top;

        Cheat("ChatFlood", "20");
        Assert.Equal(ChatRoom.ChatItemsLimit, Kingdom.ChatDatas.Count);
        Assert.Equal(height, board.GetViewHolderByItem(line)!.Root.MakeRect().OnScreen.Top, 0.5f);

        board.StartAt(board.Count - 1, 1);
        Cheat("ChatFlood", "20");
        Assert.NotNull(board.GetViewHolderByItem(Kingdom.LatestChatData!));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_translation_is_taken_back_with_the_room()
    {
        InRealm(_ => Server.Say(Neighbour, "¡Felicidades!"));
        Open(Kingdom);
        var row = Seen("lines")!.Find<UIScrollListView>()!.GetViewHolderByItem(Kingdom.LatestChatData!)!.Root;
        bool Shows(string text) => row.FindAllBelow<Label>().Exists(label => label.Text == text);
        Fingers.Tap(row.FindBelow<UIWidgetTranslateBase>()!.Translate!.Owner);
        Until(() => Shows("Congratulations!"));
        Window.OpenChatRoom(Chat.GetOrCreateChatRoom(EChatCategory.AllianceChat));
        Assert.Equal(ETranslateState.None, ((TranslatedChatData)Kingdom.LatestChatData!).TranslateInfo.TranslateState.Value);
    }

    [Fact]
    public void Lines_are_sorted_and_bad_ones_spoil_no_others()
    {
        var stranger = new ChatUserInfo
        {
            characterId = 7,
            name = "Far",
            socialId = 12,
            allianceInitial = "",
        };
        var me = new ChatUserIdInfo { chatUserId = MyCharacterContextManager.Instance.CharacterId };
        PrivateChatMessage Line(long id, long from, ChatMetaData? place = null) =>
            new()
            {
                seqId = id,
                talker = new ChatUserIdInfo { chatUserId = from },
                listener = me,
                message = "",
                metaData = place ?? new(),
            };
        Chat.OnSC_PERSONAL_CHAT(
            new SC_PRIVATE_CHAT
            {
                listeners = [stranger],
                messages =
                [
                    Line(7, 7, new ChatPositionData { posX = float.NaN }),
                    Line(4, 8),
                    Line(5, 7, new ChatPositionData { posX = 1e9f }),
                    Line(5, 7),
                ],
            }
        );

        var lines = Chat.GetChatRoom(EChatCategory.PersonalChat, stranger)!.ChatDatas.Cast<TranslatedChatData>().ToList();
        Assert.Equal([5L, 7L], lines.Select(line => line.Id));
        Assert.Equal("Far #0012", lines[0].Talker);
        Assert.True(WorldUtil.IsInWorld(lines[0].Position!.GetPosition()));
        Assert.Null(lines[1].Position);
    }

    [Fact]
    public void The_alliance_room_tells_who_leaves_and_goes_with_the_alliance()
    {
        var alliances = Realm!.Feature<AllianceFeature>();
        Press("toAlliance");
        InRealm(player => alliances.Leave(alliances.Of(player)!, alliances.NeighboursOf(alliances.Of(player)!)[^1].CharacterId));
        Assert.EndsWith("has left the alliance.", Seen("line3")!.Find<Label>()!.Text);
        Press("chatStrip");
        Until(() => Told == "UIChatPopup");
        Assert.Equal(EChatCategory.AllianceChat, Window.CurrSelectedChatRoom!.ChatCategory);

        InRealm(player => alliances.Leave(alliances.Of(player)!, player.CharacterId));
        Assert.Same(Kingdom, Window.CurrSelectedChatRoom);
        Assert.Equal(ESendChatResult.FailAllianceMemberKick, Chat.SendAllianceChat("Hello?"));
        Assert.Null(Chat.GetChatRoom(EChatCategory.AllianceChat));
        Assert.NotNull(Seen("toAlliance"));
        Assert.Equal("", Errors());
    }

    private void Open(ChatRoom room)
    {
        ChatManager.OpenChatPopupByRoom(room);
        Until(() => Told == "UIChatPopup");
        Runtime.Run(0.4, 0.05);
    }
}
