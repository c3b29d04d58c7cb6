/*
 * Tests the chat from both ends: lines are said or whispered in the realm or handed to the
 * client's handler, and the rooms, the chat window and the strip on the main screen are then
 * examined. The constructor brings the game into the city before each test, and `Open` shows a
 * room in the window. Read marks and unsent words must outlive a restart, so several tests leave
 * the scene and call `Enter` again. `Window` and `Input` work only while the chat window is open.
 */
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

public class ChatTests : BootTest
{
    /// <summary>
    /// xUnit creates a new instance for each test, so each one starts the game and the realm anew.
    /// `Realm` is there only after `StartRealm`, which the members below rely on.
    /// </summary>
    public ChatTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static ChatManager Chat => ChatManager.Instance;
    private static ChatRoom Kingdom => Chat.GetOrCreateChatRoom(EChatCategory.KingdomChat);
    /// <summary>
    /// Looked up at each use, because closing the window or restarting the game puts another one in
    /// its place.
    /// </summary>
    private static UIChatPopupBase Window => UIManager.Instance.GetOpenedUI<UIChatPopupBase>()!;
    private ChatFeature Server => Realm!.Feature<ChatFeature>();
    private long Neighbour => Realm!.People.Neighbours[0].CharacterId;
    private TextField Input => Seen("words")!.Find<TextField>()!;

    [Fact]
    public void What_was_read_stays_read_after_a_restart_and_a_new_room_counts_its_first_line()
    {
        // While no line is marked as the last one read, only the oldest counts as read.
        Assert.Equal(29, Kingdom.GetReddotValue());
        // Opening the room marks its newest line as read, which brings the count down to zero.
        Open(Kingdom);
        Assert.Equal(0, Kingdom.GetReddotValue());
        InRealm(player => Server.Whisper(Neighbour, player.CharacterId, "Psst"));
        // A whisper that arrives while another room is open must not switch the window to the new
        // room.
        Assert.Same(Kingdom, Window.CurrSelectedChatRoom);

        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        Assert.Equal(0, Kingdom.GetReddotValue());
        var personal = Chat.GetChatRoomById(EChatCategory.PersonalChat, $"{Neighbour}")!;
        // The room is new and holds one line. If its oldest line counted as read, as in the
        // kingdom's room above, the whisper would go unnoticed.
        Assert.Equal(1, personal.GetReddotValue());
        Assert.Equal("1", Seen("whispers")!.FindBelow<Label>()!.Text);

        Open(personal);
        Until(() => Seen("whispers") is null);
        Press("leave");
        Until(() => Told == "UIChatDeletePopup");
        // Leaving asks first, so the room stays selected until the question is answered. Only then
        // does the window go back to the kingdom's room.
        Assert.Same(personal, Window.CurrSelectedChatRoom);
        Press("button1");
        Until(() => Window.CurrSelectedChatRoom == Kingdom);
        Assert.False(Chat.HasAnyChatRoomInCategory(EChatCategory.PersonalChat));
        Assert.Equal("", Errors());
    }

    // Lines are not in the order of their numbers, since each world counts its own.
    [Fact]
    public void Unread_is_whatever_came_after_the_last_read_line()
    {
        // These three arrive together and are put in the order of their numbers: 50, 60, 70. The
        // last one read is therefore 70, although 60 came last.
        Hear(70, 50, 60);
        Kingdom.UpdateLastReadChatData();
        Assert.Equal((70, 0), (Kingdom.LastReadSeqId, Kingdom.GetReddotValue()));
        Hear(4);
        Assert.Equal(1, Kingdom.GetReddotValue());
        Kingdom.UpdateLastReadChatData();
        Assert.Equal((4, 0), (Kingdom.LastReadSeqId, Kingdom.GetReddotValue()));

        // Hands one batch to the client's handler as if the server had sent it, which lets the
        // test choose the numbers.
        static void Hear(params long[] ids) =>
            Chat.OnSC_SERVER_CHAT(
                new SC_SERVER_CHAT
                {
                    messages =
                    [
                        .. ids.Select(static id => new ChatMessage
                        {
                            seqId = id,
                            talker = new ChatUserInfo { name = "", allianceInitial = "" },
                            message = "",
                            metaData = new(),
                        }),
                    ],
                }
            );
    }

    [Fact]
    public void A_line_that_was_read_just_before_the_end_of_the_game_stays_read_and_the_strip_keeps_its_room()
    {
        Chat.SetHUDChatCategory(EChatCategory.AllianceChat);
        Open(Kingdom);
        InRealm(_ => Server.Say(Neighbour, "One more thing"));
        // Only two frames pass between the new line and the restart, so the mark has to be kept at
        // once and not after some delay.
        Runtime.Step(2);
        var read = Kingdom.LastReadSeqId;
        Assert.Equal(Kingdom.LatestChatData!.Id, read);
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        // The same number and a count of zero show that the mark was stored. The strip's room was
        // chosen before the restart, too, and is checked next.
        Assert.Equal((read, 0), (Kingdom.LastReadSeqId, Kingdom.GetReddotValue()));
        Assert.Equal(EChatCategory.AllianceChat, Chat.GetHUDChatCategory());
    }

