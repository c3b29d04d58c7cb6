/*
 * Plays the writing, answering and keeping of letters in the running game, then compares the
 * drafts, the mail groups and the history file with what was typed. Most tests fill fields with
 * Write, press controls by name, and wait with Until before they look at a result, because closing
 * and sending take effect over several frames. Where the way into a letter does not matter,
 * UISendMailPopupBase is opened directly with a reason that decides the kind of draft. The test of
 * the history file needs no window and works on bytes in a folder of its own.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;
using static NetworkMessage.EMailCategory;
using Kind = NetworkMessage.EMailContentsType;
using Reason = Verdanth.UISendMailPopupBase.EOpenReason;

namespace Verdanth.Tests;

public sealed class LetterTests : MailTest
{
    /// <summary>
    /// Null means that there is no draft of this kind, since `?.` skips the whole chain; the tests
    /// use that to prove a draft gone.
    /// </summary>
    private static string? DraftText(Kind kind) =>
        Mails.FindDraft(kind)?.GetValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo)!.GetSourceText(LetterParts.Body);

    [Fact]
    public void A_letter_to_a_found_neighbour_is_kept_as_a_draft_refused_sent_and_answered()
    {
        var name = Realm!.People.Neighbours[7].Name;
        Read(Personal, Kind.PersonalUserMessage);
        Press("write");
        Write("subject", "Hello");
        Write("letter", "<b>idiot");
        // Subject and text are filled in by now, but nobody has been added as a recipient.
        Assert.Equal(EUIButtonState.Dimmed, Seen("send")!.Find<UIORVEKButton>()!.State);
        Press("addRecipients");
        Write("search", name);
        Press("add");
        // The emptied search field and the vanished result show that the name was taken over.
        // Confirming earlier could close the popup without the recipient.
        Until(() => Seen("found") is null && Seen("search")!.Find<TextField>()!.Text == "");
        Press("confirm");
        Until(() => Seen("MailRecipientPopup") is null);
        Press("close");
        // The draft holds the text exactly as typed, with its markup.
        Assert.Equal("<b>idiot", DraftText(Kind.PersonalUserMessage));

        Until(() => Seen("MailSendPopup") is null);
        Press("MailRow");
        Press("write");
        Press("send");
        // A refusal changes nothing that Until could wait for, so the game runs for a fixed
        // second. The draft that is still there shows that the letter did not go out.
        Runtime.Run(1, 1 / 30d);
        Assert.Equal("<b>idiot", DraftText(Kind.PersonalUserMessage));
        Write("letter", "Good morning");
        Press("send");
        // Both must hold before the list is read: while the draft exists, the first personal group
        // may be the draft and not the sent letter.
        Until(() => Seen("MailSendPopup") is null && Mails.FindDraft(Kind.PersonalUserMessage) is null);
        var sent = (PersonalMailData)Groups(Personal)[0].RawMails[0];
        Assert.Equal((name, true), (sent.SummaryData!.receivers.Single().name, sent.IsRead));

        // The neighbour's answer becomes the newest personal mail and pushes the sent letter from
        // the first place.
        Until(() => Groups(Personal)[0].RawMails[0] is PersonalMailData { SummaryData.isReply: true });
        Runtime.Run(1.5, 1 / 30d);
        var kept = MailHistoryFile.Read(MailHistoryFile.PathOf(MyCharacterContextManager.Instance.CharacterId));
        // The highest mail id marks the latest entry, which must carry the neighbour's name.
        Assert.Equal(name, kept.MaxBy(static entry => entry.MailId)!.MailUserInfo.name);
    }

    [Fact]
    public void An_answer_goes_to_the_sender_and_is_translated_there_and_back()
    {
        var letter = (PersonalMailData)Read(Personal, Kind.PersonalUserMessage);
        // This object is held to the end, so that the last assertion sees the state of this very
        // letter after another category was chosen.
        var translation = letter.MailViewModel.GetValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo)!;
        Press("translate");
        Until(() => translation.TranslateState.Value == ETranslateState.Translated);
        Press("reply");
        Write("letter", "Thanks");
        Press("send");
        // Two groups are the letter received and the answer just sent, with the newer one first.
        Until(() => Groups(Personal).Count == 2 && Seen("MailReplyPopup") is null);
        var answer = ((PersonalMailData)Groups(Personal)[0].RawMails[0]).SummaryData!;
        Assert.Equal(
            (letter.SummaryData!.sender.characterId, letter.SummaryData.title, true),
            (answer.receivers.Single().characterId, answer.title, answer.isReply)
        );

        // The neighbour answers each letter in the letter's language, and with other words than before.
        MailManager.SendPersonalMail("Hello", "Thanks again", answer.receivers, isReply: true).Forget();
        // A set drops equal texts, so it reaches two only if the answers to "Thanks" and "Thanks
        // again" differ.
        var answers = new HashSet<string>();
        Until(() =>
        {
            // The sender is compared too, since the player's own answers in this list are also
            // marked as replies.
            foreach (var mail in Groups(Personal).Select(static row => (PersonalMailData)row.RawMails[0]))
                if (mail.SummaryData is { isReply: true } one && one.sender.characterId == letter.SummaryData.sender.characterId)
                    answers.Add(TextOf(mail, EMailCommonPropertyID.Body));
            // TextOf gives an empty string for a mail without a body so far. Left in the set, it
            // would count as one of the two answers.
            answers.Remove("");
            return answers.Count == 2;
        });
        // '가' is the first Hangul syllable in Unicode, so an answer to these English letters may
        // hold no sign from there on.
        Assert.DoesNotContain(string.Concat(answers), static sign => sign >= '가');
        Press("Report");
        Assert.Equal(ETranslateState.None, translation.TranslateState.Value);
    }

    [Fact]
    public void Drafts_of_each_kind_live_apart_and_one_to_the_alliance_is_asked_about()
    {
        foreach (var reason in Enum.GetValues<Reason>())
        {
            // Each text is the name of its reason, so a draft stored under the wrong kind would
            // show at once.
            UISendMailPopupBase.Open(null, reason);
            Write("subject", "News");
            Write("letter", $"{reason}");
            Press("close");
            Until(() => Seen("MailSendPopup") is null);
        }
        // One group is the letter the city starts with, the other the personal draft. The drafts
        // to alliance and kingdom must not appear here.
        Assert.Equal(2, Groups(Personal).Count);

        UISendMailPopupBase.OpenToAll(Reason.Alliance);
        Until(() => UIManager.Instance.GetLastOpenedPopup()?.PopupNode?.Id == "UIAllianceTempMailNoticePopup");
        // The notice comes up because an alliance draft exists. Its first button goes on with that
        // draft, as the sent text "Alliance" proves.
        UIManager.Instance.GetLastOpenedPopup()!.OnButton1Clicked();
        Press("send");
        Assert.Equal("Alliance", TextOf(Read(Alliance, Kind.AllianceMessage), EMailCommonPropertyID.Body));
        Assert.Equal(
            (null, "Kingdom", "Personal"),
            (DraftText(Kind.AllianceMessage), DraftText(Kind.KingdomMessage), DraftText(Kind.PersonalUserMessage))
        );
    }

    [Fact]
    public void Every_letter_that_is_closed_unsent_is_kept_and_changes_only_itself()
    {
        // Going back, closing all windows and the close button must each keep the letter.
        Action[] ends =
        [
            () => UIManager.Instance.GetLastOpenedPopup()!.NavigationBack(),
            UIManager.Instance.CloseAll,
            () => Press("close"),
        ];
        foreach (var (number, end) in ends.Index())
        {
            UISendMailPopupBase.Open(null, Reason.Personal);
            Write("letter", $"{number}");
            end();
            Until(() => Seen("MailSendPopup") is null);
        }
        // Opening with null begins a new letter each time, so three drafts stand side by side, the
        // newest first.
        Assert.Equal(["2", "1", "0"], Drafts().Select(static draft => TextOf(draft, EMailCommonPropertyID.Body)));

        // Opened by its view model, the middle draft is changed in place: no fourth draft appears
        // and the order stays.
        UISendMailPopupBase.Open(Drafts()[1].MailViewModel, Reason.Personal);
        Write("letter", "changed");
        Press("close");
        Assert.Equal(["2", "changed", "0"], Drafts().Select(static draft => TextOf(draft, EMailCommonPropertyID.Body)));

        static MailDataBase[] Drafts() =>
            [.. Groups(Personal).Where(static row => row.IsTemporaryGroup).Select(static row => row.RawMails[0])];
    }

    [Fact]
    public void Drafts_outlive_a_restart_a_lost_connection_and_the_game()
    {
        var friend = new MailUserInfo { characterId = Realm!.People.Neighbours[7].CharacterId, name = "Friend" };
        UISendMailPopupBase.Open(friend).Forget();
        Write("letter", "Personal");
        Press("close");
        Until(() => Seen("MailSendPopup") is null);
        Action[] ends =
        [
            static () => GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget(),
            static () => GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget(),
            () => StartGame(),
        ];
        // The number differs in each round, so an alliance draft left from the round before cannot
        // pass for the new one.
        foreach (var (number, end) in ends.Index())
        {
            // This letter is still open when the game ends.
            UISendMailPopupBase.Open(null, Reason.Alliance);
            Write("letter", $"{number}");
            end();
            // Enter must meet the new session, not the main scene of the one that is ending.
            Until(() => SceneId != "DefaultScene");
            Enter();
            Assert.Equal(("Personal", $"{number}"), (DraftText(Kind.PersonalUserMessage), DraftText(Kind.AllianceMessage)));
            var to = Mails.FindDraft(Kind.PersonalUserMessage)!.GetValue<List<MailUserInfo>>(EMailCommonPropertyID.PinnedRecipients);
            Assert.Equal(friend.characterId, to!.Single().characterId);
        }
        Mails.DeleteDrafts(Kind.PersonalUserMessage);
        // A deleted draft must not return from storage at the next start.
        StartGame();
        Enter();
        Assert.Null(DraftText(Kind.PersonalUserMessage));
    }

    [Fact]
    public void A_letter_that_is_closed_on_its_way_becomes_a_draft_only_if_it_does_not_arrive()
    {
        // Only a king may write to the kingdom, so that letter is refused.
        foreach (
            var (reason, kind, draft) in new[]
            {
                (Reason.Alliance, Kind.AllianceMessage, null),
                (Reason.Kingdom, Kind.KingdomMessage, "Hello"),
            }
        )
        {
            UISendMailPopupBase.Open(null, reason);
            Write("subject", "News");
            Write("letter", "Hello");
            // The click is raised directly and the popup closed in the next statement, with no
            // frames run between, so the letter is still under way when its window goes.
            Seen("send")!.Find<UIORVEKButton>()!.OnClickEventWithState.Raise(EUIButtonState.Normal);
            UIManager.Instance.GetOpenedUI<UISendMailPopupBase>()!.OnCloseClicked();
            Runtime.Run(2, 0.05);
            Assert.Equal(draft, DraftText(kind));
        }
    }

    [Fact]
    public void The_history_file_is_read_in_both_layouts_and_put_aside_when_damaged()
    {
        var path = Path.Combine(Folder, "history.bin");
        // The old layout has no mail ids, so the entry gets 0. The count claims 2147483647
        // entries, but only entry 0 is complete; entry 1 has a name alone and is left out.
        File.WriteAllBytes(
            path,
            ClassRecord.Write(
                "Mail.MailHistory",
                [
                    ("itemCount", int.MaxValue),
                    ("userInfo_0_name", "미루"),
                    ("userInfo_0_allianceInitial", "OAK"),
                    ("userInfo_0_characterId", 77L),
                    ("userInfo_0_socialId", 3),
                    ("userInfo_1_name", "Half"),
                ]
            )
        );
        var legacy = MailHistoryFile.Read(path).Single();
        Assert.Equal(
            (0, "미루", 77, 3),
            (legacy.MailId, legacy.MailUserInfo.name, legacy.MailUserInfo.characterId, legacy.MailUserInfo.socialId)
        );

        MailHistoryFile.Write(path, [legacy with { MailId = 500 }]);
        Assert.Equal(500, MailHistoryFile.Read(path).Single().MailId);

        var whole = File.ReadAllBytes(path);
        // Every shorter piece, from zero bytes to one byte less than the whole, must give null and
        // not throw.
        for (var length = 0; length < whole.Length; length++)
            Assert.Null(ClassRecord.Read(whole[..length], "Mail.MailHistory"));
        File.WriteAllBytes(path, whole[..^9]);
        // A damaged file counts as an empty history, and its content stays beside it under the
        // longer name.
        Assert.Empty(MailHistoryFile.Read(path));
        Assert.True(File.Exists(path + ".damaged"));
    }
}
