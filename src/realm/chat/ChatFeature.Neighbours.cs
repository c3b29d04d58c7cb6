using System.Text.RegularExpressions;
using DataCenter;

namespace Realm;

/// <summary>The computer-played neighbours' small talk.</summary>
public sealed partial class ChatFeature
{
    private const int HistoryLines = 30;
    private const int TalkerCount = 60;

    // One in this many of the computer-played neighbours' lines shares a place on the map.
    private const int PlaceOdds = 12;

    // Goods by the names that players use for them. A space stands for the edge of a word: the Korean for "gold" also ends other words.
    private static readonly (string Name, ECurrencyType Kind)[] Goods =
    [
        ("wood", ECurrencyType.Wood),
        ("목재", ECurrencyType.Wood),
        (" 나무", ECurrencyType.Wood),
        ("food", ECurrencyType.Food),
        ("식량", ECurrencyType.Food),
        ("stone", ECurrencyType.Stone),
        ("석재", ECurrencyType.Stone),
        (" 돌 ", ECurrencyType.Stone),
        (" 돌이 ", ECurrencyType.Stone),
        (" 돌을 ", ECurrencyType.Stone),
        (" 돌은 ", ECurrencyType.Stone),
        (" gold ", ECurrencyType.Gold),
        (" 금 ", ECurrencyType.Gold),
        (" 금이 ", ECurrencyType.Gold),
        (" 금을 ", ECurrencyType.Gold),
        ("금화", ECurrencyType.Gold),
    ];

    private static readonly TimeSpan TalkPace = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan ReplyTime = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(4);

    // A random source for chat only, so that chat doesn't change what else the realm's seed decides.
    private Random _chance = null!;
    private int _pauses;

    // Players who will get an answer, with the room where they get it.
    private readonly HashSet<(long PlayerId, long Room)> _answered = [];

    private IEnumerable<Player> Listeners => Realm.Players.Where(static player => player.IsOnline);

    /// <summary>
    /// Returns what a computer-played neighbour says next on an occasion. Each phrase comes again only after all the others.
    /// </summary>
    internal Phrase Next(Occasion occasion)
    {
        var phrase = Upcoming(occasion);
        Log.Turns[occasion] = (Log.Turns.GetValueOrDefault(occasion) + 1) % Phrases.All[occasion].Length;
        return phrase;
    }

    /// <summary>Returns a computer-played neighbour's answer to a player's letter.</summary>
    internal string AnswerLetter(Player player, long neighbourId, string text)
    {
        var occasion = HearAlone(player, neighbourId, text);
        var answer = Next(occasion).AnswerTo(text);
        return occasion is Occasion.Sorrow or Occasion.Revenge or Occasion.War
            ? answer
            : answer + TranslateFeature.Gap + Next(Occasion.LetterEnd).AnswerTo(text);
    }

    // Returns what a letter or personal chat is about. If it offers peace, the computer-played neighbour agrees, whatever else it says.
    private Occasion HearAlone(Player player, long neighbourId, string text)
    {
        var occasion = Hear(player, neighbourId, text);
        if (!Answers.OffersPeace(text))
            return occasion;
        Realm.Feature<RivalFeature>().MakePeace(player, neighbourId);
        return occasion is Occasion.Revenge or Occasion.War ? Occasion.Peace : occasion;
    }

    // Returns what a player's text is about. If the player asks an ally for goods, this also orders them.
    private Occasion Hear(Player player, long neighbourId, string text)
    {
        var isAlly = Alliances.AreAllies(player.CharacterId, neighbourId);
        var occasion = Answers.OccasionOf(text, isAlly);
        if (occasion == Occasion.GoodsAmongAllies)
            Realm.Feature<TerritoryLifeFeature>().Wish(player, FirstGoodsIn(text));
        if (occasion is Occasion.Peace or Occasion.Sorrow)
            return occasion;
        // A computer-played neighbour who plans revenge on the player speaks of nothing else.
        if (player.Part<Feud>().CharacterId == neighbourId)
            return Occasion.Revenge;
        // Nor does an enemy who attacks the player, or whose city has just been burnt, make small talk.
        return !isAlly && Realm.Feature<RivalFeature>().IsFighting(player, neighbourId) ? Occasion.War : occasion;
    }

    // Returns the goods that the text names first, or wood if it names none. Those that it doesn't name are at index -1, which is the
    // highest number as a `uint`.
    private static ECurrencyType FirstGoodsIn(string text)
    {
        var words = Answers.WordsOf(text);
        return Goods.MinBy(one => (uint)words.IndexOf(one.Name, StringComparison.Ordinal)).Kind;
    }

