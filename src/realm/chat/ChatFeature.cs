/*
 * Keeps and delivers chat for the kingdom's room, the alliances' rooms and the personal rooms.
 * `Begin` connects each request to `Answer`, which checks the text before a line is written,
 * stored with `Keep` and sent with `Tell` to those online. Computer-played neighbours get their
 * chance to answer after that. Kingdom and alliance lines share the list in `ChatLog` and differ
 * by `Room`, while each player has personal lines of his own. `Login` sends the stored lines, so
 * whoever was offline sees them later.
 */
using DataCenter;
using OBase.Network;

namespace Realm;

/// <summary>The chat rooms of the kingdom and of the alliances, and those between two characters.</summary>
public sealed partial class ChatFeature : Feature
{
    /// <summary>
    /// Shares the `Room` field with alliance ids, so no alliance may have the id 0.
    /// </summary>
    private const long Kingdom = 0;
    /// <summary>
    /// Counted for each room: the kingdom and three alliances may keep 160 lines together.
    /// </summary>
    private const int LinesKept = 40;
    /// <summary>
    /// Applied at login only, so a player may have more rooms until he next logs in.
    /// </summary>
    private const int PersonalRoomsKept = 30;
    /// <summary>
    /// In UTF-16 units, as `string.Length` counts them: 1000 pass, 1001 do not.
    /// </summary>
    private const int LongestText = 1000;

    private ChatLog Log => Realm.Part<ChatLog>();
    private AllianceFeature Alliances => Realm.Alliances;
    private TranslateFeature Translator => Realm.Feature<TranslateFeature>();

    protected override void Begin()
    {
        On<CS_SERVER_CHAT>((player, line) => Answer(player, line.message, () => SayToKingdom(player, line)));
        On<CS_ALLIANCE_CHAT>((player, line) => Answer(player, line.message, () => SayToAlliance(player, line)));
        On<CS_PRIVATE_CHAT>((player, line) => Answer(player, line.message, () => Whisper(player, line)));
        On<CS_PRIVATE_CHAT_OUT>(Leave);
        Alliances.Joined += Welcome;
        Alliances.Left += (alliance, gone, kick) =>
            Announce(alliance, gone, kick is null ? EChatSystemMessageType.AllianceLeave : EChatSystemMessageType.AllianceKicked);
        // `Keep` trims a room only when it gets a new line, so the lines of a disbanded alliance
        // would otherwise stay in the log.
        Alliances.Disbanded += alliance => Log.Lines.RemoveAll(line => line.Room == alliance.Id);
        BeginTalk();
    }

    public override void Login(Player player)
    {
        player.Send(ForKingdom(player, Log.Lines.Where(static line => line.Room == Kingdom)));
        if (Alliances.Of(player.CharacterId) is { } alliance)
            TellHistory(player, alliance);
        var lines = player.Part<PersonalChats>().Lines;
        // Goes before the sending, so that forgotten rooms are not shown once more.
        ForgetOldRooms(lines);
        player.Send(ForPlayer(player, lines));
    }

    /// <summary>Adds a player's or computer-played neighbour's line to the kingdom's room.</summary>
    public void Say(long talkerId, string text, ChatMetaData? attachment = null)
    {
        var line = Keep(Log.Lines, Write(Kingdom, talkerId, text, attachment));
        Tell(Realm.Players, player => ForKingdom(player, [line]));
    }

    public EResultCS SayToAlliance(long talkerId, string text, ChatMetaData? attachment = null)
    {
        if (Alliances.Of(talkerId) is not { } alliance)
            return EResultCS.FailedAllianceNotJoined;
        Post(alliance, Write(alliance.Id, talkerId, text, attachment));
        return EResultCS.Success;
    }

    /// <summary>Sends a line to another character. If both are players, each has a copy of it.</summary>
    public void Whisper(long talkerId, long listenerId, string text, ChatMetaData? attachment = null)
    {
        // Each side files the line under the other's id. If player 7 writes to player 8, 7 keeps
        // it in room 8 and 8 in room 7, both with talker 7. A neighbour is no player and keeps no
        // copy.
        foreach (var (own, other) in new[] { (talkerId, listenerId), (listenerId, talkerId) })
            if (Realm.People.PlayerOf(own) is { } player)
            {
                var line = Keep(player.Part<PersonalChats>().Lines, Write(other, talkerId, text, attachment));
                Tell([player], reader => ForPlayer(reader, [line]));
            }
    }

