/*
 * Stores chat lines as serialised CS_SERVER_CHAT bytes and decodes them again for each reader.
 * Write encodes a line and advances the shared Log.LastNumber; ReadWords undoes the encoding.
 * ForKingdom, ForAlliance and ForPlayer each wrap lines for one kind of room and pass them through
 * Read, which fills the common fields. Names and alliances are looked up at that point, so old
 * lines show the current ones.
 */
using OBase.Network;

namespace Realm;

/// <summary>Turns saved lines of chat into the messages that clients read, and back.</summary>
public sealed partial class ChatFeature
{
    /// <summary>
    /// Only builds the line and uses up a number; the caller has to keep the result. Without a
    /// time, the realm's present time counts.
    /// </summary>
    private ChatLine Write(long room, long talkerId, string text, ChatMetaData? attachment, DateTimeOffset? time = null)
    {
        var when = time ?? Realm.Now;
        var carrier = new CS_SERVER_CHAT { message = text, metaData = attachment ?? new ChatMetaData() };
        var words = new byte[carrier.GetRealLength()];
        var writer = new WireWriter(words);
        carrier.Write(ref writer);
        // Numbers rise strictly, even for backdated or simultaneous lines: after 5000, a line at
        // 4000 or 5000 gets 5001, and one at 9000 gets 9000.
        Log.LastNumber = Math.Max(Log.LastNumber + 1, when.ToUnixTimeMilliseconds());
        // The first two written bytes are dropped because ReadWords hands the reader only what
        // follows them. Change both together.
        return new ChatLine
        {
            Number = Log.LastNumber,
            Time = when.UtcDateTime,
            Room = room,
            TalkerId = talkerId,
            Words = words[sizeof(ushort)..],
        };
    }

    private static CS_SERVER_CHAT ReadWords(ChatLine line)
    {
        var words = new WireReader(line.Words);
        return (CS_SERVER_CHAT)MessageRegistry.Of<CS_SERVER_CHAT>().Read(ref words);
    }

    private T Read<T>(Player reader, ChatLine line, ChatUserBase talker, T message)
        where T : ChatMessage
    {
        var carrier = ReadWords(line);
        message.seqId = line.Number;
        message.messageDate = line.Time;
        message.talker = talker;
        // A talker who is no player is taken for a computer-played neighbour, whose phrases
        // BeginTalk gave to the translator. Players' own words stay as typed.
        var isNeighbours = Realm.People.PlayerOf(line.TalkerId) is null;
        message.message = isNeighbours ? Translator.For(reader, carrier.message) : carrier.message;
        message.metaData = carrier.metaData ?? new ChatMetaData();
        return message;
    }

    private SC_SERVER_CHAT ForKingdom(Player reader, IEnumerable<ChatLine> lines) =>
        new() { messages = [.. lines.Select(line => Read(reader, line, Describe(line.TalkerId), new ChatMessage()))] };

    private SC_ALLIANCE_CHAT ForAlliance(Player reader, Alliance alliance, IEnumerable<ChatLine> lines) =>
        new()
        {
            socialId = Realm.WorldId,
            allianceId = alliance.Id,
            messages =
            [
                .. lines.Select(line =>
                    Read(reader, line, TalkerOf(line), new AllianceChatMessage { rank = Alliances.RankOf(line.TalkerId) })
                ),
            ],
        };

    /// <summary>
    /// A private line's room is the other character's ID. For player 7 talking with 9, the room is
    /// 9: lines by 9 have listener 7, lines by 7 have listener 9.
    /// </summary>
    private SC_PRIVATE_CHAT ForPlayer(Player player, List<ChatLine> lines) =>
        new()
        {
            listeners = [.. lines.Select(static line => line.Room).Distinct().Select(Describe)],
            messages =
            [
                .. lines.Select(line =>
                    Read(
                        player,
                        line,
                        Name(line.TalkerId),
                        new PrivateChatMessage { listener = Name(line.TalkerId == line.Room ? player.CharacterId : line.Room) }
                    )
                ),
            ],
        };

    /// <summary>
    /// A notice takes the talker's place and carries only his name, as its parameter.
    /// </summary>
    private ChatUserBase TalkerOf(ChatLine line)
    {
        var talker = Describe(line.TalkerId);
        return line.Notice == EChatSystemMessageType.Normal
            ? talker
            : new ChatNoticeInfo
            {
                socialId = Realm.WorldId,
                systemType = line.Notice,
                param = talker.name,
            };
    }

    private ChatUserIdInfo Name(long characterId) => new() { socialId = Realm.WorldId, chatUserId = characterId };

    /// <summary>
    /// An unknown character or one without an alliance yields empty names and zeros, not null.
    /// </summary>
    private ChatUserInfo Describe(long characterId)
    {
        var person = Realm.People.Find(characterId);
        var alliance = Alliances.Of(characterId);
        return new ChatUserInfo
        {
            socialId = Realm.WorldId,
            characterId = characterId,
            name = person?.Name ?? "",
            profileImageIndex = person?.Image ?? 0,
            allianceSocialId = Realm.WorldId,
            allianceId = alliance?.Id ?? 0,
            allianceInitial = alliance?.Initial ?? "",
            allianceName = alliance?.Name ?? "",
        };
    }
}
