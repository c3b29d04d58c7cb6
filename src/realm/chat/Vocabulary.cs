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

    private const string Pronoun = "he",
        AnyNumber = "#";

    private static readonly string[] Particles =
    [
        .. "에서는 에서도 한테서 으로는 에서 한테 부터 까지 으로 이랑 에는 에도 은 는 이 가 을 를 에 의 도 로 만 요 랑".Split(' '),
    ];

    private static readonly string[] Endings = ["ing", "ed", "es", "s", "e"];

    // "Upgrading" is known when "upgrade" is.
    private readonly Dictionary<string, string> _stems = [];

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
        foreach (var (word, meaning) in _meanings)
            if (!word.Contains(' ') && !IsKorean(word))
                _stems.TryAdd(StemOf(word), meaning);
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

    /// <summary>The words as they are written, and each Korean syllable, for players leave out the spaces.</summary>
    public static IEnumerable<string> Spell(string text) =>
        WordsOf(text).SelectMany(static word => IsKorean(word) ? word.Select(static syllable => $"{syllable}") : [word]);

    // "Can't" is "cant", and no letter comes twice in a row, which forgives most typing errors. "5렙" is two words.
    private static string[] WordsOf(string text)
    {
        var words = new StringBuilder(" ", text.Length + 1);
        foreach (var letter in text)
        {
            var written = char.IsLetterOrDigit(letter) ? char.ToLowerInvariant(letter) : ' ';
            if (letter is '\'' or '’' || written == words[^1])
                continue;
            if (written != ' ' && words[^1] != ' ' && IsKorean(written) != IsKorean(words[^1]))
                words.Append(' ');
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
        if (char.IsDigit(word[0]))
            return AnyNumber;
        var stem = StemOf(word);
        return _stems.GetValueOrDefault(stem, stem);
    }

    private static string StemOf(string word)
    {
        var ending = Array.Find(Endings, ending => word.Length > ending.Length + 2 && word.EndsWith(ending, StringComparison.Ordinal));
        return word[..^(ending?.Length ?? 0)];
    }

    // A word may hold several that are known: "동맹연구" is the alliance's research.
    private List<string> ReadKorean(string word)
    {
        List<string> found = [];
        var end = word.Length;
        for (var at = 0; at < word.Length; )
        {
            var length = Math.Min(_longestKorean, word.Length - at);
            while (length > 0 && !_meanings.ContainsKey(word.Substring(at, length)))
                length--;
            // A single syllable occurs within many other words.
            if (length > 1 || (length == 1 && at == 0 && (word.Length == 1 || SaysNothing(word[1..]))))
            {
                var meaning = _meanings[word.Substring(at, length)];
                found.Add(meaning);
                if (meaning == "")
                    end = Math.Min(end, at);
            }
            at += Math.Max(length, 1);
        }
        if (end == 0 || found.Exists(static meaning => meaning != ""))
            return found;
        // An unknown word, before what says nothing: "휴전인가요".
        var unknown = word[..end];
        var particle = Array.Find(
            Particles,
            particle => unknown.Length > particle.Length && unknown.EndsWith(particle, StringComparison.Ordinal)
        );
        var stem = unknown[..^(particle?.Length ?? 0)];
        return [stem[..Math.Min(KoreanStem, stem.Length)]];
    }

    // "봇이에요" is a bot, and "금을" is gold.
    private bool SaysNothing(string ending) => Particles.Contains(ending) || _meanings.GetValueOrDefault(ending) == "";

    private static bool IsKorean(string word) => IsKorean(word[0]);

    private static bool IsKorean(char letter) => letter >= 'ㄱ';
}