    /// <summary>
    /// `say` runs only for a text that has passed, so the methods behind it need not check it
    /// again.
    /// </summary>
    private static void Answer(Player player, string text, Func<EResultCS> say)
    {
        var result = text.Length is 0 or > LongestText ? EResultCS.FailedInvalidLetter : Words.Check(text);
        if (result == EResultCS.Success)
            result = say();
        if (result != EResultCS.Success)
            player.Send(new SC_CHAT_ERROR { result = result });
        // Sent after a failure too, following the error.
        player.Send(new SC_CHAT_RESPONSE());
    }

    private EResultCS SayToKingdom(Player player, CS_SERVER_CHAT line)
    {
        Say(player.CharacterId, line.message, line.metaData);
        // After the player's own line, so that an answer is stored and shown below it.
        AnswerInKingdom(player, line.message);
        Realm.Feature<TitleFeature>().Notice(player);
        return EResultCS.Success;
    }

    private EResultCS SayToAlliance(Player player, CS_ALLIANCE_CHAT line)
    {
        var result = SayToAlliance(player.CharacterId, line.message, line.metaData);
        // Without an alliance nothing was posted, and so nobody answers.
        if (Alliances.Of(player.CharacterId) is { } alliance)
            AnswerInAlliance(player, alliance, line.message);
        return result;
    }

    private EResultCS Whisper(Player player, CS_PRIVATE_CHAT line)
    {
        if (line.listenerId == player.CharacterId)
            return EResultCS.FailedChattingPrivateSelf;
        if (Realm.People.Find(line.listenerId) is null)
            return EResultCS.FailedNotFoundCharacter;
        // Binds only players' requests; the public `Whisper` does not ask for a Temple level.
        if (!MayWhisper(player))
            return EResultCS.FailedUnknownReason;
        Whisper(player.CharacterId, line.listenerId, line.message, line.metaData);
        AnswerWhisper(player, line.listenerId, line.message);
        return EResultCS.Success;
    }

    private bool MayWhisper(Player player) =>
        Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple)
        >= Realm.Tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.PersonalChatCondition);

    /// <summary>
    /// Empties the player's own copy of the room. The other character keeps his, and a new whisper
    /// opens the room again.
    /// </summary>
    private static void Leave(Player player, CS_PRIVATE_CHAT_OUT message)
    {
        player.Part<PersonalChats>().Lines.RemoveAll(line => line.Room == message.otherId);
        player.Send(new SC_PRIVATE_CHAT_OUT());
    }

    private static void ForgetOldRooms(List<ChatLine> lines)
    {
        // New lines are added at the end, so reading backwards meets the rooms by their latest
        // line. For rooms A, B, A, C and a limit of 2 that gives C and A, and B is forgotten.
        var latest = Enumerable.Reverse(lines).Select(static line => line.Room).Distinct().Take(PersonalRoomsKept).ToHashSet();
        lines.RemoveAll(line => !latest.Contains(line.Room));
    }

    /// <summary>
    /// The history goes first. The other way round it would already contain the notice of joining,
    /// which the newcomer could then get twice.
    /// </summary>
    private void Welcome(Alliance alliance, long characterId)
    {
        if (Realm.People.PlayerOf(characterId) is { IsOnline: true } player)
            TellHistory(player, alliance);
        Announce(alliance, characterId, EChatSystemMessageType.AllianceJoin);
    }

    private void Announce(Alliance alliance, long characterId, EChatSystemMessageType what)
    {
        // The text is empty because the type of notice and the talker's id say it all. The type
        // must be set before `Post`, which stores and sends the line.
        var line = Write(alliance.Id, characterId, "", null);
        line.Notice = what;
        Post(alliance, line);
    }

    private void Post(Alliance alliance, ChatLine line)
    {
        Keep(Log.Lines, line);
        Tell(Alliances.PlayersOf(alliance), player => ForAlliance(player, alliance, [line]));
    }

    private void TellHistory(Player player, Alliance alliance) =>
        player.Send(ForAlliance(player, alliance, Log.Lines.Where(line => line.Room == alliance.Id)));

    private static void Tell(IEnumerable<Player> players, Func<Player, INetworkSerializable> message)
    {
        foreach (var player in players.Where(static player => player.IsOnline))
            player.Send(message(player));
    }

    private static ChatLine Keep(List<ChatLine> lines, ChatLine line)
    {
        lines.Add(line);
        // One line comes in, so at most one has to go: the 41st of a room pushes out that room's
        // first, and other rooms lose nothing.
        if (lines.Count(one => one.Room == line.Room) > LinesKept)
            lines.RemoveAt(lines.FindIndex(one => one.Room == line.Room));
        return line;
    }
}
