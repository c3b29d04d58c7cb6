using System.Text;
using System.Text.RegularExpressions;
using DataCenter;
using DataCenter.NeighbourAdvice;

namespace Realm;

/// <summary>How well an answer fits what was written, the best first.</summary>
internal enum Aptness
{
    ToThePoint,

    /// <summary>A single word has called for it.</summary>
    Near,
    LastResort,
}

/// <summary>An answer that the text calls for, with what it quotes of it.</summary>
internal sealed record Reply(Answer Answer, Aptness Aptness, int Weight, string Quote, bool IsToQuestion)
{
    public DataNode Row => Answer.Row;
    public bool IsBrooding => Row.Manner == EAnswerManner.Brooding;

    /// <summary>The writer and the neighbour have harmed each other.</summary>
    public bool IsOfQuarrel => Row.Fact is ENeighbourFact.HisFireByMe or ENeighbourFact.HisRaid;

    public bool IsGrave => IsBrooding || Row.Manner == EAnswerManner.Grave;

    /// <summary>The answer's next phrase, with all its names.</summary>
    public Phrase Say(Situation now)
    {
        var phrase = Answer.Phrases[Answer.Turn++ % Answer.Phrases.Length];
        var (english, korean) = (phrase.English, phrase.Korean);
        foreach (var (role, name) in now.Names)
            (english, korean) = (english.Replace($"{{{role}}}", name.English), korean.Replace($"{{{role}}}", name.Korean));
        (english, korean) = (english.Replace("{it}", Quote), korean.Replace("{it}", Quote));
        english = char.ToUpperInvariant(english[0]) + english[1..];
        return new Phrase(english, english, korean, IsReply: false);
    }
}

/// <summary>A row of the content, as it is looked for.</summary>
internal sealed partial class Answer
{
    // What has just happened tells as much as so many letters of the text, and so does a quote.
    private const int WeightOfFact = 10,
        WeightOfQuote = 4;

    // They occur everywhere, and tell little.
    private static readonly HashSet<string> SmallWords =
    [
        .. (
            "a an and any are at be can could did do does for from get have how i in is it m me my no not of on or should some that the them to us "
            + "was we what when where which who why will with would you your 어느 어디 어떤 어떻게 누가 누구 무슨 무엇 뭐 뭘 언제"
        ).Split(' '),
    ];

    private readonly Form[] _forms;
    private readonly Regex? _quoted;
    private readonly string[] _roles;

    // Between quotation marks it stays the writer's own words.
    private readonly bool _isVerbatim;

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
        _quoted = row.Quoted is null ? null : new Regex(row.Quoted, RegexOptions.IgnoreCase | RegexOptions.NonBacktracking);
        Phrases =
        [
            .. row.English.Split('|').Zip(row.Korean.Split('|'), static (english, korean) => new Phrase(english, english, korean, false)),
        ];
        _roles = [.. Role().Matches(row.English).Select(static match => match.Groups[1].Value).Where(static role => role != "it")];
        _isVerbatim = row.English.Contains('"');
    }

    public DataNode Row { get; }
    public Phrase[] Phrases { get; }

    /// <summary>It takes up what the neighbour had said himself.</summary>
    public bool IsToHisWords => Row.Said?.Contains('^') == true;

    /// <summary>How many of the phrases have been said.</summary>
    public int Turn { get; set; }

    /// <summary>Null when the text does not call for it, or a name is not known.</summary>
    public Reply? Read(string text, string words, string before, bool isQuestion, Situation now)
    {
        if ((Row.Fact is { } fact && !now.Facts.Contains(fact)) || !Array.TrueForAll(_roles, now.Names.ContainsKey))
            return null;
        if (Array.Find(_forms, form => (isQuestion || !form.IsQuestion) && Array.TrueForAll(form.Words, Occurs)) is not { } found)
            return null;
        var quote = _quoted?.Match(text);
        if (quote is { Success: false })
            return null;
        var it = quote?.Groups.Values.Skip(1).FirstOrDefault(static group => group.Success)?.Value ?? "";
        if (!_isVerbatim && Personal().IsMatch(it))
            return null;
        var weight = found.Weight + (Row.Fact is null ? 0 : WeightOfFact);
        if (it.Length > 0 && Row.Manner != EAnswerManner.LastResort)
            weight += WeightOfQuote;
        return new Reply(this, AptnessOf(found, isQuestion), weight, it, text.EndsWith('?'));

        bool Occurs(string word) => word[0] == '^' ? before.Contains(word[1..]) : words.Contains(word);
    }

    private Aptness AptnessOf(Form found, bool isQuestion) =>
        Row.Manner switch
        {
            EAnswerManner.LastResort => Aptness.LastResort,
            EAnswerManner.Aside => isQuestion ? Aptness.Near : Aptness.LastResort,
            _ => found.IsSingleWord && Row.Fact is null ? Aptness.Near : Aptness.ToThePoint,
        };

    private static IEnumerable<Form> FormsOf(string? forms, bool isQuestion) =>
        (forms?.Split('|') ?? []).Select(form =>
        {
            var parts = form.Split(' ', '_');
            return new Form(
                Array.ConvertAll(form.Split(' '), Advice.Begin),
                isQuestion,
                IsSingleWord: isQuestion && parts.Length == 1 && char.IsLetter(form[0]),
                parts.Sum(WeightOf)
            );
        });

    // A Korean letter takes three bytes and says as much as three others.
    private static int WeightOf(string word) => SmallWords.Contains(word) ? 1 : Encoding.UTF8.GetByteCount(word);

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Role();

    // From another's mouth it would mean something else.
    [GeneratedRegex(
        @"\b(i|you|he|she|him|her|it|we|us|they|them|me|my|your|our|is|are|am|do|does|not|no|should|shall|will|can|to)\b",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex Personal();

    /// <summary>Words that all must occur. A question's single word only touches on the matter.</summary>
    private sealed record Form(string[] Words, bool IsQuestion, bool IsSingleWord, int Weight);
}
