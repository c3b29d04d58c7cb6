using System.Text;
using System.Text.RegularExpressions;
using DataCenter;
using DataCenter.NeighbourAdvice;

namespace Realm;

/// <summary>How well an answer fits what was written, the best first.</summary>
internal enum Aptness
{
    ToThePoint,

    /// <summary>A single word has called for it, or one of the sentence before.</summary>
    Near,

    /// <summary>Something was said beside a question.</summary>
    Beside,
    LastResort,
}

/// <summary>A part of what was written. What it leaves out, the one before it may have named.</summary>
internal sealed record Sentence(string Text, string Before, string SaidBefore)
{
    private static readonly string[] Pronouns =
    [
        " it ",
        " them ",
        " they ",
        " that ",
        " those ",
        " he ",
        " she ",
        " him ",
        " her ",
        " one ",
        " some ",
        " this ",
        " these ",
        " there ",
        "그거",
        "그건",
        "이거",
        "이건",
        "걔",
    ];

    public string Words { get; } = Advice.WordsOf(Text);
    public string WordsBefore { get; } = Advice.WordsOf(Before);
    public string HisWords { get; } = Advice.WordsOf(SaidBefore);

    /// <summary>It asks, or tells of a trouble on which one wants advice.</summary>
    public bool IsQuestion { get; } = Advice.IsQuestion(Advice.WordsOf(Text));
    public bool IsAsked { get; } = Advice.IsAsked(Advice.WordsOf(Text));
    public bool IsRequest { get; } = Advice.IsRequest(Advice.WordsOf(Text));
    public bool AsksHow { get; } = Advice.IsHowQuestion(Advice.WordsOf(Text));

    /// <summary>It asks for a way or a time, as "How do I get wood?" does, also of one whose wood has just been taken.</summary>
    public bool IsPlain { get; } = Advice.IsPlainQuestion(Advice.WordsOf(Text));

    /// <summary>"What does it drop?" is about what was named before.</summary>
    public bool PointsBack { get; } = Array.Exists(Pronouns, Advice.WordsOf(Text).Contains);
}

/// <summary>An answer that a sentence calls for, with what it quotes of it.</summary>
internal sealed record Reply(Answer Answer, Aptness Aptness, int Weight, string Quote, Sentence Sentence)
{
    // A mere statement is answered beside other things when it calls for it by so many letters more.
    private const int LeastBeside = 14;

    public DataNode Row => Answer.Row;

    /// <summary>It speaks of what has happened to one of the two or to a friend, or takes up what the neighbour had said.</summary>
    public bool IsVerdict =>
        Row.Fact
            is ENeighbourFact.HisFireByMe
                or ENeighbourFact.HisRaid
                or ENeighbourFact.HisScout
                or ENeighbourFact.MyScout
                or ENeighbourFact.RallyOnFriend
                or ENeighbourFact.RallyOnMe
                or ENeighbourFact.Defeat
        || Answer.IsToHisWords;

    /// <summary>It counts only where no other answer does.</summary>
    public bool IsModest => Row.Manner == EAnswerManner.LastResort || (Row.Manner == EAnswerManner.Aside && !Sentence.IsQuestion);

    /// <summary>It answers a greeting, thanks or the like, which no question after it is about.</summary>
    public bool IsPleasantry => IsRemark || (IsModest && Row is { Asked: null, Said: null });

    /// <summary>He has raided the player, who asks him something.</summary>
    public bool IsOwed => Row.Fact == ENeighbourFact.HisRaid && Sentence.IsQuestion;

    public bool IsBrooding => Row.Manner == EAnswerManner.Brooding;

    public bool IsGrave => Row.Manner is EAnswerManner.Grave or EAnswerManner.Brooding;

    /// <summary>Nothing else is said beside it.</summary>
    public bool IsSorrow => Row is { Manner: EAnswerManner.Grave, Fact: null };

    /// <summary>It goes before the answers.</summary>
    public bool IsRemark => IsSorrow || IsBrooding || (Row.Manner == EAnswerManner.Remark && !Sentence.IsQuestion);

    /// <summary>
    /// Whoever asks for something hears of it. What somebody says besides is mostly about the same thing, and is answered only when it calls
    /// for its answer by far more than the main thing does, or when it speaks of what has happened.
    /// </summary>
    public bool IsWantedBeside(int main)
    {
        if (Sentence.IsAsked)
            return Aptness < Aptness.Beside;
        var least = Answer.IsNews || Answer.IsToHisWords ? LeastBeside : LeastBeside + main;
        return Aptness == Aptness.ToThePoint && (Sentence.IsRequest || Weight >= least);
    }

