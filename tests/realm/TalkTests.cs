using DataCenter;
using NetworkMessage;
using OBase.Network;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>What neighbours say, and what they answer.</summary>
[Collection(nameof(RealmHost))]
public sealed class TalkTests
{
    [Theory]
    [InlineData("Hello!", Occasion.Greeting)]
    [InlineData("hi, how are you?", Occasion.Greeting)]
    [InlineData("Hello! How do I raise my temple? Thanks!", Occasion.Question)]
    [InlineData("what do you eat", Occasion.Question)]
    [InlineData("What a beautiful city.", Occasion.Anything)]
    [InlineData("Your city is beautiful", Occasion.Anything)]
    [InlineData("Thanks for your help!", Occasion.Thanks)]
    [InlineData("Can you help me, please?", Occasion.Help)]
    [InlineData("Shall we be friends?", Occasion.Peace)]
    [InlineData("Please don't attack me again", Occasion.Peace)]
    [InlineData("I will BURN your city", Occasion.War)]
    [InlineData("Why did you attack me?", Occasion.War)]
    [InlineData("Can I join your alliance?", Occasion.Joining)]
    [InlineData("Good night, see you tomorrow", Occasion.Farewell)]
    [InlineData("This is the third day of rain. Award for the best warden!", Occasion.Anything)]
    [InlineData("😀", Occasion.Anything)]
    [InlineData("안녕하세요!", Occasion.Greeting)]
    [InlineData("안녕히 계세요", Occasion.Farewell)]
    [InlineData("도와주셔서 감사합니다", Occasion.Thanks)]
    [InlineData("신전은 어떻게 올려요", Occasion.Question)]
    [InlineData("우리 친하게 지내요", Occasion.Peace)]
    [InlineData("왜 저를 공격했어요?", Occasion.War)]
    [InlineData("동맹에 가입하고 싶어요", Occasion.Joining)]
    [InlineData("비가 오네요", Occasion.Anything)]
    public void A_few_words_tell_what_somebody_writes_about(string text, Occasion expected) =>
        Assert.Equal(expected, Answers.OccasionOf(text));

    [Theory]
    [InlineData("Hello all! I am new here. Which building should I raise first after the temple?", "Buildings")]
    [InlineData("I joined you today. One of our flags is on fire. Who did that, and can I help put it out?", "Fire")]
    [InlineData("our fort is burning!!", "Fire")]
    [InlineData("One more question: are hunters better against wolves or against raiders?", "Counter")]
    [InlineData("Thanks for the wood! Which soldiers are best against raiders? Bye", "Counter")]
    [InlineData("my soldiers are wounded what now", "Heal")]
    [InlineData("how do i get more comanders", "Commanders")]
    [InlineData("what should i spend my gems on?", "SpendGems")]
    [InlineData("hi, where can i find gems", "Gems")]
    [InlineData("need stone pls", "Stone")]
    [InlineData("Can you help me? I need more stone", "Stone")]
    [InlineData("Where does food come from? And how do I join a rally?", "Food Rally")]
    [InlineData("i cant win against level 4", "Win")]
    [InlineData(
        "Shall we try the level 5 nest, or is it too strong for the two of us? And did you see the Grumbling Boulder?",
        "Together Seen"
    )]
    [InlineData("what is the place with the pickaxe west of my city?", "Memorial")]
    [InlineData("What's your favourite food?", "Self")]
    [InlineData("when is the boulder coming back", "Events")]
    [InlineData("What is the alliance good for?", "Alliance")]
    [InlineData("안녕하세요! 처음인데 뭐부터 지어야 하나요?", "Buildings")]
    [InlineData("우리 동맹 깃발이 불타고 있어요. 누가 그랬어요?", "Fire")]
    [InlineData("사냥꾼은 늑대에 강해요, 약탈꾼에 강해요?", "Counter")]
    [InlineData("석재어디서구해요", "Stone")]
    [InlineData("보석은 어디에 쓰는 게 좋아요?", "SpendGems")]
    [InlineData("진영을 못 이기겠어요", "Win")]
    [InlineData("동맹은 뭐가 좋아요?", "Alliance")]
    [InlineData("hey whats up, where do i get more troops", "Soldiers")]
    [InlineData("I was attacked last night, they took all my food :(", "Shield")]
    [InlineData("when can I attack other cities?", "Raid")]
    [InlineData("How do I get more gems without paying?", "Gems")]
    [InlineData("my commander is level 10 and can't go higher, why?", "Star")]
    [InlineData("I'm new. What first?", "Next")]
    [InlineData("I need wood. And can someone help with my temple?", "Wood Faster")]
    [InlineData("I just beat the raiders :)", "")]
    [InlineData("Your city is beautiful", "")]
    [InlineData("Thanks for the stone!", "")]
    [InlineData("Why did you attack me?", "")]
    [InlineData("지금은 비가 오네요", "")]
    public void A_newcomer_is_told_what_he_asks(string text, string expected)
    {
        var rows = DataTables.Load(new RealmOptions().DataFolder).NeighbourAdvice;
        var ids = new Advice(rows).For(text).Select(answer => rows.DataList.First(row => row.English == answer.English).Id);
        Assert.Equal(expected, string.Join(' ', ids));
    }

    [Theory]
    [InlineData("Hello alliance, glad to join you!", Occasion.Greeting)]
    [InlineData("Somebody attacks me", Occasion.WarAmongAllies)]
    public void Among_allies_the_same_words_mean_something_else(string text, Occasion expected) =>
        Assert.Equal(expected, Answers.OccasionOf(text, isAmongAllies: true));

    [Fact]
    public void Nobody_says_for_two_hours_what_somebody_has_said_and_everybody_speaks_the_readers_language()
    {
        var clock = new SteppedClock();
        using var realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                Clock = clock,
                Log = _ => { },
                Grown = true,
            }
        );
        using var client = Client.Login(realm, 7);
        var player = realm.Players.Single();
        List<string> heard = [];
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
        Assert.True(heard.Count > 80, $"{heard.Count} lines");
        Assert.Equal(heard.Count, heard.Distinct().Count());
        // "The hillfolk sent back my sword. With a note." "What does it say?"
        var answer = inKingdom.FindIndex(static line => line.message == "\"Too heavy.\"");
        Assert.Equal(((ChatUserInfo)inKingdom[answer - 2].talker).characterId, ((ChatUserInfo)inKingdom[answer].talker).characterId);

        heard.Clear();
        player.Language = ELanguageType.ko;
        Live(TimeSpan.FromMinutes(30));
        Assert.All(heard, static line => Assert.Contains(line, static letter => letter is >= '가' and <= '힣'));

        // The answer to a command comes after all that the steps have brought about.
        void Live(TimeSpan time)
        {
            for (var step = TimeSpan.Zero; step < time; step += TimeSpan.FromSeconds(4))
                clock.Advance(TimeSpan.FromSeconds(4));
            client.Command("RefreshAllianceList");
        }
    }
}
