using System.Text;
using System.Text.RegularExpressions;
using DataCenter;
using DataCenter.NeighbourAdvice;

namespace Realm;

/// <summary>Finds what a neighbour answers. All his answers stand in the content, each with the words that call for it.</summary>
internal sealed partial class Advice(Root rows)
{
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
    ];

    // A second answer to a mere statement has to be called for by so many letters.
    private const int LeastBeside = 8;

    private static readonly char[] SentenceEnds = ['.', '!', '\n', '…'];

    // Who says so asks for something or is in trouble.
    private static readonly string[] QuestionSigns = Array.ConvertAll(
        (
            "?|do_you_|did_you_|are_you_|have_you_|how_|what_|where_|when_|which_|who_|why_|should_i_|should_we_"
            + "|can_i_|can_we_|can_you_|can_t_|can_some|can_any|cannot_|any_tips|any_advice|is_there_|is_it_|do_i_|does_|or_|help_|need_"
            + "|looking_for_|keep_losing_|was_attacked_|takes_|burning_|on_fire_|under_attack_|understand_|어떻|어떡|뭐|뭘|무엇|무슨|어떤|어느|어디|언제|누가|누구"
            + "|왜_|나요|까요|인가요|는지|못_|부족|모자라|필요|불타|꽉|너무|안_올라|안_돼|안돼|없어요|알려_주|알려주|도와주|도와_주"
        ).Split('|'),
        Begin
    );

    private readonly Answer[] _answers = [.. rows.DataList.Select(static row => new Answer(row))];

    public IEnumerable<Phrase> All => _answers.SelectMany(static answer => answer.Phrases);

    /// <summary>One for each thing that the text speaks of, the most telling ones, in the text's order.</summary>
    public Reply[] For(string text, Situation now, int most)
    {
        var found = SentencesOf(text)
            .Select(sentence => Find(sentence, now))
            .OfType<Reply>()
            .DistinctBy(static reply => reply.Row)
            .ToList();
        // "Our flag is on fire. What can I do?"
        if (found.TrueForAll(static reply => reply.Aptness == Aptness.LastResort) && Find(text, now) is { } whole)
            found = [whole];
        if (found.Exists(static reply => reply.Row.Fact is not null && !reply.IsBrooding))
            found.RemoveAll(static reply => reply.IsBrooding);
        if (found.Exists(static reply => reply.IsGrave))
            found.RemoveAll(static reply => !reply.IsGrave);
        if (found.Exists(static reply => reply.Aptness < Aptness.LastResort))
            found.RemoveAll(static reply => reply.Aptness == Aptness.LastResort);
        // Nobody forgives and threatens in one letter.
        if (found.Where(static reply => reply.IsOfQuarrel).MaxBy(static reply => reply.Weight) is { } verdict)
            found.RemoveAll(reply => reply.IsOfQuarrel && reply != verdict);
        var best = found.OrderByDescending(static reply => reply.Weight).Take(most).ToList();
        // What was only mentioned in passing, or has nothing to do with what has happened, would spoil a good answer.
        if (best.Count > 1)
            best.RemoveAll(reply => reply != best[0] && !IsWorthMore(reply, best[0]));
        return [.. found.Where(best.Contains)];
    }

    private static bool IsWorthMore(Reply reply, Reply best) =>
        (reply.IsToQuestion || reply is { Aptness: Aptness.ToThePoint, Weight: >= LeastBeside })
        && (best.Row.Fact is null or ENeighbourFact.Allies || reply.Row.Fact == best.Row.Fact)
        && !best.Answer.IsToHisWords;

    private static IEnumerable<string> SentencesOf(string text) =>
        text.Replace("?", "?\n")
            .Split(SentenceEnds, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .SelectMany(static sentence => sentence.EndsWith('?') ? NextQuestion().Replace(sentence, "?\n").Split('\n') : [sentence]);

    // "Which alliance are you in, and do they take beginners?"
    [GeneratedRegex(
        @",? and (?=(?:is|are|do|does|did|can|could|will|would|shall|should|have|has|what|which|who|how|why|when|where) )",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex NextQuestion();

    private Reply? Find(string text, Situation now)
    {
        var words = WordsOf(text);
        var before = WordsOf(now.SaidBefore);
        var isQuestion = Array.Exists(QuestionSigns, words.Contains);
        return _answers
            .Select(answer => answer.Read(text, words, before, isQuestion, now))
            .OfType<Reply>()
            .OrderBy(static reply => reply.Aptness)
            .ThenByDescending(static reply => reply.Weight)
            .FirstOrDefault();
    }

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

    // A Korean word may be written together with the one before it; a single letter would then occur everywhere.
    internal static string Begin(string word)
    {
        if (word[0] == '^')
            return '^' + Begin(word[1..]);
        if (word.Length > 1 && word[0] >= '가')
            return word.Replace('_', ' ');
        var words = WordsOf(word.Replace('_', ' '));
        return word[^1] == '_' ? words : words.TrimEnd();
    }
}