    private Phrase Upcoming(Occasion occasion)
    {
        var phrases = Phrases.All[occasion];
        return phrases[Log.Turns.GetValueOrDefault(occasion) % phrases.Length];
    }

    // Whether the next phrase replies to another reply.
    private bool IsAskedBack(Occasion occasion)
    {
        var phrases = Phrases.All[occasion];
        var turn = Log.Turns.GetValueOrDefault(occasion) % phrases.Length;
        return turn > 0 && phrases[turn - 1].IsReply && phrases[turn].IsReply;
    }

    private void BeginTalk()
    {
        _chance = new Random(Realm.Options.Seed + (int)Log.LastNumber);
        foreach (var phrase in Phrases.All.Values.SelectMany(static phrases => phrases).Append(Phrases.Greeting))
            Translator.Add(phrase.English, phrase.Korean, phrase.Said);
        if (Log.LastNumber == 0)
            MakeUpHistory();
        Realm.Every(TalkPace, Talk);
        Command("ChatFlood", (Player _, int lines) => Flood(Math.Min(lines, 1000)));
    }

    // Fills the kingdom's room with earlier talk. It consists of the last phrases, so that a new player still hears the first ones.
    private void MakeUpHistory()
    {
        Log.Turns[Occasion.KingdomTalk] = Phrases.All[Occasion.KingdomTalk].Length - HistoryLines;
        for (var left = HistoryLines; left > 0; left--)
            Keep(
                Log.Lines,
                Write(
                    Kingdom,
                    NextTalker(Kingdom, KingdomTalkers, Occasion.KingdomTalk),
                    Next(Occasion.KingdomTalk).Said,
                    null,
                    Realm.Now.AddMinutes(-2 * left * left)
                )
            );
    }

    private void Flood(int lines)
    {
        for (var i = 0; i < lines; i++)
            Say(NextTalker(Kingdom, KingdomTalkers, Occasion.KingdomTalk), Next(Occasion.KingdomTalk).Said);
    }

    private void Talk()
    {
        if (!Listeners.Any())
            return;
        _pauses--;
        if (_pauses >= 0)
            return;
        _pauses = _chance.Next(3, 7);
        TalkToKingdom();
        foreach (var alliance in Listeners.Select(Alliances.Of).OfType<Alliance>().Distinct().ToList())
            if (_chance.Next(2) == 0)
                TalkTo(alliance);
        foreach (var player in Listeners.Where(player => !player.Part<PersonalChats>().WasGreeted && MayWhisper(player)))
            Greet(player);
    }

    private void TalkToKingdom()
    {
        var talker = NextTalker(Kingdom, KingdomTalkers, Occasion.KingdomTalk);
        var (text, place) = NextTalk(Occasion.KingdomTalk);
        Say(talker, text, place);
        if (Upcoming(Occasion.KingdomTalk).IsReply)
            Realm.After(ReplyTime, TalkToKingdom);
    }

    private void TalkTo(Alliance alliance)
    {
        if (TalkersOf(alliance) is not { Length: > 0 } members)
            return;
        var talker = NextTalker(alliance.Id, members, Occasion.AllianceTalk);
        var (text, place) = NextTalk(Occasion.AllianceTalk);
        SayToAlliance(talker, text, place);
        if (Upcoming(Occasion.AllianceTalk).IsReply)
            Realm.After(ReplyTime, () => TalkTo(alliance));
    }

    // Lets the computer-played neighbour next door write to the player first, unless the two have already talked.
    private void Greet(Player player)
    {
        var chats = player.Part<PersonalChats>();
        chats.WasGreeted = true;
        var neighbour = Realm.People.Neighbours.FirstOrDefault(one => one.SettledFor == player.CharacterId);
        if (neighbour is not null && chats.Lines.TrueForAll(line => line.Room != neighbour.CharacterId))
            Whisper(neighbour.CharacterId, player.CharacterId, Phrases.Greeting.Said);
    }

    private void AnswerWhisper(Player player, long listenerId, string text)
    {
        if (Realm.People.NeighbourOf(listenerId) is null)
            return;
        // Worked out at once, so that an offer of peace counts even if the game is closed before the answer comes.
        var answer = Next(HearAlone(player, listenerId, text)).AnswerTo(text);
        Realm.After(AnswerTime, () => Whisper(listenerId, player.CharacterId, answer));
    }

    private void AnswerInKingdom(Player player, string text) =>
        AnswerOnce(
            player,
            Kingdom,
            () =>
            {
                var called = Addressed(Kingdom, text, Realm.People.Neighbours);
                var talker = called ?? LastTalker(Kingdom, [.. Realm.People.Neighbours.Select(static one => one.CharacterId)]);
                var occasion = Hear(player, talker, text);
                // Words of peace that are said to nobody by name are only politeness.
                if (called is not null && occasion == Occasion.Peace)
                    Realm.Feature<RivalFeature>().MakePeace(player, talker);
                Say(talker, Next(occasion).AnswerTo(text));
            }
        );

