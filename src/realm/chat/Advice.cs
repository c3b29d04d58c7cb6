using System.Text;
using System.Text.RegularExpressions;
using DataCenter;
using DataCenter.NeighbourAdvice;

namespace Realm;

/// <summary>Finds what a neighbour answers. All his answers stand in the content, each with the words that call for it.</summary>
internal sealed partial class Advice(Root rows)
{
    // A second answer that is beside the point spoils a good first one, and one that only picks a word of the text mostly is.
    private const int LeastOfSecond = 9;

    // A question after a statement is mostly about that, if it was no mere greeting. How it is understood alone counts by so much.
    private const double ShareAlone = 0.7;

    // What people write in a hurry.
    private static readonly (string Short, string Whole)[] Shorthand =
    [
        (" u ", " you "),
        (" ur ", " your "),
        (" r ", " are "),
        (" im ", " i m "),
        (" ive ", " i ve "),
        (" dont ", " don t "),
        (" cant ", " can t "),
        (" wont ", " won t "),
        (" didnt ", " didn t "),
        (" doesnt ", " doesn t "),
        (" isnt ", " isn t "),
        (" whats ", " what s "),
        (" whos ", " who s "),
        (" hows ", " how s "),
        (" thats ", " that s "),
        (" youre ", " you re "),
        (" lets ", " let s "),
        (" pls ", " please "),
        (" thx ", " thanks "),
        (" plz ", " please "),
        (" lvl ", " level "),
        (" gona ", " going to "),
        (" wana ", " want to "),
        (" neighbor ", " neighbour "),
        // It would begin as a wall does.
        (" walk", " stride"),
        ("지휘관", "영웅"),
        ("사령관", "영웅"),
        ("캠프", "진영"),
        ("야만인", "산골"),
    ];

    private static readonly char[] SentenceEnds = ['.', '!', '\n', '…'];

    private static readonly string[] QuestionSigns = Array.ConvertAll(
        (
            "?|do_you_|did_you_|are_you_|have_you_|how_|what_|where_|when_do|when_is|when_are|when_s_|when_can|when_will|which_|who_|why_|should_i_|should_we_"
            + "|can_i_|can_we_|can_you_|can_some|can_any|any_tips|any_advice|is_there_|is_it_|do_i_|does_|or_|understand_|to_ask|wonder"
            + "|어떻|어떡|뭐|뭘|무엇|무슨|어떤|어느|어디|언제|누가|누구|왜_|나요|까요|인가요|는지|알려_주|알려주|도와주세|도와_주세|도와주실|도와_주실|도와줘|도와_줘"
        ).Split('|'),
        Begin
    );

    // Who says so wants advice, too, unless he asks something besides.
    private static readonly string[] TroubleSigns = Array.ConvertAll(
        (
            "can_t_|cannot_|need_|out_of_|looking_for_|keep_losing_|was_attacked_|takes_|burning_|on_fire_|under_attack_"
            + "|못_|부족|모자라|필요|불타|꽉|너무|안_올라|안_돼|안돼|없어요"
        ).Split('|'),
        Begin
    );

    // How something is done or got. Other questions want more than a hint at their subject.
    private static readonly string[] HowSigns = Array.ConvertAll(
        (
            "how_|where_|what_|which_|need_|out_of_|get_|can_i_|can_we_|should_i_|should_we_|do_i_|any_tips|any_advice|can_t_|cannot_|don_t_|why_"
            + "|어떻|어떡|뭐|뭘|무엇|무슨|어떤|어느|어디|언제|왜_|못_|부족|모자라|필요|없어요|알려|구해"
        ).Split('|'),
        Begin
    );

    private static readonly string[] TimeSigns = Array.ConvertAll(["when_are_", "when_will_", "when_do_"], Begin);

    // Everybody could answer these, whatever has happened between the two.
    private static readonly string[] PlainSigns = Array.ConvertAll(
        "how_do_i_|how_do_we_|how_to_|how_can_i_|where_do_|where_does_|where_can_i_|which_|what_is_a_|what_are_|best_|어떻게_해|어디서|어디에서|구해|방법|뭐가_좋".Split(
            '|'
        ),
        Begin
    );

    // A request or an offer wants a yes or a no.
    private static readonly string[] RequestSigns = Array.ConvertAll(
        (
            "please_|let_me_|i_need_|i_want_my_|i_can_send|i_could_send|i_ll_send|i_ll_bring|i_will_send|i_m_sending|we_could_|let_s_"
            + "|필요해|주세요|드릴게|드릴께|보낼게|부탁|말씀하"
        ).Split('|'),
        Begin
    );

    // Once for all realms.
    private static readonly Lazy<Likeness> Likeness = new(Realm.Likeness.Load);

    private readonly Answer[] _answers = [.. rows.DataList.Select(static row => new Answer(row))];

