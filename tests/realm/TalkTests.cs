/*
 * Checks how chat lines are sorted into occasions and how neighbours in a running realm react to
 * them. The theories without a realm call Answers.OccasionOf directly. The other tests log in as
 * player 7, catch outgoing messages through the player's Twist hook, and move a SteppedClock by
 * hand. They send a chat line and then a command whose answer shows that the line was handled, so
 * an assertion does not run ahead of the realm. Faults that the realm reports gather in one
 * collector, which is checked when the test is disposed.
 */
using NetworkMessage;
using OBase.Network;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests what neighbours say in the chat, and what they answer to players.</summary>
[Collection(nameof(RealmHost))]
public sealed class TalkTests : IDisposable
{
    private readonly RealmFaults _faults = new();

    /// <summary>
    /// xUnit disposes the test object after each case, so a fault inside the realm fails the case
    /// even when its assertions passed.
    /// </summary>
    public void Dispose() => _faults.ThrowIfAny();

    /// <summary>
    /// Each read builds new options, and a test adds its own clock and switches to them using
    /// "with".
    /// </summary>
    private RealmOptions Options => new() { Log = _ => { }, Failed = _faults.Add };

    /// <summary>
    /// Many rows guard against words that mislead. "Award" and "warden" contain "war", yet the line
    /// about rain is Anything. "The dragon is dead!" is no Sorrow, but a dead grandmother is. Where
    /// several occasions fit, the row fixes which one wins: a greeting, a question and a thanks in
    /// one line give Question.
    /// </summary>
    [Theory]
    [InlineData("Hello!", Occasion.Greeting)]
    [InlineData("hi, how are you?", Occasion.Greeting)]
    [InlineData("Hello! How do I raise my temple? Thanks!", Occasion.Question)]
    [InlineData("Can you help me? I need more stone", Occasion.Goods)]
    [InlineData("what do you eat", Occasion.Question)]
    [InlineData("What a beautiful city.", Occasion.Anything)]
    [InlineData("Thanks for your help!", Occasion.Thanks)]
    [InlineData("Can you help me, please?", Occasion.Help)]
    [InlineData("Shall we be friends?", Occasion.Peace)]
    [InlineData("Please don't attack me again", Occasion.Peace)]
    [InlineData("I am sorry for the fire", Occasion.Peace)]
    [InlineData("My friend told me about this game", Occasion.Anything)]
    [InlineData("My grandmother died yesterday", Occasion.Sorrow)]
    [InlineData("The dragon is dead!", Occasion.Anything)]
    [InlineData("My father died, so my soldiers stay at home", Occasion.Sorrow)]
    [InlineData("병사들이 다 죽었어요", Occasion.Anything)]
    [InlineData("용 죽었다!", Occasion.Anything)]
    [InlineData("I will BURN your city", Occasion.War)]
    [InlineData("Why did you attack me?", Occasion.War)]
    [InlineData("Can I join your alliance?", Occasion.Joining)]
    [InlineData("Good night, see you tomorrow", Occasion.Farewell)]
    [InlineData("This is the third day of rain. Award for the best warden!", Occasion.Anything)]
    [InlineData("😀", Occasion.Anything)]
    [InlineData("안녕하세요!", Occasion.Greeting)]
    [InlineData("안녕히 계세요", Occasion.Farewell)]
    [InlineData("도와주셔서 감사합니다", Occasion.Thanks)]
    [InlineData("석재는 어디서 얻나요", Occasion.Goods)]
    [InlineData("신전은 어떻게 올려요", Occasion.Question)]
    [InlineData("우리 친하게 지내요", Occasion.Peace)]
    [InlineData("왜 저를 공격했어요?", Occasion.War)]
    [InlineData("동맹에 가입하고 싶어요", Occasion.Joining)]
    [InlineData("공격력은 어떻게 올려요", Occasion.Question)]
    [InlineData("비가 오네요", Occasion.Anything)]
    public void A_few_words_tell_what_somebody_writes_about(string text, Occasion expected) =>
        Assert.Equal(expected, Answers.OccasionOf(text));

