using System.Text;

namespace Realm;

/// <summary>
/// What neighbours answer. A few words tell what somebody writes about; the answers fit whatever else he may have said, so they ask him
/// nothing and presume nothing.
/// </summary>
internal static class Answers
{
    // The first row with a sign that occurs counts, so what is said to the neighbour himself comes before what only reminds of something.
    private static readonly (Occasion Occasion, string[] Signs)[] Signs =
    [
        Row(
            Occasion.Greeting,
            " how are you | how are things | how is it going | how s it going | how do you do | what s up |잘 지내|어떻게 지내"
        ),
        Row(Occasion.Anything, " isn t it | isnt it |그렇죠|그쵸"),
        Row(Occasion.Thanks, " thank| thx | ty | cheers | much appreciated |고마|고맙|감사|땡큐"),
        Row(
            Occasion.Farewell,
            " bye | goodbye | good bye | good night | farewell | see you | see ya | cya | take care |잘 자|잘자|잘 있|안녕히|또 봐|또 봬|다음에 봐|수고하세요|나중에 봐"
        ),
        Row(
            Occasion.Joining,
            " join | joining | invit| recruit| your alliance | an alliance | which alliance | what alliance |동맹에|동맹이|동맹 가입|동맹은|초대|가입"
        ),
        Row(
            Occasion.Peace,
            " peace| truce | friend| don t attack | not attack | stop attacking | leave me alone |평화|친구|친하게|사이좋|휴전|화해|공격하지"
        ),
        Row(
            Occasion.War,
            " you attack| attack you | attack me | attacked me | attacks me | attacking me | burn your | destroy your | attack your | scouting me | scout me | revenge | surrender |공격했|공격해|쳐들어|복수|항복"
        ),
        Row(Occasion.Help, " help me | help us | you help | send me | trade with |도와|도움|도울"),
        Row(
            Occasion.Question,
            "?| how do | how can | how to | how many | how much | why | what is | what are | what do | where is | where are | where do | when do| who is | do you | can you | can i | are you | could you |나요|까요|인가요|는지|어디|언제|누구|어떻게|뭐예요|뭐야|왜 "
        ),
        Row(Occasion.Goods, " stone | wood | food | gold | resource|석재|목재|식량| 금 | 금이 | 금을 |금화|자원"),
        Row(Occasion.Help, " help| assist| support| trade | lend | together |지원|함께|같이|교환"),
        Row(
            Occasion.War,
            " attack| war | fight| battle| destroy| burn| kill| crush| conquer| raid | raiding |공격|전쟁|싸우|싸움|불태|태워|부숴|부수|죽이|죽일|약탈할|약탈했"
        ),
        Row(
            Occasion.Greeting,
            " hello | hi | hey | hiya | howdy | greetings | good morning | good day | good afternoon | good evening | nice to meet | i m new | i am new |안녕|반가|반갑|하이|처음 뵙|좋은 아침"
        ),
    ];

