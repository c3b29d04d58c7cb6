/*
 * Sorts a player's text into an occasion by the words in it, and keeps the stock phrases, in
 * English and Korean, for each occasion. `OccasionOf` brings the text into the spaced form of
 * `WordsOf`, cuts out deaths that are no sad news, takes the first row of `Signs` that fits and,
 * among allies, may exchange the result for another occasion. What it returns is a key of `All`.
 * `OffersPeace` is a separate yes or no on the same spaced form: it finds a word of peace even
 * where an earlier row would decide the occasion. The methods only read the static tables, so they
 * need no order of calls.
 */
using System.Text.RegularExpressions;

namespace Realm;

/// <summary>
/// The computer-played neighbours' answers to what players write. A few words show what a text is about. The answers ask nothing and assume
/// nothing, so that they fit whatever else it says.
/// </summary>
internal static partial class Answers
{
    // Words that show what a text is about. The first row that has one of the text's words counts. A space stands for the edge of a word.
    private static readonly (Occasion Occasion, string[] Signs)[] Signs =
    [
        Row(Occasion.Sorrow, " died | dead | passed away | funeral | so sad | i m sad | i am sad |죽었|돌아가셨|세상을 떠|장례|슬퍼|슬프"),
        Row(
            Occasion.Greeting,
            " how are you | how are things | how is it going | how s it going | how do you do | what s up |잘 지내|어떻게 지내"
        ),
        Row(Occasion.Thanks, " thank| thx | ty | cheers | much appreciated |고마|고맙|감사|땡큐| ㄱㅅ | ㄳ "),
        Row(
            Occasion.Farewell,
            " bye | goodbye | good bye | good night | farewell | see you | see ya | cya | take care |잘 자|잘자|잘 있|안녕히|또 봐|또 봬|다음에 봐|수고하세요|나중에 봐| 자러|이만 갈|이만 가 볼"
        ),
        Row(
            Occasion.Goods,
            " stone | wood | food | gold | resource|석재|목재|식량| 금 | 금이 | 금을 |금화|자원| 나무| 돌 | 돌이 | 돌을 | 돌은 "
        ),
        Row(
            Occasion.Joining,
            " join | joining | invit| recruit| your alliance | an alliance | which alliance | what alliance |동맹에|동맹이|동맹 가입|동맹은|동맹 추천|동맹 들|초대|가입"
        ),
        Row(
            Occasion.Peace,
            " peace| truce | be friends | your friend | don t attack | not attack | stop attacking | leave me alone | i am sorry | i m sorry | forgive |평화|친구해|친구 해|친구하자|친구 하자|친구할래|친구 할래|친구가 되|친구로|친하게|사이좋|휴전|화해|공격하지|미안|죄송"
        ),
        Row(Occasion.Help, " help| assist| support| trade | lend | together |도와|도움|도울|지원|함께|같이|교환"),
        Row(
            Occasion.War,
            " attack| war | fight| battle| destroy| burn| kill| crush| conquer| revenge | raid| scouting me | surrender | rally |공격 |공격이|공격을|공격당|공격받|공격중|공격하|공격한|공격할|공격합|공격해|공격했|집결|전쟁|싸우|싸움|쳐들어|불태|태워|복수|부숴|부수|죽이|죽일|항복|약탈"
        ),
        Row(
            Occasion.Question,
            "?| how do | how can | how to | how many | how much | why | what is | what are | what do | where is | where are | where do | when do| who is | do you | can you | can i | are you | could you |나요|까요|인가요|는지|어디|언제|누구|어떻게|뭐예요|뭐야|왜 |모르겠|알려 주세|알려주세"
        ),
        Row(
            Occasion.Greeting,
            " hello | hi | hey | hiya | howdy | greetings | good morning | good day | good afternoon | good evening | nice to meet | i m new | i am new |안녕|반가|반갑|하이| ㅎㅇ |처음 뵙|좋은 아침"
        ),
    ];

    // Words that offer peace in a letter or a personal chat. Elsewhere they are only politeness.
    private static readonly string[] Apologies = [" sorry", " apolog"];

    // Words that make a text about goods a request for them, among allies.
    private static readonly string[] Wishes = " need| anybody | anyone | can you | could you |나눠|보내|필요|좀 주세요".Split('|');

    // Words that offer goods to whoever wants them, though a word of `Wishes` is among them.
    private static readonly string[] Offers =
        " anybody need| anyone need| somebody need| someone need|필요하신|필요한 분|필요한 사람".Split('|');

