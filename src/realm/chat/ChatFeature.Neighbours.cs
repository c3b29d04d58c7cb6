using NetworkMessage;

namespace Realm;

/// <summary>The neighbours' small talk.</summary>
public sealed partial class ChatFeature
{
    private const int FirstLines = 30,
        Talkers = 60;

    // One in so many of their lines shares a place.
    private const int PlaceOdds = 7;

    private static readonly TimeSpan TalkPace = TimeSpan.FromSeconds(20),
        AnswerTime = TimeSpan.FromSeconds(4);

    // Of its own, so that talk changes nothing else that a seed decides.
    private Random _chance = null!;
    private int _pauses;

    // Who will be answered in the alliance's room.
    private readonly HashSet<long> _answered = [];

    // The next phrase of each list.
    private readonly Dictionary<Phrase[], int> _turns = [];

    private IEnumerable<Player> Listeners => Realm.Players.Where(static player => player.IsOnline);

    private void BeginTalk()
    {
        // The talk goes on from where it was, instead of beginning with the same words at each start.
        _chance = new Random(Realm.Options.Seed + (int)Log.LastNumber);
        foreach (var phrases in new[] { Phrases.Kingdom, Phrases.Places })
            _turns[phrases] = (int)(Log.LastNumber % phrases.Length);
        foreach (var phrase in Phrases.All)
            Realm.Feature<TranslateFeature>().Add(phrase.English, phrase.Korean, phrase.Said);
        if (Log.LastNumber == 0)
            MakeUpHistory();
        Realm.Every(TalkPace, Talk);
        Command("ChatFlood", (Player _, int lines) => Flood(Math.Min(lines, 1000)));
    }

    private void MakeUpHistory()
    {
        for (var left = FirstLines; left > 0; left--)
        {
            var (text, place) = NextTalk(Phrases.Kingdom);
            Keep(Log.Lines, Write(Kingdom, AnyNeighbour(), text, place, Realm.Now.AddMinutes(-2 * left * left)));
        }
    }

    private void Flood(int lines)
    {
        for (var i = 0; i < lines; i++)
            TalkToKingdom();
    }

    private void Talk()
    {
        if (!Listeners.Any())
            return;
        _pauses--;
        if (_pauses >= 0)
            return;
        _pauses = _chance.Next(3);
        TalkToKingdom();
        foreach (var alliance in Listeners.Select(Alliances.Of).OfType<Alliance>().Distinct().ToList())
            TalkTo(alliance);
        foreach (var player in Listeners.Where(player => !player.Part<PersonalChats>().WasGreeted && MayWhisper(player)))
            Greet(player);
    }

    private void TalkToKingdom()
    {
        var (text, place) = NextTalk(Phrases.Kingdom);
        Say(AnyNeighbour(), text, place);
    }

    private void TalkTo(Alliance alliance)
    {
        var talkers = Alliances.NeighboursOf(alliance).ToArray();
        if (talkers.Length == 0)
            return;
        var (text, place) = NextTalk(Phrases.Alliance);
        SayToAlliance(Any(talkers).CharacterId, text, place);
    }

    private void Greet(Player player)
    {
        player.Part<PersonalChats>().WasGreeted = true;
        if (Realm.People.Neighbours.FirstOrDefault(one => one.SettledFor == player.CharacterId) is { } neighbour)
            Whisper(neighbour.CharacterId, player.CharacterId, Phrases.Greeting.Said);
    }

    private void AnswerLater(long listenerId, Player player)
    {
        if (Realm.People.NeighbourOf(listenerId) is not null)
            Realm.After(AnswerTime, () => Whisper(listenerId, player.CharacterId, Any(Phrases.Answers).Said));
    }

    // Of several lines in a row one is answered.
    private void AnswerLater(Alliance alliance, Player player)
    {
        if (!_answered.Add(player.CharacterId))
            return;
        Realm.After(
            AnswerTime,
            () =>
            {
                _answered.Remove(player.CharacterId);
                var talkers = Alliances.NeighboursOf(alliance).ToArray();
                if (talkers.Length > 0 && Alliances.Of(player.CharacterId) == alliance)
                    SayToAlliance(Any(talkers).CharacterId, TakeNext(Phrases.ToMembers));
            }
        );
    }

    // Phrases come in turn, as many answer the one before.
    private (string Text, ChatPositionData? Place) NextTalk(Phrase[] phrases)
    {
        if (_chance.Next(PlaceOdds) == 0 && AnyPlace() is { } place)
            return (TakeNext(Phrases.Places), place);
        return (TakeNext(phrases), null);
    }

    private string TakeNext(Phrase[] phrases)
    {
        var turn = _turns.GetValueOrDefault(phrases);
        _turns[phrases] = (turn + 1) % phrases.Length;
        return phrases[turn].Said;
    }

    private ChatPositionData? AnyPlace()
    {
        var monsters = Realm.Feature<MapFeature>().Objects.OfType<NPCData>().ToArray();
        if (monsters.Length == 0)
            return null;
        // The nearest of a few, so that it is seldom in a listener's fog.
        var home = Listeners.FirstOrDefault()?.Part<Character>().Position ?? new(Ground.WorldSize / 2);
        var monster = _chance.GetItems(monsters, 40).MinBy(one => (one.position - home).LengthSquared())!;
        return new NPCChatPositionData
        {
            socialId = Realm.WorldId,
            posX = monster.position.X,
            posY = monster.position.Y,
            allianceInitial = "",
            levelNodeTemplateId = monster.npcTemplateId,
        };
    }

    private long AnyNeighbour() => Realm.People.Neighbours[_chance.Next(Math.Min(Talkers, Realm.People.Neighbours.Count))].CharacterId;

    private T Any<T>(T[] all) => all[_chance.Next(all.Length)];
}