    private void AnswerInAlliance(Player player, Alliance alliance, string text) =>
        AnswerOnce(
            player,
            alliance.Id,
            () =>
            {
                if (Alliances.Of(player.CharacterId) != alliance || TalkersOf(alliance) is not { Length: > 0 } members)
                    return;
                var sender = Realm.Feature<TerritoryLifeFeature>().SenderTo(player);
                var isThanked = members.Contains(sender) && Answers.OccasionOf(text) == Occasion.Thanks;
                var called = Addressed(alliance.Id, text, Alliances.NeighboursOf(alliance));
                var talker = called ?? (isThanked ? sender : LastTalker(alliance.Id, members));
                SayToAlliance(talker, Next(Hear(player, talker, text)).AnswerTo(text));
            }
        );

    // Returns the computer-played neighbour whom the text calls by name; null for none. The part without what stands before and after it is
    // enough: "Taro" for WiseTaro41. If the text names several, the first counts. Of several with the same name, the one who has spoken
    // last in the room is meant; if none has, the one who has no other name.
    private long? Addressed(long room, string text, IReadOnlyList<Neighbour> all)
    {
        var wholeNames = all.Select(static one => (Name: one.Name.Split('#')[0], one.CharacterId));
        var givenNames = all.Select(static one => (Name: GivenName().Match(one.Name).Value, one.CharacterId));
        var named = wholeNames
            .Concat(givenNames)
            .ToLookup(static one => one.Name, static one => one.CharacterId, StringComparer.OrdinalIgnoreCase);
        var called = NameOrWord().Matches(text).Select(word => named[word.Value]).FirstOrDefault(static found => found.Any());
        return called?.MaxBy(id => Log.Lines.FindLastIndex(line => line.Room == room && line.TalkerId == id));
    }

    [GeneratedRegex("[A-Za-z]+[0-9]*")]
    private static partial Regex NameOrWord();

    [GeneratedRegex("[A-Z][a-z]+(?=[^A-Z]*$)")]
    private static partial Regex GivenName();

    // Answers a player in a room after a while. Further lines that the player writes until then get no answer.
    private void AnswerOnce(Player player, long room, Action answer)
    {
        if (!_answered.Add((player.CharacterId, room)))
            return;
        Realm.After(
            AnswerTime,
            () =>
            {
                _answered.Remove((player.CharacterId, room));
                answer();
            }
        );
    }

    private (string Text, ChatPositionData? Place) NextTalk(Occasion room)
    {
        if (!Upcoming(room).IsReply && _chance.Next(PlaceOdds) == 0 && AnyPlace() is { } place)
            return (Next(Occasion.Place).Said, place);
        return (Next(room).Said, null);
    }

    private ChatPositionData? AnyPlace()
    {
        var monsters = Realm.Feature<MapFeature>().Objects.OfType<NPCData>().ToArray();
        if (monsters.Length == 0)
            return null;
        // Of some random monsters, chooses the one nearest to a listener's city, since the fog seldom hides that one.
        var home = Listeners.FirstOrDefault()?.Part<Character>().Position ?? new(Ground.WorldSize / 2);
        var monster = _chance.GetItems(monsters, 40).MinBy(one => (one.position - home).LengthSquared())!;
        return new NPCChatPositionData
        {
            socialId = Realm.WorldId,
            posX = monster.position.X,
            posY = monster.position.Y,
            levelNodeTemplateId = monster.npcTemplateId,
        };
    }

    private long[] KingdomTalkers => [.. Realm.People.Neighbours.Take(TalkerCount).Select(static one => one.CharacterId)];

    private long[] TalkersOf(Alliance alliance) => [.. Alliances.NeighboursOf(alliance).Select(static one => one.CharacterId)];

    // Returns which of these characters has spoken last in the room, or any of them if none has.
    private long LastTalker(long room, long[] all) =>
        Log.Lines.FindLast(line => line.Room == room && all.Contains(line.TalkerId))?.TalkerId ?? all[_chance.Next(all.Length)];

    // Returns who speaks next. Nobody replies to himself unless he is alone. When somebody was asked about what he said, he answers.
    private long NextTalker(long room, long[] all, Occasion occasion)
    {
        var last = LastTalker(room, all);
        var others = Array.FindAll(all, one => one != last);
        if (IsAskedBack(occasion) && Log.Lines.FindLast(line => line.Room == room && others.Contains(line.TalkerId)) is { } first)
            return first.TalkerId;
        return others.Length == 0 ? last : others[_chance.Next(others.Length)];
    }
}
