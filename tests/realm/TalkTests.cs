using System.Text.RegularExpressions;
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
    private static readonly DataCenter.NeighbourAdvice.Root Rows = DataTables.Load(new RealmOptions().DataFolder).NeighbourAdvice;
    private static readonly Advice Advice = new(Rows);

    [Fact]
    public void Every_answer_is_there_in_both_languages() =>
        Assert.All(Rows.DataList, static row => Assert.Equal(row.English.Split('|').Length, row.Korean.Split('|').Length));

    // Each is made when a letter needs it, so that a player would be the first to find a wrong one.
    [Fact]
    public void Every_pattern_of_what_an_answer_quotes_is_valid() =>
        Assert.All(Rows.DataList, static row => Regex.IsMatch("", row.Quoted ?? "", RegexOptions.NonBacktracking));

    [Fact]
    public void Every_answer_can_be_found()
    {
        var assembly = typeof(Advice).Assembly;
        var exemplified = assembly
            .GetManifestResourceNames()
            .Where(static name => name.StartsWith("letters/", StringComparison.Ordinal))
            .SelectMany(name => new StreamReader(assembly.GetManifestResourceStream(name)!).ReadToEnd().Split('\n'))
            .Where(static line => line.StartsWith('['))
            .SelectMany(static line => line.Trim('[', ']').Split(' '))
            .ToHashSet();
        Assert.Equal(
            Rows.DataList.Where(static row => row.Asked is null && row.Said is null).Select(static row => row.Id).Order(),
            exemplified.Order()
        );
    }

    [Theory]
    [InlineData("Hello all! I am new here. Which building should I raise first after the temple?", "FirstDay Buildings")]
    [InlineData("One of our flags is on fire. Who did that, and can I help put it out?", "Fire")]
    [InlineData("our fort is burning!!", "Fire")]
    [InlineData("One more question: are hunters better against wolves or against raiders?", "Counter")]
    [InlineData("Thanks for the wood! Which soldiers are best against raiders? Bye", "Thanks Counter")]
    [InlineData("my soldiers are wounded what now", "Heal")]
    [InlineData("how do i get more comanders", "Commanders")]
    [InlineData("what should i spend my gems on?", "SpendGems")]
    [InlineData("hi, where can i find gems", "Gems")]
    [InlineData("need stone pls", "Stone")]
    [InlineData("Can you help me? I need more stone", "Stone")]
    [InlineData("Where does food come from? And how do I join a rally?", "Food JoinRally")]
    [InlineData("i cant win against level 4", "Win")]
    [InlineData(
        "Shall we try the level 5 nest, or is it too strong for the two of us? And did you see the Grumbling Boulder?",
        "TryTheNest BoulderBeaten"
    )]
    [InlineData("what is the place with the pickaxe west of my city?", "Memorial")]
    [InlineData("What's your favourite food?", "FavouriteFood")]
    [InlineData("when is the boulder coming back", "Boulder")]
    [InlineData("What is the alliance good for?", "Alliance")]
    [InlineData("안녕하세요! 처음인데 뭐부터 지어야 하나요?", "Buildings")]
    [InlineData("우리 동맹 깃발이 불타고 있어요. 누가 그랬어요?", "Fire")]
    [InlineData("사냥꾼은 늑대에 강해요, 약탈꾼에 강해요?", "Counter")]
    [InlineData("석재어디서구해요", "Stone")]
    [InlineData("보석은 어디에 쓰는 게 좋아요?", "SpendGems")]
    [InlineData("진영을 못 이기겠어요", "Win")]
    [InlineData("동맹은 뭐가 좋아요?", "Alliance")]
    [InlineData("i put my farm in the wrong place and now it looks awful. can i move it", "BuildingMove")]
    [InlineData("혹시 봇이에요?", "Person")]
    [InlineData("hey whats up, where do i get more troops", "Soldiers")]
    [InlineData("I was attacked last night, they took all my food :(", "GotBurnt")]
    [InlineData("when can I attack other cities?", "Raid")]
    [InlineData("How do I get more gems without paying?", "Gems")]
    [InlineData("my commander is level 10 and can't go higher, why?", "Star")]
    [InlineData("I'm new. What first?", "FirstDay Next")]
    [InlineData("I need wood. And how do I join a rally?", "Wood JoinRally")]
    [InlineData("I just beat the raiders :)", "BeatCamp")]
    [InlineData("Your city is beautiful", "MyCityPraised")]
    [InlineData("Thanks for the stone!", "Thanks")]
    [InlineData("Why did you attack me?", "WhyAttacked")]
    [InlineData("비가 오네요", "Weather")]
    [InlineData(
        "Should I save gems for the second builder, or for chests? And which alliance are you in yourself?",
        "BuilderOrChests NoAlliance"
    )]
    [InlineData("Which soup do you like best?", "FavouriteFood")]
    [InlineData("Sorry about the fire", "Sorry")]
    [InlineData("I saw your city burn, Taro. I am so sorry. Are you all right? How can I help you?", "Sorry AreYouSafe Amends")]
    [InlineData("my dog died today, lol what a day", "DeathOfAnimal")]
    [InlineData("tea or coffee?", "Either")]
    [InlineData("I just lost all my archers to a level 2 camp. What did I do wrong?", "Win")]
    [InlineData("hey thanks for the letter where do i find stone", "GreetingBack Stone")]
    [InlineData("Xylophone zebra", "Anything")]
    [InlineData("Hi, long day here! What should I research first? And how was your evening?", "LongDay Research MyDay")]
    [InlineData("How long does the peace shield last, and does it break if I attack a camp?", "Shield ScoutUnderShield")]
    [InlineData("주점 상자에서 전설 지휘관 나온 사람 있어요?", "AnybodyLucky")]
    [InlineData(
        "Thank you! I have just beaten Grub the Loud, but with one star only. His wolves ate my archers. What stops wolves?",
        "Thanks BeatsCavalry"
    )]
    [InlineData("Three stars on stage 2-2 tonight! Where do silver stars for Kagemori come from?", "StageWon SilverStars")]
    [InlineData("Is it bad to attack a neighbour? And how do I get a second builder?", "AttackIsBad HireBuilder")]
    [InlineData("thanks, can you tell me where stone comes from", "Thanks Stone")]
    [InlineData("I saw the grumbling boulder. What does it drop?", "BoulderSeen BoulderDrops")]
    [InlineData("I have two hours tonight. What should I aim for?", "Next")]
    [InlineData("How do I join a rally, and can I lose my commander?", "JoinRally CommanderDied")]
    [InlineData("Is it worth upgrading the quarry before the temple? I keep running out of stone", "QuarryFirst")]
    [InlineData("are you a real person or a bot? you answer really fast", "Person")]
    [InlineData("I finally beat the hillfolk camp! lost 60 men but I got a commander out of the chest afterwards", "BeatCamp")]
    [InlineData("opened 10 chests in the tavern and got the same commander 4 times. is that normal", "Doubles")]
    [InlineData("My sister plays, too, so if you see a city called Noodleburg please don't raid it!", "SpareThem")]
    [InlineData("용 잡아보신 분 있나요? 병력 얼마나 필요해요", "DragonHowMany")]
    public void What_is_written_finds_its_answer(string text, string expected)
    {
        var answers = Advice.For(text, new Situation(), most: 2);
        Assert.Equal(expected, string.Join(' ', answers.Select(static answer => answer.Row.Id)));
    }

    [Theory]
    [InlineData(ENeighbourFact.HisFireByMe, "I'm sorry, it was a mistake. Are you angry?", "BurntByYouSorry")]
    [InlineData(ENeighbourFact.HisFireByMe, "Your revenge party has just lost. Are we even now?", "BurntByYouEven")]
    [InlineData(ENeighbourFact.HisRaid, "Your soldiers bounced right off my wall, better luck next time", "MyRaidBeaten")]
    [InlineData(ENeighbourFact.HisRaid, "Was it worth the walk? And why me?", "MyRaidWorth MyRaid")]
    [InlineData(ENeighbourFact.HisFireByMe, "So when will your soldiers be here, and how many?", "BurntByYouWhen")]
    [InlineData(ENeighbourFact.MyScout, "Where do I get more soldiers?", "Soldiers")]
    [InlineData(ENeighbourFact.RallyOnFriend, "Is he online or is he asleep?", "OnFriendKnows")]
    [InlineData(ENeighbourFact.RallyOnMe, "do I stay or do I run?", "AttackOrHide")]
    [InlineData(ENeighbourFact.Victory, "poor guy, he'd just finished his mill. I feel a bit bad now", "WonGuilty")]
    public void A_grave_moment_finds_its_answer(ENeighbourFact fact, string text, string expected)
    {
        var now = new Situation();
        now.Add(fact);
        foreach (var role in new[] { "foe", "friend", "count" })
            now.Name(role, role);
        var answers = Advice.For(text, now, most: 2);
        Assert.Equal(expected, string.Join(' ', answers.Select(static answer => answer.Row.Id)));
    }

    [Theory]
    [InlineData("I lost all my soldiers", "How do I get them back?", "Heal")]
    [InlineData("What is a rally?", "Can I start one?", "Rally")]
    [InlineData("What is a rally?", "Where do I get stone?", "Stone")]
    public void A_question_may_take_up_the_letter_before(string before, string text, string expected)
    {
        var answers = Advice.For(text, new Situation { WrittenBefore = before }, most: 2);
        Assert.Equal(expected, string.Join(' ', answers.Select(static answer => answer.Row.Id)));
    }

    [Fact]
    public void What_has_happened_is_told_once_and_then_the_letter_counts()
    {
        const string letter = "My temple needs 57,000 wood for level 8. Where do I get so much wood quickly?";
        var now = new Situation();
        now.Add(ENeighbourFact.HisRaid);
        Assert.Equal(["MyRaidElse", "Wood"], Advice.For(letter, now, most: 2).Select(static answer => answer.Row.Id));
        now.Told.Add(ENeighbourFact.HisRaid);
        Assert.Equal(["Wood"], Advice.For(letter, now, most: 2).Select(static answer => answer.Row.Id));
        Assert.Equal(["MyRaid"], Advice.For("Why did you attack me?", now, most: 2).Select(static answer => answer.Row.Id));
    }

    [Fact]
    public void Nobody_is_told_the_same_twice_without_a_word_about_it()
    {
        var now = new Situation();
        var answers = Enumerable
            .Range(0, 4)
            .Select(_ => Advice.Say(Advice.For("Where do I get stone?", now, most: 2), now).Single().English)
            .ToList();
        Assert.Equal(answers.Count, answers.Distinct().Count());
    }

    [Fact]
    public void A_neighbour_knows_who_comes_for_him_and_who_has_burnt_his_city()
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
        client.Command("NeighbourWar", "RallyOnAlly");
        var rally = realm.Feature<RallyFeature>().All.Single();
        var (foe, friend) = (rally.Leader.Home, (CityData)rally.Target);
        Assert.Contains(foe.characterName, Ask("WiseTaro, they are coming for you! Shall I send my troops, or is it hopeless?"));
        // So that the attackers win.
        realm.Do(() => realm.People.NeighbourOf(friend.characterId)!.Soldiers.ForEach(static group => group.amount = 1));
        for (var step = 0; step < 1000 && friend.buildingState != ESocialBuildingState.Burning; step++)
        {
            clock.Advance(TimeSpan.FromSeconds(5));
            realm.Do(static () => { });
        }
        Assert.Equal(ESocialBuildingState.Burning, friend.buildingState);
        Assert.Contains(foe.characterName, Ask("I saw your city burn, Taro. I am so sorry. Are you all right? How can I help you?"));

        string Ask(string letter)
        {
            var answer = "";
            realm.Do(() =>
                answer = string.Join(' ', realm.Feature<ChatFeature>().AnswerLetter(realm.Players.Single(), friend.characterId, letter, ""))
            );
            return answer;
        }
    }

    [Theory]
    [InlineData("Can anybody spare some stone? I have enough food", ECurrencyType.Stone)]
    [InlineData("혹시 식량 좀 나눠 주실 분 계세요?", ECurrencyType.Food)]
    public void Whoever_asks_his_allies_for_goods_gets_the_next_cart_and_may_thank_its_sender(string text, ECurrencyType expected)
    {
        var clock = new SteppedClock();
        using var realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                Clock = clock,
                Log = _ => { },
                IsLively = true,
            }
        );
        using var client = Client.Login(realm, 7);
        client.Command("AllianceJoin");
        client.Send(new CS_ALLIANCE_CHAT { message = text });
        // Its answer comes after all that was sent before.
        client.Command("RefreshAllianceList");
        AssistCarriageObjectData? cart = null;
        for (var step = 0; step < 400 && cart is null; step++)
        {
            clock.Advance(TimeSpan.FromSeconds(10));
            realm.Do(() => cart = realm.Feature<MapFeature>().Objects.OfType<AssistCarriageObjectData>().FirstOrDefault());
        }
        Assert.Equal((realm.Players.Single().CharacterId, expected), (cart?.targetObjectId, cart?.assistCurrencyData[0].type));

        List<long> talkers = [];
        realm.Players.Single().Twist = message =>
        {
            if (message is SC_ALLIANCE_CHAT chat)
                talkers.AddRange(chat.messages.Select(static line => ((ChatUserInfo)line.talker).characterId));
            return message;
        };
        client.Send(new CS_ALLIANCE_CHAT { message = "Thank you so much!" });
        client.Command("RefreshAllianceList");
        clock.Advance(TimeSpan.FromSeconds(5));
        client.Command("RefreshAllianceList");
        Assert.Equal([realm.Players.Single().CharacterId, cart!.characterId], talkers.Take(2));
    }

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
