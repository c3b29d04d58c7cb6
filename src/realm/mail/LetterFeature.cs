/*
 * Checks and delivers letters, and lets computer-played neighbours write and answer. A player's
 * letter goes through one of three handlers, which check the right to write and the text before
 * anything is sent. Personal letters, whether from a player or a neighbour, all end in Deliver;
 * those to an alliance or the kingdom are sent to each reader directly. The neighbours' fixed
 * wordings are registered with the translator in Begin and must be there before Create or Threaten
 * uses them.
 */
using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// Letters from players to others, to their alliance and to the kingdom, and the letters that computer-played neighbours write.
/// </summary>
public sealed class LetterFeature : Feature
{
    /// <summary>
    /// Compared with the list as it arrives, before duplicates and unknown ids are taken out.
    /// </summary>
    private const int MostReceivers = 200;

    // The most computer-played neighbours who answer one letter.
    private const int MostAnswers = 3;
    /// <summary>
    /// The time until the first answer, and also the time between one answer and the next.
    /// </summary>
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(8);

    private static readonly MailFeature.Wording GreetingTitle = new("Greetings from next door", "이웃에서 인사드립니다");
    private static readonly MailFeature.Wording RevengeTitle = new("About last time", "지난번 일로");
    private static readonly MailFeature.Wording Greeting = new(
        "I saw smoke from new chimneys and thought I would write.\n\nThe soil is good here, and the hillfolk are only dangerous in groups. Send your scouts out early, and join an alliance as soon as your temple allows it. Write if you need anything!",
        "새 굴뚝에서 연기가 오르는 것을 보고 편지를 씁니다.\n\n이곳은 땅이 기름지고, 산골 패거리는 무리 지어 다닐 때만 위험합니다. 정찰병을 일찍 내보내고, 신전이 허락하는 대로 동맹에 가입하세요. 필요한 것이 있으면 편지 주세요!"
    );
    private static readonly MailFeature.Wording GreetingOfOld = new(
        "Your temple's roof shines into my kitchen every morning, and I thought I would thank you for it.\n\nThe hillfolk have grown bold lately, and the strongest carry the best loot. Keep the wall mended while your troops are out. Write if you need anything!",
        "아침마다 신전 지붕 빛이 우리 집 부엌까지 들어옵니다. 고마운 마음에 편지를 씁니다.\n\n요즘 산골 패거리가 대담해졌는데, 강한 무리일수록 전리품이 좋습니다. 부대가 나가 있는 동안 성벽을 잘 고쳐 두세요. 필요한 것이 있으면 편지 주세요!"
    );

    private AllianceFeature Alliances => Realm.Alliances;
    private TranslateFeature Translator => Realm.Feature<TranslateFeature>();

    protected override void Begin()
    {
        // Write hands only the English text to the translator, so each wording needs its Korean
        // text registered here. A new fixed wording must be added to this list.
        foreach (var line in new[] { GreetingTitle, RevengeTitle, Greeting, GreetingOfOld })
            Translator.Add(line.English, line.Korean);
        // This handler returns its reply, while the two below send theirs to the player
        // themselves.
        Realm.Utility.On<CU_PERSONAL_MAIL_SEND>((player, message) => new UC_PERSONAL_MAIL_SEND { result = Write(player, message) });
        On<CS_ALLIANCE_MESSAGE_SEND>(
            (player, message) => player.Send(new SC_ALLIANCE_MESSAGE_SEND { result = WriteToAlliance(player, message) })
        );
        On<CS_KINGDOM_MESSAGE_SEND>(
            (player, message) => player.Send(new SC_KINGDOM_MESSAGE_SEND { result = WriteToKingdom(player, message) })
        );
    }

    /// <summary>Sends a new player a greeting from the nearest computer-played neighbour.</summary>
    public override void Create(Player player)
    {
        // The distance is measured from the player's position at creation. Without any neighbours
        // there is no greeting.
        var home = player.Part<Character>().Position;
        if (Realm.People.Neighbours.MinBy(one => Vector2.Distance(one.Position, home)) is { } next)
            Write(next.CharacterId, player, GreetingTitle.English, (Realm.Options.Grown ? GreetingOfOld : Greeting).English);
    }

    /// <summary>Sends the letter in which a computer-played neighbour whose city the player has beaten announces revenge.</summary>
    public void Threaten(Player player, long avengerId) =>
        Write(avengerId, player, RevengeTitle.English, Realm.Feature<ChatFeature>().Next(Occasion.Revenge).English);

    /// <summary>
    /// Takes the English title and text and translates them for the player. Both characters must
    /// exist, since UserOf gives null for an unknown id.
    /// </summary>
    private void Write(long neighbourId, Player player, string title, string text) =>
        Deliver(
            player,
            UserOf(neighbourId)!,
            [UserOf(player.CharacterId)!],
            Translator.For(player, title),
            Translator.For(player, text),
            isReply: false
        );

    /// <summary>Returns how a letter names this character; null for an unknown id.</summary>
    public MailUserInfo? UserOf(long characterId)
    {
        if (Realm.People.Find(characterId) is not { } person)
            return null;
        // A character without an alliance gets empty strings for its initial and name.
        var alliance = Alliances.Of(characterId);
        return new MailUserInfo
        {
            socialId = Realm.WorldId,
            characterId = characterId,
            name = person.Name,
            characterImage = person.Image,
            allianceInitial = alliance?.Initial ?? "",
            allianceName = alliance?.Name ?? "",
        };
    }

