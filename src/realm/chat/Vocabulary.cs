using System.Text;

namespace Realm;

/// <summary>
/// What the words of players mean: "troops", "army" and "병력" are one. `content/letters/words.txt` has a line for each meaning, with its English
/// words and its Korean ones; a `_` joins those of a phrase. The first line has the words that tell nothing, and the others up to an empty line
/// don't say what a sentence is about.
/// </summary>
internal sealed class Vocabulary
{
    // Shorter words are too much alike for a guess at what was meant.
    private const int ShortestMisspelt = 5;

    // An unknown Korean word counts by its beginning, without what stands behind a noun.
    private const int KoreanStem = 2;

    private const string Pronoun = "he";

    private static readonly string[] Particles =
    [
        .. "에서는 에서도 한테서 으로는 에서 한테 부터 까지 으로 이랑 에는 에도 은 는 이 가 을 를 에 의 도 로 만 요 랑".Split(' '),
    ];

    private static readonly string[] Endings = ["ing", "ed", "es", "s"];

    // The first word of a line stands for all of them, and nothing for those of the first line.
    private readonly Dictionary<string, string> _meanings = [];
    private readonly HashSet<string> _vague = [];
    private readonly Dictionary<string, string[][]> _phrases;
    private readonly int _longestKorean;

    public Vocabulary(IEnumerable<string> lines)
    {
        var isVague = true;
        foreach (var (place, line) in lines.Index())
        {
            var words = line.Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries);
            foreach (var word in words)
                _meanings.TryAdd(string.Join(' ', WordsOf(word)), place == 0 ? "" : words[0]);
            isVague &= words.Length > 0;
            if (isVague)
                _vague.Add(words[0]);
        }
        _phrases = _meanings
            .Keys.Where(static words => words.Contains(' '))
            .Select(static words => words.Split(' '))
            .GroupBy(static words => words[0])
            .ToDictionary(static one => one.Key, static one => one.OrderByDescending(static words => words.Length).ToArray());
        _longestKorean = _meanings.Keys.Where(IsKorean).Max(static word => word.Length);
    }

    /// <summary>Each meaning once.</summary>
    public IEnumerable<string> Read(string text)
    {
        var words = WordsOf(text);
        HashSet<string> meanings = [];
        for (var at = 0; at < words.Length; at++)
        {
            var rest = words.AsSpan(at);
            if (PhraseAt(rest) is { } phrase)
            {
                meanings.Add(_meanings[string.Join(' ', phrase)]);
                at += phrase.Length - 1;
            }
            else if (IsKorean(words[at]))
                meanings.UnionWith(ReadKorean(words[at]));
            else
                meanings.Add(ReadEnglish(words[at]));
        }
        meanings.Remove("");
        return meanings;
    }

    /// <summary>True for a sentence that leaves out what it is about, as "What do I do now?" and "Can I move it?" do.</summary>
    public bool IsVague(string text) =>
        Read(text).ToList() is var meanings && (meanings.Contains(Pronoun) || meanings.TrueForAll(_vague.Contains));

    /// <summary>What a word means of which one letter is wrong, missing, too much or in its neighbour's place. Itself when there is none.</summary>
    public string Guess(string word)
    {
        if (word.Length < ShortestMisspelt || IsKorean(word))
            return word;
        var meant = _meanings.Keys.FirstOrDefault(known =>
            known.Length >= ShortestMisspelt && known[0] == word[0] && IsNearly(known, word)
        );
        return meant is null ? word : _meanings[meant];
    }

    private static bool IsNearly(string known, string word)
    {
        var start = known.AsSpan().CommonPrefixLength(word);
        var end = 0;
        while (end < Math.Min(known.Length, word.Length) - start && known[^(end + 1)] == word[^(end + 1)])
            end++;
        var (meant, written) = (known[start..^end], word[start..^end]);
        var isSwapped = meant.Length == 2 && written.Length == 2 && meant[0] == written[1] && meant[1] == written[0];
        return isSwapped || (meant.Length < 2 && written.Length < 2);
    }

    // "Can't" is "cant", and no letter comes twice in a row, which forgives most typing errors.
    private static string[] WordsOf(string text)
    {
        var words = new StringBuilder(" ", text.Length + 1);
        foreach (var letter in text)
        {
            var written = char.IsLetterOrDigit(letter) ? char.ToLowerInvariant(letter) : ' ';
            if (letter is not ('\'' or '’') && written != words[^1])
                words.Append(written);
        }
        return words.ToString().Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    private string[]? PhraseAt(ReadOnlySpan<string> words)
    {
        foreach (var phrase in _phrases.GetValueOrDefault(words[0], []))
            if (words.StartsWith(phrase))
                return phrase;
        return null;
    }

    private string ReadEnglish(string word)
    {
        if (_meanings.TryGetValue(word, out var meaning))
            return meaning;
        var ending = Array.Find(Endings, ending => word.Length > ending.Length + 2 && word.EndsWith(ending, StringComparison.Ordinal));
        return word[..^(ending?.Length ?? 0)];
    }

    // A word may hold several that are known: "동맹연구" is the alliance's research.
    private List<string> ReadKorean(string word)
    {
        List<string> found = [];
        for (var at = 0; at < word.Length; )
        {
            var length = Math.Min(_longestKorean, word.Length - at);
            while (length > 0 && !_meanings.ContainsKey(word.Substring(at, length)))
                length--;
            // A single syllable occurs within many other words.
            if (length > 1 || (length == 1 && at == 0 && (word.Length == 1 || SaysNothing(word[1..]))))
                found.Add(_meanings[word.Substring(at, length)]);
            at += Math.Max(length, 1);
        }
        if (found.Count > 0)
            return found;
        var particle = Array.Find(
            Particles,
            particle => word.Length > particle.Length && word.EndsWith(particle, StringComparison.Ordinal)
        );
        var stem = word[..^(particle?.Length ?? 0)];
        return [stem[..Math.Min(KoreanStem, stem.Length)]];
    }

    // "봇이에요" is a bot, and "금을" is gold.
    private bool SaysNothing(string ending) => Particles.Contains(ending) || _meanings.GetValueOrDefault(ending) == "";

    private static bool IsKorean(string word) => word[0] >= 'ㄱ';
}