    /// <summary>
    /// Holds an entry for each occasion that `OccasionOf` can return, `Anything` and those among
    /// allies included. Whoever adds a row with a new occasion to `Signs` has to add its phrases
    /// here, or a look-up by that key throws. A key written twice would not fail: the later entry
    /// would silently replace the earlier one. Each line is one phrase, the English before the bar
    /// and the Korean after it. The lists differ in length, from three phrases for sorrow to twelve
    /// for anything, so a choice among them must go by the length of the array.
    /// </summary>
    public static readonly IReadOnlyDictionary<Occasion, Phrase[]> All = new Dictionary<Occasion, Phrase[]>
    {
        [Occasion.Greeting] = Phrase.ReadAll(
            """
            Hello! Good to hear from you. All is well here, not even the roof leaks.|안녕하세요! 반가워요. 여긴 다 잘 있어요. 지붕도 안 새고요.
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
            Peace it is! The quieter the border, the better I sleep.|그럼 평화예요! 국경이 조용할수록 잠이 잘 와요.
            Then it's peace between us. A good neighbour is worth more than a high wall.|그럼 우리 사이는 평화예요. 좋은 이웃이 높은 성벽보다 낫죠.
            Peace! That is the best idea since bread.|평화요! 빵이 생긴 이래 제일 좋은 생각이에요.
            Then I'll have the spears made into rakes. The garden needs some.|그럼 창을 갈퀴로 바꿔 둘게요. 텃밭에 필요하거든요.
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
            A fence between neighbours is cheaper than a battlefield.|이웃끼리는 전장보다 울타리가 싸게 먹혀요.
            My walls have seen enough smoke. Let's talk about cabbage instead.|우리 성벽은 연기라면 충분히 봤어요. 차라리 양배추 얘기를 해요.
            War is expensive, and the food is terrible.|전쟁은 비싸고 밥은 맛없어요.
            Swords make poor neighbours. They never bring soup.|칼은 좋은 이웃이 못 돼요. 국을 가져오는 법이 없거든요.
            Whatever happens, let's leave the bakery standing.|무슨 일이 있어도 빵집만은 남겨 둡시다.
            The hillfolk would laugh if they saw us quarrel.|우리가 다투는 걸 보면 산골 패거리가 웃겠어요.
            My soldiers say that a war is mostly waiting in the rain.|우리 병사들 말로는 전쟁은 비 맞으며 기다리는 게 거의 다래요.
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
            When I don't know what to do, I follow the story's tasks. They even pay me for it.|뭘 할지 모를 때 저는 이야기 임무를 따라가요. 보상까지 주거든요.
            If I knew that, my city would be twice the size.|그걸 알았으면 제 도시가 두 배는 컸을 거예요.
            Ask me something easier. The number of my cabbages, for example.|더 쉬운 걸 물어봐 주세요. 우리 양배추 개수라든가요.
            My scouts say one thing and my cook another. I trust the cook.|정찰병 말 다르고 요리사 말 달라요. 저는 요리사를 믿고요.
            I tap a building when I wonder about something. It tells me more than my cook does.|저는 궁금한 게 있으면 건물을 눌러 봐요. 우리 요리사보다 많이 알려 주거든요.
            Honestly? I have no idea.|솔직히요? 전혀 모르겠어요.
            Let me think about that over a bowl of soup.|국 한 그릇 먹으면서 생각해 볼게요.
            My commander has an opinion on that. A long one. I'll spare you.|우리 영웅이 그 문제에 할 말이 많아요. 너무 길어서 생략할게요.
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
        [Occasion.GoodsAmongAllies] = Phrase.ReadAll(
            """
            My own storehouse only echoes back at me. But you asked in the right place: the next cart that sets out among us is yours!|제 창고는 메아리만 쳐요. 그래도 잘 물어보셨어요. 우리 중에 다음으로 떠나는 수레는 그쪽 거예요!
            Mine has just become a roof, I'm sorry! But I've passed it on: the next cart that one of us loads drives to you.|제 건 방금 지붕이 됐어요, 미안해요! 그래도 말해 뒀으니 다음 수레는 그쪽으로 갈 거예요.
            Then the next cart that sets out among us is yours! I want nothing for it, only tell me what you build with it.|그럼 우리 중에 다음으로 떠나는 수레는 그쪽 거예요! 값은 됐고, 뭘 지으시는지만 알려 주세요.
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
        [Occasion.Sorrow] = Phrase.ReadAll(
            """
            I'm so sorry to hear that.|정말 마음이 아프네요.
            That is hard. My thoughts are with you.|많이 힘드시겠어요. 마음으로 함께할게요.
            I'm sorry. Take all the time you need.|안타까워요. 서두르지 말고 천천히 추스르세요.
            """
        ),
    };

    /// <summary>Returns what a text is about, as far as single words can show it.</summary>
    public static Occasion OccasionOf(string text, bool isAmongAllies = false)
    {
        var words = HarmlessDeath().Replace(WordsOf(text), "");
        // Thanks and farewells in a question are politeness, so they aren't what it is about.
        var isAsking = words.Contains('?');
        var occasion = Signs
            .Where(row => !isAsking || row.Occasion is not (Occasion.Thanks or Occasion.Farewell))
            .FirstOrDefault(row => row.Signs.Any(words.Contains), (Occasion.Anything, []))
            .Occasion;
        // Among allies some occasions mean something else. "Join my rally" is caught by " join "
        // before the row of war is reached, so the word "rally" leads it back there; other talk of
        // joining gets a greeting, as the writer is among allies already. The phrases for goods
        // among allies promise the next cart, so they need a wish and no offer: "We need wood"
        // gets them, while "Anyone need wood?" has a wish and an offer and stays `Goods`. A failed
        // guard falls through to the last arm, which also keeps sorrow, peace and the rest, and
        // everything outside an alliance, as found.
        return (occasion, isAmongAllies) switch
        {
            (Occasion.Joining, true) => words.Contains(" rally ") ? Occasion.WarAmongAllies : Occasion.Greeting,
            (Occasion.Goods, true) when Wishes.Any(words.Contains) && !Offers.Any(words.Contains) => Occasion.GoodsAmongAllies,
            (Occasion.Help, true) => Occasion.HelpAmongAllies,
            (Occasion.War, true) => Occasion.WarAmongAllies,
            _ => occasion,
        };
    }

    /// <summary>Whether an apology or a word of peace stands anywhere in the text.</summary>
    public static bool OffersPeace(string text) =>
        Signs
            .Where(static row => row.Occasion == Occasion.Peace)
            .SelectMany(static row => row.Signs)
            .Concat(Apologies)
            .Any(WordsOf(text).Contains);

    /// <summary>Returns the text in small letters, with a space around each word and question mark.</summary>
    public static string WordsOf(string text)
    {
        // Each character is turned into text on its own, so nothing is merged: "Hi, you?" has two
        // spaces after "hi", one for the comma and one for its own. Apostrophes and digits become
        // spaces, too, which is why the signs are written as " i m sad " and " don t attack ".
        // `Advice.WordsOf` works otherwise: it keeps digits, drops a repeated letter and writes
        // out shorthand, so a list of signs made for one does not fit the other. The invariant
        // lower case gives the same letters whatever language the machine is set to, as the signs
        // need.
        var letters = text.ToLowerInvariant()
            .Select(static letter =>
                char.IsLetter(letter) ? $"{letter}"
                : letter == '?' ? " ? "
                : " "
            );
        // The outer spaces give the first and the last word an edge like that of the words
        // between. "Bye" becomes " bye " and so meets the sign " bye "; without them a text of a
        // single word would miss each sign that has a space at its edge. The pattern for harmless
        // deaths relies on them as well, since it begins with a space and, in English, wants one
        // after the verb. An empty text comes out as two spaces, which hold no sign.
        return $" {string.Concat(letters)} ";
    }

    // Finds the death of a dragon, of soldiers or of hillfolk, which is no sad news. At most two words stand between them and the verb, so
    // that a person's death in the same text still counts.
    [GeneratedRegex(" (dragons?|soldiers|hillfolk)( [a-z]+){0,2} (died|dead)(?= )| (용[이은]?|병사[^ ]*|패거리[^ ]*)( [^ ]+)? 죽었")]
    private static partial Regex HarmlessDeath();

    /// <summary>
    /// The parts are neither trimmed nor filtered, because their spaces carry meaning: " hi " is
    /// found only as a whole word, while " thank" is found in "thanks", too. A bar at the end or
    /// two in a row would make an empty sign, which every text contains, so that its row would hide
    /// all those after it. Signs must be written as `WordsOf` writes a text, in small letters and
    /// with no mark but "?", for the comparison is exact and a capital or an apostrophe would never
    /// be met.
    /// </summary>
    private static (Occasion, string[]) Row(Occasion occasion, string signs) => (occasion, signs.Split('|'));
}