    /// <summary>
    /// Returns the first failure in the order title length, body length, words. A text exactly as
    /// long as its limit still passes.
    /// </summary>
    private EResultCS Check(string title, string text)
    {
        var settings = Realm.Tables.CustomLoaders.GeneralSettingCustomLoader;
        // The title is measured in visible characters, so a letter with a combining accent counts
        // once. The body is measured in UTF-16 units, where many emoji count as two or more.
        if (new System.Globalization.StringInfo(title).LengthInTextElements > settings.GetValue(EGeneralSetting.MailTitleLimit))
            return EResultCS.FailedMailSendMailTitleLimit;
        return text.Length > settings.GetValue(EGeneralSetting.MailBodyLimit)
            ? EResultCS.FailedMailSendMailBodyLimit
            : Words.Check(title, text);
    }

    private EResultCS Write(Player player, CU_PERSONAL_MAIL_SEND message)
    {
        if (message.receiveCharacterIdList.Count > MostReceivers)
            return EResultCS.FailedMailSendExceedCount;
        // Duplicates and unknown ids are dropped without an error, and the letter goes to the
        // others. It fails only if no receiver is left: the ids 5, 5 and an unknown one give a
        // single receiver.
        var receivers = message.receiveCharacterIdList.Distinct().Select(UserOf).OfType<MailUserInfo>().ToList();
        var result = receivers.Count == 0 ? EResultCS.FailedMailCharacterNameDoNotExist : Check(message.title, message.contents);
        if (result != EResultCS.Success)
            return result;
        var sender = UserOf(player.CharacterId)!;
        // Neighbours aren't players and fall out here. The writer is added to get a copy, and
        // Distinct keeps it to one copy if the writer is among the receivers, too.
        foreach (var reader in receivers.Select(one => Realm.People.PlayerOf(one.characterId)).OfType<Player>().Append(player).Distinct())
            Deliver(reader, sender, receivers, message.title, message.contents, message.isReply);
        // Of the neighbours who got the letter, the first ones in the order of the receivers
        // answer, up to MostAnswers.
        foreach (
            var (place, neighbour) in receivers
                .Where(one => Realm.People.NeighbourOf(one.characterId) is not null)
                .Take(MostAnswers)
                .Index()
        )
        {
            // Worked out at once, so that an offer of peace counts even if the game is closed before the answer comes.
            var answer = Realm.Feature<ChatFeature>().AnswerLetter(player, neighbour.characterId, message.contents);
            // Index counts from 0, so the answers come after 8, 16 and 24 seconds. The text is
            // translated only when the answer is delivered; the title is the one the player wrote.
            Realm.After(
                AnswerTime * (place + 1),
                () => Deliver(player, neighbour, [sender], message.title, Translator.For(player, answer), isReply: true)
            );
        }
        return result;
    }

    /// <summary>
    /// Sends one reader's copy with the full list of receivers. The title is in the summary and the
    /// text in the detail. Only the writer's own copy arrives as read.
    /// </summary>
    private void Deliver(Player reader, MailUserInfo sender, List<MailUserInfo> receivers, string title, string text, bool isReply) =>
        Realm.Mail.Send(
            reader,
            EMailCategory.Personal,
            EMailContentsType.PersonalUserMessage,
            new PersonalMailSchema
            {
                sender = sender,
                receivers = receivers,
                title = title,
                isReply = isReply,
            },
            new PersonalMailDetailSchema { mainText = text },
            amend: mail => mail.isRead = sender.characterId == reader.CharacterId
        );

    private EResultCS WriteToAlliance(Player player, CS_ALLIANCE_MESSAGE_SEND message)
    {
        // A player without an alliance gets the same result as a member who lacks the authority.
        if (Alliances.Of(player) is not { } alliance || !Alliances.May(player, EAllianceAuthority.AllianceMailSend))
            return EResultCS.FailedAllianceAuthorityCheckAllianceMailSend;
        var result = Check(message.title, message.contents);
        // Nothing is sent unless the text has passed the check. If the writer is among the
        // readers, that copy is already marked as read.
        if (result == EResultCS.Success)
            foreach (var member in Alliances.PlayersOf(alliance))
                Realm.Mail.Send(
                    member,
                    EMailCategory.Alliance,
                    EMailContentsType.AllianceMessage,
                    new PersonalMailSchema { sender = UserOf(player.CharacterId)!, title = message.title },
                    new PersonalMailDetailSchema { mainText = message.contents },
                    amend: mail => mail.isRead = member == player
                );
        return result;
    }

    private EResultCS WriteToKingdom(Player player, CS_KINGDOM_MESSAGE_SEND message)
    {
        // The right to write is decided first, so the text of a player who isn't king isn't
        // checked at all.
        var result = Realm.Feature<TitleFeature>().IsKing(player)
            ? Check(message.title, message.contents)
            : EResultCS.FailedNotKingdomMailSend;
        // Goes to all players of the realm, whatever their alliance, and the king's own copy is
        // marked as read. Neighbours get none, and no answers follow as they do for personal
        // letters.
        if (result == EResultCS.Success)
            foreach (var subject in Realm.Players)
                Realm.Mail.Send(
                    subject,
                    EMailCategory.System,
                    EMailContentsType.KingdomMessage,
                    new KingdomMessageSchema
                    {
                        name = player.Name,
                        allianceInitial = Alliances.Of(player)?.Initial ?? "",
                        title = message.title,
                    },
                    new KingdomMessageDetailSchema { mainText = message.contents },
                    amend: mail => mail.isRead = subject == player
                );
        return result;
    }
}