    [Fact]
    public void The_strip_holds_the_whole_talk_and_goes_to_its_newest_line()
    {
        var strip = Seen("chatStrip")!.FindBelow<UIScrollListView>()!;
        Assert.Equal(Kingdom.ChatDatas.Count, strip.Count);
        // Goes to the oldest line. A null holder for the newest one then means that it has no row
        // on the screen.
        strip.StartAt(0);
        Runtime.Step(2);
        Assert.Null(strip.GetViewHolderByItem(Kingdom.LatestChatData!));
        // Messages in other rooms and news of the alliance do not move the list for somebody who reads older lines.
        InRealm(player => Server.Whisper(Neighbour, player.CharacterId, "Psst"));
        AllianceManager.Instance.OnChangeEvent.Raise();
        Runtime.Step(2);
        Assert.Null(strip.GetViewHolderByItem(Kingdom.LatestChatData!));
        // A new line in the strip's own room does move the list to the end, unlike the whisper and
        // the alliance's news before it.
        InRealm(_ => Server.Say(Neighbour, "Psst"));
        Runtime.Step(2);
        Assert.NotNull(strip.GetViewHolderByItem(Kingdom.LatestChatData!));
    }

    [Fact]
    public void A_second_name_is_searched_although_the_first_is_still_out_and_found_players_line_up()
    {
        var (first, second) = (Realm!.People.Neighbours[0].Name, Realm.People.Neighbours[1].Name);
        Open(Kingdom);
        Press("newRoom");
        Until(() => Told == "UIChatRecipientPopup");
        var field = Seen("wanted")!.Find<TextField>()!;
        var list = Seen("found")!.Find<UIScrollListView>()!;
        Search(first);
        // The second search starts before the first is answered. The single player that is then
        // added must be the second, so a late answer to the first search may not take its place.
        Search(second);
        Press("add");
        Until(() => list.Count == 1);
        Search(first);
        Press("add");
        Until(() => list.Count == 2);
        Assert.Equal(
            [second, first],
            list.VisibleRows.Select(row => ((ChatUserInfo)((UIScrollListView.OrvekScrollListBaseVH)row).TargetItem!).name)
        );
        // The player who was added last is the selected one.
        Assert.Equal(first, ((ChatUserInfo)list.SelectedItem!).name);

        void Search(string name)
        {
            field.Text = name;
            // The search begins when the input ends, so the event is raised by hand after the text
            // is set.
            field.Ended.Raise(name);
        }
    }