    public static readonly IReadOnlyDictionary<Occasion, Phrase[]> All = new Dictionary<Occasion, Phrase[]>
    {
        [Occasion.Greeting] = Phrase.ReadAll(
            """
            Hello! Good to hear from you. All is well here, even the roof is tight.|안녕하세요! 반가워요. 여긴 다 잘 있어요. 지붕도 안 새고요.
            Hello to you, too! It's a fine day on this side of the hill.|저도 반가워요! 언덕 이쪽은 날씨가 좋네요.
            Greetings! Busy as always here: one wall up, one roof down.|안녕하세요! 여긴 늘 바빠요. 성벽 하나 올리면 지붕 하나가 내려앉거든요.
            Well met! The soup is on and the gate is open.|어서 와요! 국은 끓고 성문은 열려 있어요.
            Hi there! I was just feeding the horses. They say hello, too.|안녕하세요! 마침 말 먹이를 주던 참이에요. 말들도 인사하네요.
            A friendly word! That makes the day shorter and the soup warmer.|다정한 인사네요! 덕분에 하루가 짧아지고 국이 따뜻해져요.
            Hello! I can't complain here. I tried, but nobody listened.|안녕하세요! 저는 불평할 게 없어요. 해 봤는데 아무도 안 들어 주더라고요.
            Good to see you about! The whole street sends its regards.|이렇게 뵈니 좋네요! 온 동네가 안부를 전해요.
            """
        ),
        [Occasion.Farewell] = Phrase.ReadAll(
            """
            Until next time! Don't forget your shield.|다음에 봐요! 방패 잊지 마시고요.
            Take care, and may your roof stay dry.|조심히 가세요. 지붕이 늘 뽀송하길 빌어요.
            See you soon! I'll keep an eye on the hills.|또 봐요! 언덕은 제가 지켜볼게요.
            Farewell! Mind the hillfolk on the way.|안녕히 가세요! 가는 길에 산골 패거리 조심하시고요.
            All the best! I'll keep the soup warm.|잘 지내세요! 국은 안 식게 해 둘게요.
            Goodbye! The horses are waving, in their way.|또 뵈어요! 말들도 손을 흔드네요. 나름대로요.
            """
        ),
        [Occasion.Thanks] = Phrase.ReadAll(
            """
            You're welcome! Any time.|천만에요! 언제든지요.
            Don't mention it. That is what neighbours are for.|별말씀을요. 이웃 좋다는 게 뭐겠어요.
            With pleasure! The next round of soup is on you.|기꺼이요! 다음 국은 그쪽이 사세요.
            It was nothing. Really, I hardly did anything.|별것 아니에요. 정말로 한 게 거의 없거든요.
            Gladly! I'll tell my cook, he likes to hear that.|저야말로요! 요리사한테도 전할게요. 그런 말 듣는 걸 좋아하거든요.
            There is no need for thanks. I'll frame them, though.|고마워하실 것 없어요. 그래도 그 말은 액자에 걸어 둘게요.
            """
        ),
        [Occasion.Peace] = Phrase.ReadAll(
            """
            Peace suits me well. My cabbages can't stand noise.|평화라면 대환영이에요. 우리 양배추들이 시끄러운 걸 싫어하거든요.
            I like that. Let's keep the swords for the hillfolk.|좋아요. 칼은 산골 패거리한테나 쓰죠.
            Gladly! The quieter the border, the better I sleep.|기꺼이요! 국경이 조용할수록 잠이 잘 와요.
            A good neighbour is worth more than a high wall.|좋은 이웃이 높은 성벽보다 낫죠.
            That is the best idea since bread.|빵이 생긴 이래 제일 좋은 생각이에요.
            Then I'll have the spears made into rakes. Most of them.|그럼 창을 갈퀴로 바꿔 둘게요. 대부분은요.
            """
        ),
        [Occasion.Help] = Phrase.ReadAll(
            """
            Of course neighbours help each other! With four hands everything goes twice as fast.|이웃끼리 도와야죠! 네 손이면 뭐든 두 배로 빨라요.
            Neighbours should stand together. My grandfather said so, and he never sat down.|이웃은 함께 서야죠. 우리 할아버지 말씀인데, 정말 앉는 법이 없으셨어요.
            Nothing beats an alliance for that: everybody there helps with the press of a button.|그건 동맹이 제일이에요. 다들 버튼 한 번으로 도와주거든요.
            One hand mends the other's roof. It has always been so here.|서로 지붕을 고쳐 주는 거죠. 여긴 늘 그랬어요.
            Many hands, little work, more soup. I'm all for it.|손이 많으면 일은 적고 국은 많죠. 저는 찬성이에요.
            Help is a good thing everywhere, except in my kitchen.|돕는 건 어디서나 좋죠. 우리 부엌만 빼고요.
            """
        ),
        [Occasion.War] = Phrase.ReadAll(
            """
            I'd rather share a fence with you than a battlefield.|전장보다는 울타리를 나누고 싶네요.
            My walls have seen enough smoke. Let's talk about cabbage instead.|우리 성벽은 연기라면 충분히 봤어요. 차라리 양배추 얘기를 해요.
            War is expensive, and the food is terrible.|전쟁은 비싸고 밥은 맛없어요.
            Swords make poor neighbours. Mine is in the umbrella stand.|칼은 좋은 이웃이 못 돼요. 제 칼은 우산꽂이에 있어요.
            Whatever happens, let's leave the bakery standing.|무슨 일이 있어도 빵집만은 남겨 둡시다.
            The hillfolk would laugh if they saw us quarrel.|우리가 다투는 걸 보면 산골 패거리가 웃겠어요.
            My soldiers have heard of it and hidden their helmets.|병사들이 그 얘기를 듣고 투구를 숨겼어요.
            """
        ),
        [Occasion.Goods] = Phrase.ReadAll(
            """
            Nothing fills a storehouse like a troop that gathers on the map.|지도에서 채집하는 부대만큼 창고를 잘 채우는 것도 없어요.
            The story's tasks pay well in such things. I lived on them for weeks.|그런 건 이야기 임무가 넉넉히 줘요. 저도 몇 주를 그걸로 버텼죠.
            Have a look at your items from time to time. Half of my harvest was lying there.|가끔 아이템을 살펴보세요. 제 수확 절반이 거기 있더라고요.
            There is never enough of it. Except of cabbage.|늘 모자라죠. 양배추만 빼고요.
            Whoever raises his fields early eats well later.|밭을 일찍 키운 사람이 나중에 잘 먹어요.
            """
        ),
        [Occasion.Joining] = Phrase.ReadAll(
            """
            The list of alliances shows who has a seat free. Many let you in at once.|동맹 목록을 보면 빈자리가 있는 곳이 나와요. 바로 받아 주는 데도 많아요.
            Nothing is better for a city than an alliance: help, gifts, and somebody to complain to.|도시에 동맹만 한 게 없죠. 도움에, 선물에, 하소연할 상대까지요.
            The more, the merrier! Seats are for the leaders to give, though.|많을수록 즐겁죠! 자리는 맹주가 정하지만요.
            An alliance whose land is near is half the wall.|영토가 가까운 동맹은 성벽 절반 몫을 해요.
            With alliances it's like with soup: better with more people in it. Around it, I mean.|동맹은 국이랑 같아요. 사람이 많이 들어갈수록 좋죠. 아니, 둘러앉을수록요.
            """
        ),
        [Occasion.Question] = Phrase.ReadAll(
            """
            That one I don't know, honestly. When I am stuck I follow the story's card: it has always led me somewhere.|그건 솔직히 모르겠어요. 저는 막히면 이야기 카드를 따라가요. 늘 어딘가로 데려다주거든요.
            I'd only be guessing. Tap the thing itself: most windows here tell what they are for.|저도 짐작만 할 뿐이에요. 직접 눌러 보세요. 대부분의 창에 설명이 있어요.
            There you know as much as I do. Ask me about soldiers, goods or commanders, and I'll do better.|그건 저도 모르는 만큼만 알아요. 병사나 자원, 영웅이라면 더 잘 대답할 수 있어요.
            No idea, I'm afraid. Tasks shows what pays at the moment, though: that is where I look.|아쉽지만 모르겠어요. 대신 임무를 열어 보면 지금 뭐가 이득인지 나와요.
            I wish I knew! Tell me when you have found out, and the soup is on me.|저도 알고 싶네요! 알아내면 알려 주세요. 국은 제가 살게요.
            """
        ),
        [Occasion.Anything] = Phrase.ReadAll(
            """
            Noted! I read it aloud to the whole kitchen.|알겠어요! 온 부엌에 읽어 줬어요.
            Ha! That goes on the board in my hall.|하하! 우리 홀 게시판에 붙여 둘게요.
            Good to know. It is quiet here, apart from the ducks.|그렇군요. 여긴 오리들만 빼면 조용해요.
            You have a way with words.|말씀을 참 잘하시네요.
            I told my commander. He nodded, and he rarely nods.|우리 영웅한테 전했더니 고개를 끄덕였어요. 좀처럼 안 끄덕이는데요.
            That gives us something to talk about at dinner.|덕분에 저녁 먹으며 할 얘기가 생겼네요.
            My scouts bring far duller news than that.|우리 정찰병은 그보다 훨씬 심심한 소식만 가져와요.
            I'll think of it on my evening round along the wall.|저녁에 성벽을 돌면서 생각해 볼게요.
            So that is how things are on your side. Here it smells of fresh bread.|그쪽은 그렇군요. 여긴 갓 구운 빵 냄새가 나요.
            My scribe has written it down, with a little drawing.|우리 서기가 받아 적었어요. 작은 그림까지 곁들여서요.
            One hears all sorts of things these days. This was one of the better ones.|요즘 별 얘기를 다 듣는데, 이건 그중에 괜찮은 편이에요.
            Well, well! And I thought today would be dull.|이런, 이런! 오늘은 심심할 줄 알았는데요.
            """
        ),
        [Occasion.HelpAmongAllies] = Phrase.ReadAll(
            """
            Ask for help at the building that you work on. We press that button all day.|짓고 있는 건물에서 지원을 요청하세요. 우린 하루 종일 그 버튼만 눌러요.
            That is what we have each other for.|그러라고 서로가 있는 거죠.
            The more of us press the button, the sooner it stands.|여럿이 누를수록 빨리 완성돼요.
            If it is about goods: a trading post sends them to any of us.|자원이라면 교역소에서 우리 누구에게나 보낼 수 있어요.
            Together we'll manage. We have managed worse.|같이하면 돼요. 더한 일도 해냈잖아요.
            """
        ),
        [Occasion.WarAmongAllies] = Phrase.ReadAll(
            """
            Share the place here, then everybody sees where it is.|여기에 위치를 공유해 주세요. 그럼 다들 볼 수 있어요.
            First scout, then march. My hospital has taught me that.|먼저 정찰, 그다음 출정이에요. 병원에서 배웠죠.
            A rally hits harder than ten lonely heroes.|집결 한 번이 외로운 영웅 열 명보다 세요.
            Whoever picks a fight with one of us gets to know all of us.|우리 중 하나를 건드리면 우리 모두를 알게 되죠.
            A mended wall and free beds in the hospital, that is half the battle.|성벽을 고치고 병상을 비워 두면 절반은 이긴 거예요.
            """
        ),
        [Occasion.LetterEnd] = Phrase.ReadAll(
            """
            The pigeon is tapping its foot, so I'll stop here.|비둘기가 발을 구르고 있어서 이만 줄일게요.
            Keep your walls mended and your granary full!|성벽은 튼튼히, 곳간은 가득히!
            My troops are out gathering, so I had time to write for once.|부대가 채집을 나가서 모처럼 편지 쓸 틈이 났네요.
            Forgive the stain. That was lunch.|얼룩은 봐주세요. 점심이었어요.
            With greetings from the whole kitchen|온 부엌이 안부를 전하며
            P.S. The pigeon bites.|추신: 비둘기가 물어요.
            Your letter hangs over my fireplace now. Not too close.|보내신 편지는 벽난로 위에 걸어 뒀어요. 너무 가깝지는 않게요.
            """
        ),
    };