    /// <summary>The answer's next phrase, with all its names.</summary>
    public Phrase Say(Situation now)
    {
        var times = now.Had.GetValueOrDefault(Row.Id);
        now.Had[Row.Id] = times + 1;
        var phrase = Answer.Phrases[times % Answer.Phrases.Length];
        var (english, korean) = (phrase.English, phrase.Korean);
        foreach (var (role, name) in now.Names)
            (english, korean) = (english.Replace($"{{{role}}}", name.English), korean.Replace($"{{{role}}}", name.Korean));
        (english, korean) = (english.Replace("{it}", Quote), korean.Replace("{it}", Quote));
        english = char.ToUpperInvariant(english[0]) + english[1..];
        // Nobody repeats himself without a word about it. Thanks and greetings are always the same.
        if (times >= Answer.Phrases.Length && Row.Manner is not (EAnswerManner.Remark or EAnswerManner.LastResort or EAnswerManner.Aside))
        {
            var again = Phrases.Again[times % Phrases.Again.Length];
            (english, korean) = ($"{again.English} {english}", $"{again.Korean} {korean}");
        }
        return new Phrase(english, english, korean, IsReply: false);
    }
}

/// <summary>A row of the content, as it is looked for.</summary>
internal sealed partial class Answer
{
    // What has just happened tells as much as so many letters of the text, and so does a quote.
    private const int WeightOfNews = 25,
        WeightOfMood = 15,
        WeightOfRelation = 2,
        WeightOfQuote = 8,
        WeightOfLikeness = 38;

    /// <summary>Below that a sentence has nothing to do with an answer.</summary>
    public const double LeastLikeness = 0.12;

    private const double SureLikeness = 0.15,
        GraveLikeness = 0.25;

    // They occur everywhere, and tell little.
    private static readonly HashSet<string> SmallWords =
    [
        .. (
            "a an and any are at be can could did do does for from get have how i in is it m me my no not of on or should some that the them to us "
            + "was we what when where which who why will with would you your 어느 어디 어떤 어떻게 누가 누구 무슨 무엇 뭐 뭘 언제"
        ).Split(' '),
    ];

    private readonly Form[] _forms;

    // Made for the first letter that needs it: all of them would take a quarter of the realm's start.
    private readonly Lazy<Regex>? _quoted;
    private readonly string[] _roles;

    public Answer(DataNode row)
    {
        Row = row;
        _forms =
        [
            .. FormsOf(row.Asked, isQuestion: true)
                .Concat(FormsOf(row.Said, isQuestion: false))
                .OrderBy(static form => form.IsSingleWord)
                .ThenByDescending(static form => form.Weight),
        ];
        _quoted = row.Quoted is null ? null : new(() => new Regex(row.Quoted, RegexOptions.IgnoreCase | RegexOptions.NonBacktracking));
        Phrases =
        [
            .. row.English.Split('|').Zip(row.Korean.Split('|'), static (english, korean) => new Phrase(english, english, korean, false)),
        ];
        _roles = [.. Role().Matches(row.English).Select(static match => match.Groups[1].Value).Where(static role => role != "it")];
    }

    public DataNode Row { get; }
    public Phrase[] Phrases { get; }

    /// <summary>It takes up what the neighbour had said himself.</summary>
    public bool IsToHisWords => Row.Said?.Contains('^') == true;

    /// <summary>It speaks of what has happened.</summary>
    public bool IsNews => Row.Fact is not (null or ENeighbourFact.Allies or ENeighbourFact.Strangers);