    [Theory]
    [InlineData("Hello alliance, glad to join you!", Occasion.Greeting)]
    [InlineData("Somebody attacks me", Occasion.WarAmongAllies)]
    [InlineData("The food here is great", Occasion.Goods)]
    [InlineData("Please join my rally!", Occasion.WarAmongAllies)]
    [InlineData("Does anybody need wood?", Occasion.Goods)]
    [InlineData("목재 필요하신분?", Occasion.Goods)]
    [InlineData("I need more stone", Occasion.GoodsAmongAllies)]
    [InlineData("식량 좀 보내 주세요", Occasion.GoodsAmongAllies)]
    [InlineData("나무 좀 보내 주실 분 있나요?", Occasion.GoodsAmongAllies)]
    public void Among_allies_the_same_words_mean_something_else(string text, Occasion expected) =>
        Assert.Equal(expected, Answers.OccasionOf(text, isAmongAllies: true));

    /// <summary>
    /// The rows name goods in ways that are easy to confuse. The first mentions food too, but asks
    /// for stone. The last contains the syllable for gold twice, inside the words for "now" and "a
    /// little", and still must give Food.
    /// </summary>
    [Theory]
    [InlineData("Can anybody spare some stone? I have enough food", ECurrencyType.Stone)]
    [InlineData("금 좀 보내 주세요", ECurrencyType.Gold)]
    [InlineData("돌 좀 주세요", ECurrencyType.Stone)]
    [InlineData("지금 식량이 조금 필요해요", ECurrencyType.Food)]
    public void Whoever_asks_his_allies_for_goods_gets_the_next_cart_and_may_thank_its_sender(string text, ECurrencyType expected)
    {
        var clock = new SteppedClock();
        using var realm = new RealmHost(Options with { Clock = clock, IsLively = true });
        using var client = Client.Login(realm, 7);
        client.Command("AllianceJoin");
        client.Send(new CS_ALLIANCE_CHAT { message = text });
        // The command's answer comes after everything that was sent before it.
        client.Command("RefreshAllianceList");
        AssistCarriageObjectData? cart = null;
        // The search ends at the first cart, or after 400 steps of 10 seconds, which is 4000
        // seconds of realm time. Without a cart the next assertion compares with nulls and fails,
        // instead of the test hanging.
        for (var step = 0; step < 400 && cart is null; step++)
        {
            clock.Advance(TimeSpan.FromSeconds(10));
            realm.Do(() => cart = realm.Feature<MapFeature>().Objects.OfType<AssistCarriageObjectData>().FirstOrDefault());
        }
        Assert.Equal((realm.Players.Single().CharacterId, expected), (cart?.targetObjectId, cart?.assistCurrencyData[0].type));

        List<long> talkers = [];
        // The hook notes who spoke and returns the message unchanged, so the client still receives
        // it. It is set only now, so that earlier talk does not count.
        realm.Players.Single().Twist = message =>
        {
            if (message is SC_ALLIANCE_CHAT chat)
                talkers.AddRange(chat.messages.Select(static line => ((ChatUserInfo)line.talker).characterId));
            return message;
        };
        // The first command makes sure that the thanks were handled before the clock moves. The
        // five seconds let the reply fall due, and the second command waits until it has been
        // sent. Take(2) then expects the player's own line and directly after it the line of the
        // cart's sender, whatever follows.
        client.Send(new CS_ALLIANCE_CHAT { message = "Thank you so much!" });
        client.Command("RefreshAllianceList");
        clock.Advance(TimeSpan.FromSeconds(5));
        client.Command("RefreshAllianceList");
        Assert.Equal([realm.Players.Single().CharacterId, cart!.characterId], talkers.Take(2));
    }