    // "Is the pack worth it" needs no question mark.
    private static readonly string[] Openings =
    [
        " is ",
        " are ",
        " do ",
        " does ",
        " did ",
        " can ",
        " could ",
        " will ",
        " would ",
        " has ",
        " when ",
    ];

    /// <summary>Learns from the examples beside the game, which takes a second or two, while a neighbour thinks about the first letter.</summary>
    public static void Prepare() => Task.Run(static () => Likeness.Value);

    public static bool IsAsked(string words) => Array.Exists(Openings, words.StartsWith) || Array.Exists(QuestionSigns, words.Contains);

    public static bool IsQuestion(string words) => IsAsked(words) || Array.Exists(TroubleSigns, words.Contains);

    public static bool IsRequest(string words) => Array.Exists(RequestSigns, words.Contains);

    public static bool IsHowQuestion(string words) => Array.Exists(HowSigns, words.Contains);

    public static bool IsPlainQuestion(string words) =>
        Array.Exists(TimeSigns, words.Contains)
        || (Array.Exists(PlainSigns, words.Contains) && !words.Contains(" you ") && !words.Contains(" your "));

    public static bool IsThanks(string text) => Array.Exists([" thanks ", " thank ", "감사", "고마", "고맙"], WordsOf(text).Contains);

    public IEnumerable<Phrase> All => _answers.SelectMany(static answer => answer.Phrases);

    /// <summary>A remark on the mood or on what has happened, where there is one, and then so many answers, in the text's order.</summary>
    public Reply[] For(string text, Situation now, int most)
    {
        var all = FindEach(text, now).ToList();
        var found = all.Where(static reply => reply.Aptness < Aptness.LastResort)
            .OrderBy(static reply => !reply.Sentence.IsAsked)
            .DistinctBy(static reply => reply.Row)
            .ToList();
        if (found.Count == 0)
            return [.. Find(text, "", now).Take(1)];
        // Nobody forgives and threatens, or says yes and no, in one letter. Who has raided somebody owes him an answer to each question.
        var verdict = all.Where(reply => reply.IsVerdict && found.Contains(reply)).MaxBy(static reply => reply.Weight);
        found.RemoveAll(reply => reply.IsVerdict && reply != verdict && !(reply.IsOwed && verdict!.Row.Fact == reply.Row.Fact));
        // Nor does a grave answer begin with a pleasantry.
        if (verdict is { IsGrave: true })
            found.RemoveAll(static reply => reply.Row is { Manner: EAnswerManner.Remark, Fact: null });
        found.RemoveAll(reply => reply.IsBrooding && found.Exists(other => other != reply && other.Row.Fact == reply.Row.Fact));
        var remark = found.Where(static reply => reply.IsRemark).MinBy(static reply => reply.Aptness);
        if (remark is { IsSorrow: true })
            return [remark];
        var ordered = Order(found.Where(static reply => !reply.IsRemark)).ToList();
        // His question or the mood, whichever calls more for its answer.
        var main = ordered
            .Where(static reply => reply.Sentence.IsAsked && reply.Aptness == Aptness.ToThePoint)
            .Append(remark)
            .Max(static reply => reply?.Weight ?? 0);
        var answers = ordered
            .Where(
                (reply, place) =>
                    (reply.IsWantedBeside(main) && (place == 0 || reply.Aptness == Aptness.ToThePoint))
                    || (place == 0 && remark is null && (reply.Sentence.IsQuestion || main == 0))
            )
            .Where(static (reply, place) => place == 0 || (reply.Weight >= LeastOfSecond && reply.Quote.Length == 0))
            .Take(most)
            .ToList();
        var said = all.Where(answers.Contains);
        // A question that he does not understand is not passed over either.
        if (answers.Count == 0)
            said = all.Where(static reply =>
                    reply is { Aptness: Aptness.LastResort, Row.Fact: null, Sentence: { IsAsked: true, AsksHow: true } }
                )
                .TakeLast(1);
        return remark is null ? [.. said] : [remark, .. said];
    }

    /// <summary>A paragraph for each answer. A remark is cut short before the first.</summary>
    public static Phrase[] Say(Reply[] replies, Situation now)
    {
        var phrases = Array.ConvertAll(replies, reply => reply.Say(now));
        return phrases.Length > 1 && replies[0].IsRemark ? [phrases[0].CutBefore(phrases[1]), .. phrases[2..]] : phrases;
    }