    /// <summary>Null when the sentence does not call for it, or a name is not known.</summary>
    public Reply? Read(Sentence sentence, Situation now, double likeness)
    {
        if ((Row.Fact is { } fact && !now.Facts.ContainsKey(fact)) || !Array.TrueForAll(_roles, now.Names.ContainsKey))
            return null;
        if (_forms.Length == 0)
            return ReadLike(sentence, likeness);
        var isOldNews = Row.Fact is { } happening && now.Told.Contains(happening);
        var forms = _forms.Where(form => form.IsQuestion ? sentence.IsQuestion : !(isOldNews && form.IsAnything));
        var direct = forms.FirstOrDefault(form => Array.TrueForAll(form.Words, word => Array.Exists(word, Occurs)));
        var found = direct ?? (sentence.PointsBack ? forms.FirstOrDefault(OccursWithTheOneBefore) : null);
        if (found is null)
            return null;
        var quote = _quoted?.Value.Match(sentence.Text);
        if (quote is { Success: false } && sentence.PointsBack && Row.Manner != EAnswerManner.LastResort)
            quote = _quoted!.Value.Match(sentence.Before);
        if (quote is { Success: false })
            return null;
        var it = quote?.Groups.Values.Skip(1).FirstOrDefault(static group => group.Success)?.Value ?? "";
        if (Personal().IsMatch(it))
            return null;
        var weight = found.Weight;
        if (Row.Fact is not null)
            weight += WeightOf(found);
        if (it.Length > 0 && Row.Manner != EAnswerManner.LastResort)
            weight += WeightOfQuote;
        // "Where do I get soldiers?" has nothing to do with the soldiers whom a scout has just counted.
        var isNear = direct is null || (found.IsSingleWord && (found.IsQuestion ? Row.Fact is null : sentence.IsPlain));
        var isOnlyNamed = found.IsSingleWord && found.IsQuestion && Row.Fact is null && !sentence.AsksHow;
        return new Reply(this, isOnlyNamed ? Aptness.LastResort : AptnessOf(isNear, sentence.IsQuestion), weight, it, sentence);

        bool Occurs(string word) => word[0] == '^' ? sentence.HisWords.Contains(word[1..]) : sentence.Words.Contains(word);

        bool OccursWithTheOneBefore(Form form) =>
            form.IsQuestion
            && Array.Exists(form.Words, word => Array.Exists(word, one => Occurs(one) && !SmallWords.Contains(one.Trim())))
            && Array.TrueForAll(form.Words, word => Array.Exists(word, one => Occurs(one) || sentence.WordsBefore.Contains(one)));
    }

    // What somebody only says is answered when that is sure, and nobody is consoled or left alone by mistake.
    private Reply? ReadLike(Sentence sentence, double likeness)
    {
        var least = sentence.IsQuestion || sentence.IsRequest ? LeastLikeness : SureLikeness;
        if (likeness < (Row.Manner == EAnswerManner.Grave ? GraveLikeness : least))
            return null;
        var weight = (int)(likeness * WeightOfLikeness) + (Row.Fact is null ? 0 : WeightOfRelation);
        return new Reply(this, likeness < SureLikeness ? Aptness.Near : Aptness.ToThePoint, weight, "", sentence);
    }

    // What has happened matters more than any other subject, if it is spoken of. If not, it still lies in the air.
    private int WeightOf(Form form)
    {
        if (!IsNews)
            return WeightOfRelation;
        return form.IsAnything ? WeightOfMood : WeightOfNews;
    }

    private Aptness AptnessOf(bool isNear, bool isQuestion) =>
        Row.Manner switch
        {
            EAnswerManner.LastResort => Aptness.LastResort,
            EAnswerManner.Brooding => Aptness.Beside,
            EAnswerManner.Aside => isQuestion ? Aptness.Near : Aptness.LastResort,
            EAnswerManner.Remark when isQuestion => Aptness.Beside,
            _ => isNear ? Aptness.Near : Aptness.ToThePoint,
        };

    private static IEnumerable<Form> FormsOf(string? forms, bool isQuestion) =>
        (forms?.Split('|') ?? []).Select(form =>
        {
            var words = Array.ConvertAll(form.Split(' '), static word => word.Split('/'));
            return new Form(
                Array.ConvertAll(words, static word => Array.ConvertAll(word, Advice.Begin)),
                isQuestion,
                IsSingleWord: words.Length == 1 && !form.Contains('_') && char.IsLetter(form[0]),
                words.Sum(static word => word[0].Split('_').Sum(WeightOf))
            );
        });

    // A Korean letter takes three bytes and says as much as three others.
    private static int WeightOf(string word) => SmallWords.Contains(word) ? 1 : Encoding.UTF8.GetByteCount(word);

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Role();

    // From another's mouth it would mean something else.
    [GeneratedRegex(
        @"\b(i|you|he|she|him|her|it|we|us|they|them|me|my|your|our|what|something|anything|nothing|else|is|are|am|do|does|not|no|should|shall|will|can|to)\b",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex Personal();

    /// <summary>Of each word one alternative must occur. A single word only touches on the matter of a question.</summary>
    private sealed record Form(string[][] Words, bool IsQuestion, bool IsSingleWord, int Weight)
    {
        /// <summary>Whatever is written has it.</summary>
        public bool IsAnything { get; } = Words is [[" "]];
    }
}