    [Fact]
    public void An_attacker_speaks_of_war_until_he_is_called_by_name_and_offered_peace()
    {
        var clock = new SteppedClock();
        using var realm = new RealmHost(Options with { Clock = clock, Grown = true });
        using var client = Client.Login(realm, 7);
        ChatMessage? last = null;
        // Keeps the newest line of the kingdom's chat. Messages of other kinds leave the last one
        // as it was.
        realm.Players.Single().Twist = message =>
        {
            last = message is SC_SERVER_CHAT chat ? chat.messages[^1] : last;
            return message;
        };
        client.Command("NeighbourWar", "Attack");
        var attack = realm.Feature<MapFeature>().Marches.All.Single(static march => march.IsRaid);
        // The given name below is cut at the last capital letter, so "RedOak" would give "Oak". A
        // name without capitals would make the slice throw.
        var name = attack.Home.characterName;
        // Others have the same given name, but only the attacker has spoken lately.
        var givenName = name[name.LastIndexOfAny([.. "ABCDEFGHIJKLMNOPQRSTUVWXYZ"])..];
        Assert.Contains(AnswerTo($"{name}, hello!"), Phrases.All[Occasion.War].Select(static phrase => phrase.English));
        // The march's target shows that peace has an effect beyond words: before the offer it is
        // not the marcher's own city, and afterwards it is, so the troop has turned back.
        Assert.NotEqual(attack.Home.objectId, attack.Move.targetObjectId);
        Assert.Contains(AnswerTo($"{givenName}, let us make peace!"), Phrases.All[Occasion.Peace].Select(static phrase => phrase.English));
        Assert.Equal(attack.Home.objectId, attack.Move.targetObjectId);

        // Returns the text of the newest line after the realm had five seconds to reply. The check
        // of the talker's name fails if the newest line is the player's own or another
        // neighbour's.
        string AnswerTo(string text)
        {
            client.Send(new CS_SERVER_CHAT { message = text });
            client.Command("RefreshAllianceList");
            clock.Advance(TimeSpan.FromSeconds(5));
            client.Command("RefreshAllianceList");
            Assert.Equal(name, ((ChatUserInfo)last!.talker).name);
            return last.message;
        }
    }

    [Fact]
    public void Nobody_says_for_two_hours_what_somebody_has_said_and_everybody_speaks_the_readers_language()
    {
        var clock = new SteppedClock();
        using var realm = new RealmHost(Options with { Clock = clock, Grown = true });
        using var client = Client.Login(realm, 7);
        var player = realm.Players.Single();
        List<string> heard = [];
        // Kept apart from the texts in heard, because the check of the joke needs the talkers and
        // the unbroken order of a single chat.
        List<ChatMessage> inKingdom = [];
        player.Twist = message =>
        {
            if (message is SC_SERVER_CHAT kingdom)
            {
                inKingdom.AddRange(kingdom.messages);
                heard.AddRange(kingdom.messages.Select(static line => line.message));
            }
            if (message is SC_ALLIANCE_CHAT alliance)
                heard.AddRange(alliance.messages.Select(static line => line.message));
            return message;
        };
        Live(TimeSpan.FromHours(2));
        // Without this minimum, a silent realm would pass the check for repeated lines.
        Assert.True(heard.Count > 80, $"{heard.Count} lines");
        Assert.Equal(heard.Count, heard.Distinct().Count());
        // This line ends a joke in three parts: "The hillfolk sent back my sword. With a note." "What does it say?" "Too heavy." The
        // neighbour who began must end it.
        var answer = inKingdom.FindIndex(static line => line.message == "\"Too heavy.\"");
        // The joke's three lines must follow each other directly, so its opening is two places
        // before its end. If nobody told it, FindIndex gives -1 and the index throws, which fails
        // the test too.
        Assert.Equal(((ChatUserInfo)inKingdom[answer - 2].talker).characterId, ((ChatUserInfo)inKingdom[answer].talker).characterId);

        // The English lines heard so far must go, or they would fail the check for Korean.
        heard.Clear();
        player.Language = ELanguageType.ko;
        Live(TimeSpan.FromMinutes(30));
        // The reader's language is Korean now, so nobody speaks English. Some neighbours always speak a third language.
        Assert.DoesNotContain(heard, static line => Phrases.All.Values.Any(phrases => Array.Exists(phrases, one => one.English == line)));

        // Lets time pass in steps of four seconds. The command's answer comes after everything that the steps have caused.
        void Live(TimeSpan time)
        {
            // Two hours make 1800 steps, and half an hour makes 450.
            for (var step = TimeSpan.Zero; step < time; step += TimeSpan.FromSeconds(4))
                clock.Advance(TimeSpan.FromSeconds(4));
            client.Command("RefreshAllianceList");
        }
    }
}