    private IEnumerable<Reply> FindEach(string text, Situation now)
    {
        var before = "";
        var answered = "";
        string[] sentences = [.. SentencesOf(text)];
        // A question may take up the writer's last letter: "And how do I join them?"
        var last = SentencesOf(now.WrittenBefore).LastOrDefault("");
        if (last.Length > 0 && sentences.Length > 0 && new Sentence(sentences[0], "", "") is { IsAsked: true, PointsBack: true })
        {
            before = last;
            answered = Find(last, "", now).FirstOrDefault()?.Row.Id ?? "";
        }
        // What has happened is spoken of whatever is written, so nothing at all calls for it, too.
        if (Find("", "", now).FirstOrDefault() is { } news)
            yield return news.IsModest ? news with { Aptness = Aptness.LastResort } : news;
        foreach (var sentence in sentences)
        {
            var reply = Find(sentence, before, now, answered).FirstOrDefault();
            if (reply is not null)
                yield return reply.IsModest ? reply with { Aptness = Aptness.LastResort } : reply;
            answered = reply is { Sentence.IsAsked: true } or { IsPleasantry: true } ? reply.Row.Id : "";
            before = sentence;
        }
    }

    // The best first. A sentence is read together with the one before it where that makes more sense, as in "What do I do now?" What the one
    // before has been answered with does not answer a question after it, too.
    private IEnumerable<Reply> Find(string text, string before, Situation now, string answered = "")
    {
        var sentence = new Sentence(text, before, now.SaidBefore);
        var likeness = Likeness.Value.Of(text);
        // "How many?" after a question is a part of it.
        if (answered.Length > 0 && likeness.Count == 0)
            return [];
        if (before.Length > 0)
        {
            var together = Likeness.Value.Of($"{before} {text}");
            if (sentence.IsAsked)
                together.Remove(answered);
            var share = sentence.IsAsked && answered.Length == 0 ? ShareAlone : 1;
            var least = Math.Max(likeness.Values.DefaultIfEmpty().Max() * share, Answer.LeastLikeness);
            if (together.Values.DefaultIfEmpty().Max() >= least)
                likeness = together;
        }
        return Order(_answers.Select(answer => answer.Read(sentence, now, likeness.GetValueOrDefault(answer.Row.Id))).OfType<Reply>());
    }

    private static IEnumerable<Reply> Order(IEnumerable<Reply> replies) =>
        replies.OrderBy(static reply => reply.Aptness).ThenByDescending(static reply => reply.Weight);

    private static IEnumerable<string> SentencesOf(string text) =>
        Anybody()
            .Replace(text, "")
            .Replace("?", "?\n")
            .Split(SentenceEnds, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .SelectMany(static sentence => IsAsked(WordsOf(sentence)) ? NextQuestion().Split(sentence) : [sentence])
            .Where(static sentence => sentence.Any(char.IsLetterOrDigit));

    // "용 잡아보신 분 있나요? 병력 얼마나 필요해요?" is one question.
    [GeneratedRegex(@"(?<=신 분) ?(있나요|있어요|있으세요|계신가요|계세요)?\?(?= *\S)")]
    private static partial Regex Anybody();

    // "Which alliance are you in, and do they take beginners?" "I have no wood, where does it come from?"
    // "저는 치킨 시켰어요 ㅋㅋ 근데 영웅 책은 누구 줘요?" "Hey thanks for the letter where do I find stone"
    [GeneratedRegex(
        @"(?:[,;:] | - | and | but )(?:(?:and|but|so|also|\d\)) )?(?=(?:is|are|do|does|did|can|could|will|would|shall|should|have|has|what|which|who|how|why|when|where)(?:['’]?s)? )| (?=(?:근데|그런데|그리고) )|(?<=[ㅋㅎㅠㅜ]) |(?<=^(?:(?:hi|hey|hello|ok|lol) )*(?:thank|thx|nice to|good to).*) (?=(?:where|how|what|which) (?:do|is|can|to|are|should) |what['’]?s |do you |are you |can i )",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex NextQuestion();

    /// <summary>Small letters with a space around each word. No letter comes twice in a row, which forgives most typing errors.</summary>
    internal static string WordsOf(string text)
    {
        var words = new StringBuilder(" ");
        foreach (var letter in $"{text.Replace("?", " ? ")} ".ToLowerInvariant())
        {
            var written = char.IsLetterOrDigit(letter) || letter == '?' ? letter : ' ';
            if (written != words[^1])
                words.Append(written);
        }
        foreach (var (hurried, whole) in Shorthand)
            words.Replace(hurried, whole);
        return words.ToString();
    }

    // Many another word begins with one of two letters, so that is looked for whole.
    private const int ShortestBeginning = 4;

    // A Korean word may be written together with the one before it; a single letter would then occur everywhere.
    internal static string Begin(string word)
    {
        if (word[0] == '^')
            return '^' + Begin(word[1..]);
        if (word.Length > 1 && word[0] >= '가')
            return word.Replace('_', ' ');
        var words = WordsOf(word.Replace('_', ' '));
        return word[^1] == '_' || (words.Length <= ShortestBeginning && words.All(char.IsAscii)) ? words : words.TrimEnd();
    }
}
