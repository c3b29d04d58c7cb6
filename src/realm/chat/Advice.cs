using System.Text;
using System.Text.RegularExpressions;
using DataCenter;
using DataCenter.NeighbourAdvice;

namespace Realm;

/// <summary>Finds what a neighbour answers. All his answers stand in the content, each with the words that call for it.</summary>
internal sealed partial class Advice(Root rows)
{
    // What has just happened tells more than so many letters.
    private const int WeightOfFact = 10;
    private const int WeightOfQuote = 4;

    // They occur everywhere, and tell little.
    private static readonly HashSet<string> SmallWords =
    [
        .. (
            "a an and any are at be can could did do does for from get have how i in is it m me my no not of on or should some that the them to us "
            + "was we what when where which who why will with would you your 어느 어디 어떤 어떻게 누가 누구 무슨 무엇 뭐 뭘 언제"
        ).Split(' '),
    ];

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
        (" plz ", " please "),
        (" lvl ", " level "),
        (" gona ", " going to "),
        (" wana ", " want to "),
        (" neighbor ", " neighbour "),
    ];

    private static readonly char[] SentenceEnds = ['.', '!', '\n', '…'];

    // Who says so asks for something or is in trouble.
    private static readonly string[] QuestionSigns = Array.ConvertAll(
        (
            "?|how_|what_|where_|when_|which_|who_|why_|should_|can_|cannot_|any_tips|any_advice|is_there_|is_it_|do_i_|does_|or_|help_|need_|looking_for_"
            + "|keep_losing_|was_attacked_|takes_|burning_|on_fire_|under_attack_|understand_|어떻|어떡|뭐|뭘|무엇|무슨|어떤|어느|어디|언제|누가|누구"
            + "|왜_|나요|까요|인가요|는지|못_|부족|모자라|필요|불타|꽉|너무|안_올라|안_돼|안돼|알려_주|알려주|도와주|도와_주"
        ).Split('|'),
        Begin
    );

    private readonly Entry[] _entries = [.. rows.DataList.Select(static row => new Entry(row))];

    public IEnumerable<Phrase> All => _entries.SelectMany(static entry => entry.Answers);

    /// <summary>One for each thing that the text speaks of, the most telling ones, in the text's order.</summary>
    public Reply[] For(string text, Situation now, int most)
    {
        var found = text.Replace("?", "?\n")
            .Split(SentenceEnds, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Select(sentence => Find(sentence, now))
            .OfType<Reply>()
            .DistinctBy(static reply => reply.Row)
            .ToList();
        // "Our flag is on fire. What can I do?"
        if (found.TrueForAll(static reply => reply.IsLastResort) && Find(text, now) is { } whole)
            found = [whole];
        if (found.Exists(static reply => reply.IsGrave))
            found.RemoveAll(static reply => !reply.IsGrave);
        if (found.Exists(static reply => !reply.IsLastResort))
            found.RemoveAll(static reply => reply.IsLastResort);
        var best = found.OrderByDescending(static reply => reply.Weight).Take(most).ToList();
        return [.. found.Where(best.Contains)];
    }

    private Reply? Find(string text, Situation now)
    {
        var words = WordsOf(text);
        var before = WordsOf(now.SaidBefore);
        var isQuestion = Array.Exists(QuestionSigns, words.Contains);
        return _entries
            .Select(entry => entry.Read(text, words, before, isQuestion, now))
            .OfType<Reply>()
            .OrderBy(static reply => reply.IsLastResort)
            .ThenBy(static reply => !reply.IsLastResort && reply.Row.Manner == EAnswerManner.Aside)
            .ThenByDescending(static reply => reply.Weight)
            .FirstOrDefault();
    }

    /// <summary>Small letters with a space around each word. No letter comes twice in a row, which forgives most typing errors.</summary>
    private static string WordsOf(string text)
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
    private static string Begin(string word)
    {
        if (word[0] == '^')
            return '^' + Begin(word[1..]);
        if (word.Length > 1 && word[0] >= '가')
            return word.Replace('_', ' ');
        var words = WordsOf(word.Replace('_', ' '));
        return word[^1] == '_' ? words : words.TrimEnd();
    }

    /// <summary>An answer with what it quotes of the text.</summary>
    public sealed record Reply(Entry Entry, int Weight, string Quote, bool IsToQuestion)
    {
        public DataNode Row => Entry.Row;
        public bool IsGrave => Row.Manner == EAnswerManner.Grave;
        public bool IsLastResort => Row.Manner == EAnswerManner.LastResort || (Row.Manner == EAnswerManner.Aside && !IsToQuestion);

        /// <summary>The entry's next answer, with all its names.</summary>
        public Phrase Say(Situation now)
        {
            var answer = Entry.Answers[Entry.Turn++ % Entry.Answers.Length];
            var (english, korean) = (answer.English.Replace("{it}", Quote), answer.Korean.Replace("{it}", Quote));
            foreach (var (role, name) in now.Names)
                (english, korean) = (english.Replace($"{{{role}}}", name.English), korean.Replace($"{{{role}}}", name.Korean));
            english = char.ToUpperInvariant(english[0]) + english[1..];
            return new Phrase(english, english, korean, IsReply: false);
        }
    }

    /// <summary>A row, as it is looked for.</summary>
    public sealed partial class Entry
    {
        private readonly (string[] Words, bool IsQuestion, int Weight)[] _forms;
        private readonly Regex? _quoted;
        private readonly string[] _roles;

        // Between quotation marks it stays the writer's own words.
        private readonly bool _isVerbatim;

        public Entry(DataNode row)
        {
            Row = row;
            _forms = [.. FormsOf(row.Asked, true), .. FormsOf(row.Said, false)];
            _quoted = row.Quoted is null ? null : new Regex(row.Quoted, RegexOptions.IgnoreCase | RegexOptions.NonBacktracking);
            Answers =
            [
                .. row
                    .English.Split('|')
                    .Zip(row.Korean.Split('|'), static (english, korean) => new Phrase(english, english, korean, false)),
            ];
            _isVerbatim = row.English.Contains('"');
            _roles = [.. Role().Matches(row.English).Select(static match => match.Groups[1].Value).Where(static role => role != "it")];
        }

        public DataNode Row { get; }
        public Phrase[] Answers { get; }
        public int Turn { get; set; }

        /// <summary>Null when the text does not call for it, or a name is not known.</summary>
        public Reply? Read(string text, string words, string before, bool isQuestion, Situation now)
        {
            if ((Row.Fact is { } fact && !now.Facts.Contains(fact)) || !Array.TrueForAll(_roles, now.Names.ContainsKey))
                return null;
            var weight = -1;
            foreach (var form in _forms)
                if (form.Weight > weight && (isQuestion || !form.IsQuestion) && Array.TrueForAll(form.Words, Occurs))
                    weight = form.Weight;
            if (weight < 0)
                return null;
            var quote = _quoted?.Match(text);
            if (quote is { Success: false })
                return null;
            var it = quote?.Groups[1].Value ?? "";
            if (!_isVerbatim && Personal().IsMatch(it))
                return null;
            weight += (Row.Fact is null ? 0 : WeightOfFact) + (it.Length == 0 || _isVerbatim ? 0 : WeightOfQuote);
            return new Reply(this, weight, it, isQuestion);

            bool Occurs(string word) => word[0] == '^' ? before.Contains(word[1..]) : words.Contains(word);
        }

        private static IEnumerable<(string[], bool, int)> FormsOf(string? forms, bool isQuestion) =>
            forms is null
                ? []
                : forms
                    .Split('|')
                    .Select(form => (form.Split(' ').Select(Begin).ToArray(), isQuestion, form.Split(' ', '_').Sum(WeightOf)));

        // A Korean letter takes three bytes and says as much as three others.
        private static int WeightOf(string word) => SmallWords.Contains(word) ? 1 : Encoding.UTF8.GetByteCount(word);

        [GeneratedRegex(@"\{(\w+)\}")]
        private static partial Regex Role();

        // From another's mouth it would mean something else.
        [GeneratedRegex(
            @"\b(i|you|he|she|it|we|us|they|them|me|my|your|our|is|are|am|do|does|not|no|should|shall|will|can|to)\b",
            RegexOptions.IgnoreCase
        )]
        private static partial Regex Personal();
    }
}