    /// <summary>What the text is about, as far as single words can tell.</summary>
    public static Occasion OccasionOf(string text, bool isAmongAllies = false)
    {
        var words = WordsOf(text);
        // Who asks something wants to hear about that, however politely he begins and ends.
        var isAsking = words.Contains('?');
        var occasion = Signs
            .Where(row => !isAsking || row.Occasion is not (Occasion.Thanks or Occasion.Farewell))
            .FirstOrDefault(row => row.Signs.Any(words.Contains), (Occasion.Anything, []))
            .Occasion;
        return (occasion, isAmongAllies) switch
        {
            (Occasion.Joining, true) => Occasion.Greeting,
            (Occasion.Help, true) => Occasion.HelpAmongAllies,
            (Occasion.War, true) => Occasion.WarAmongAllies,
            _ => occasion,
        };
    }

    /// <summary>Whether it has thanks in it, whatever else it is about.</summary>
    public static bool IsThanking(string text)
    {
        var words = WordsOf(text);
        return Signs.First(static row => row.Occasion == Occasion.Thanks).Signs.Any(words.Contains);
    }

    /// <summary>Small letters with a space around each word. No letter comes twice in a row, which forgives most typing errors.</summary>
    public static string WordsOf(string text)
    {
        var words = new StringBuilder(" ");
        foreach (var letter in $"{text.Replace("?", " ? ")} ".ToLowerInvariant())
        {
            var written = char.IsLetterOrDigit(letter) || letter == '?' ? letter : ' ';
            if (written != words[^1])
                words.Append(written);
        }
        return words.ToString();
    }

    private static (Occasion, string[]) Row(Occasion occasion, string signs) => (occasion, ReadSigns(signs));

    /// <summary>The signs between the `|`, written as `WordsOf` writes. A space in a sign is the edge of a word.</summary>
    public static string[] ReadSigns(string signs) =>
        Array.ConvertAll(
            signs.Split('|'),
            static sign =>
            {
                var words = WordsOf(sign);
                return words[(sign[0] == ' ' ? 0 : 1)..^(sign[^1] == ' ' ? 0 : 1)];
            }
        );
}