    [Fact]
    public void The_next_line_can_be_written_during_the_cooldown_and_a_banned_one_comes_back_unheard()
    {
        Open(Kingdom);
        Keys.Type("Hi 😀<s>");
        Press("send");
        // The emoji is dropped and the angle brackets arrive as plain text, not as markup.
        Until(() => Kingdom.LatestChatData!.Message == "Hi <s>");
        Keys.Type("Dear");
        // The cooldown after the first line refuses a second one and hides the send button, but
        // the words being typed stay in the field.
        Assert.Equal(ESendChatResult.FailBanChatTime, Chat.SendServerChat("Again"));
        Assert.Null(Seen("send"));
        Until(() => Chat.CanSendChatMessage(Kingdom));
        Assert.Equal("Dear", Input.Text);
        // The unsent text is still there after the window was closed, but only in the room for which it was written.
        foreach (var (room, words) in ((EChatCategory, string)[])[(EChatCategory.AllianceChat, ""), (EChatCategory.KingdomChat, "Dear")])
        {
            UIManager.Instance.ClosePopupAll();
            // The old window has to be gone first, or `Input` could still find its field.
            Until(() => Seen("words") is null);
            Open(Chat.GetChatRoom(room)!);
            Assert.Equal(words, Input.Text);
        }

        // Success means only that the line was sent. The realm refuses it later, so the test waits
        // for the lock to open before it looks for the line in the room.
        Assert.Equal(ESendChatResult.Success, Chat.SendAllianceChat("You idiot"));
        Assert.Equal(ESendChatResult.FailBanChatTime, Chat.SendServerChat("While that one is under way"));
        Until(() => !Chat.ChatTransmissionLocked);
        Assert.DoesNotContain(Chat.GetChatRoom(EChatCategory.AllianceChat)!.ChatDatas, line => line.Message == "You idiot");

        Input.Text = "Dear idiot";
        Input.Submitted.Raise(Input.Text);
        Input.Text = "Sorry";
        // The refused line comes back in front of what was written meanwhile: "Dear idiot" and
        // "Sorry" become "Dear idiot Sorry", so neither text is lost.
        Until(() => Input.Text == "Dear idiot Sorry");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_line_to_another_player_waits_in_that_players_room_while_the_machine_sleeps()
    {
        // The whisper creates the personal room, without which `Personal` would find nothing.
        InRealm(player => Server.Whisper(Neighbour, player.CharacterId, "Psst"));
        Open(Personal());
        Keys.Type("Dear friend");
        // Stands for the machine waking up after a sleep. The game then leaves the city and has to
        // be entered again, with the typed words still unsent.
        Runtime.Resumed.Raise(600);
        Until(() => SceneId != "DefaultScene");
        Enter();
        Open(Kingdom);
        Assert.Equal("", Input.Text);
        // Changes the room inside the open window. The lines after it close the window and open it
        // again, since the words must survive both ways.
        Window.OpenChatRoom(Personal());
        Assert.Equal("Dear friend", Input.Text);
        Window.OpenChatRoom(Kingdom);
        Assert.Equal("", Input.Text);
        UIManager.Instance.ClosePopupAll();
        Until(() => Seen("words") is null);
        Open(Personal());
        Assert.Equal("Dear friend", Input.Text);

        // Finds the room anew at each call, because the game starts again in the middle of the
        // test.
        ChatRoom Personal() => Chat.GetChatRoomById(EChatCategory.PersonalChat, $"{Neighbour}")!;
    }

    [Fact]
    public void A_member_who_says_hello_to_the_alliance_is_answered()
    {
        Assert.Equal(ESendChatResult.Success, Chat.SendAllianceChat("Hello, I am new here"));
        // Any of the greeting's phrases will do, so the test does not depend on which one the
        // member picks.
        var answers = Answers.All[Occasion.Greeting].Select(static phrase => phrase.English).ToHashSet();
        Until(() => Chat.GetChatRoom(EChatCategory.AllianceChat)!.ChatDatas.Any(line => answers.Contains(line.Message)));
    }

    [Fact]
    public void A_reader_who_has_scrolled_up_keeps_the_place_while_old_lines_go()
    {
        Cheat("ChatFlood", "200");
        Open(Kingdom);
        var board = Seen("lines")!.Find<UIScrollListView>()!;
        board.StartAt(100);
        Runtime.Step(2);
        // The line is remembered and not the row, since a row may show another line once the list
        // has changed.
        var row = (UIScrollListView.OrvekScrollListBaseVH)board.VisibleRows[2];
        var line = row.TargetItem!;
        var height = row.Root.MakeRect().OnScreen.Top;

        Cheat("ChatFlood", "20");
        // The room is full, so the new lines push out as many old ones at the top. Without a
        // correction, the reader's line would move up.
        Assert.Equal(ChatRoom.ChatItemsLimit, Kingdom.ChatDatas.Count);
        Assert.Equal(height, board.GetViewHolderByItem(line)!.Root.MakeRect().OnScreen.Top, 0.5f);

        // Now the list stands at its end, where it must follow the newest line instead of keeping
        // its place.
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
        // Taps the translation button in the row of the newest line, and the translated text must
        // then appear on a label of that row.
        Fingers.Tap(row.FindBelow<UIWidgetTranslateBase>()!.Translate!.Owner);
        Until(() => Shows("Congratulations!"));
        // Opening another room takes the translation back, so the line's state is `None` again.
        Window.OpenChatRoom(Chat.GetOrCreateChatRoom(EChatCategory.AllianceChat));
        Assert.Equal(ETranslateState.None, ((TranslatedChatData)Kingdom.LatestChatData!).TranslateInfo.TranslateState.Value);
    }

    [Fact]
    public void Lines_are_sorted_and_bad_ones_spoil_no_others()
    {
        // The number 12 appears behind the name, filled up to four digits: "Far #0012".
        var stranger = new ChatUserInfo
        {
            characterId = 7,
            name = "Far",
            socialId = 12,
            allianceInitial = "",
        };
        var me = new ChatUserIdInfo { chatUserId = MyCharacterContextManager.Instance.CharacterId };
        // Builds a line to the player. Without a place it carries empty metadata.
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
        // A coordinate of 1e9 lies far outside the map, and the position that the line keeps has
        // been brought into the world.
        Assert.True(WorldUtil.IsInWorld(lines[0].Position!.GetPosition()));
        Assert.Null(lines[1].Position);
    }

    [Fact]
    public void The_alliance_room_tells_who_leaves_and_goes_with_the_alliance()
    {
        var alliances = Realm!.Feature<AllianceFeature>();
        Press("toAlliance");
        // Lets the last neighbour leave, while the player is still a member and reads the news in
        // the strip.
        InRealm(player => alliances.Leave(alliances.Of(player)!, alliances.NeighboursOf(alliances.Of(player)!)[^1].CharacterId));
        Runtime.Step(2);
        Assert.True(IsWritten("has left the alliance."));
        Press("chatStrip");
        Until(() => Told == "UIChatPopup");
        // The strip had been switched to the alliance, and tapping it opens the window in that
        // same room.
        Assert.Equal(EChatCategory.AllianceChat, Window.CurrSelectedChatRoom!.ChatCategory);

        InRealm(player => alliances.Leave(alliances.Of(player)!, player.CharacterId));
        // When the player leaves, the open window cannot stay in a room that is gone, so it shows
        // the kingdom's room. Sending to the alliance then fails without a room.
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
        // Gives the opened window time to settle before anything in it is tapped or read.
        Runtime.Run(0.4, 0.05);
    }
}
