namespace Realm;

/// <summary>
/// Tells which answers a sentence calls for, by its likeness to examples: `content/letters` has sentences of players for each answer, after a line
/// with the answer's id in brackets. Where one cannot be given, another with the same examples can.
/// </summary>
internal sealed class Likeness
{
    private const string Folder = "letters/",
        Words = Folder + "words.txt";

    // Of an answer's examples the likest count, each half as much as the one before, and besides all of them together: a single
    // example that is like a sentence by chance tells less than a whole answer's.
    private static readonly double[] Shares = [0.45, 0.22, 0.11];
    private const double ShareOfAll = 0.3;

    private readonly Vocabulary _vocabulary;
    private readonly Dictionary<string, int> _meanings = [];

    // Where a meaning, or two of them together, occurs, and how much that tells: the fewer answers know it, the more.
    private readonly Dictionary<(int, int), Mark> _marks = [];
    private readonly List<Example> _examples = [];
    private readonly double _weightOfUnknown;

    public Likeness(Vocabulary vocabulary, IEnumerable<string> lines)
    {
        _vocabulary = vocabulary;
        Topic? topic = null;
        var count = 0;
        foreach (var line in lines.Where(static line => line.Length > 0))
        {
            if (line[0] == '[')
            {
                topic = new Topic(line.Trim('[', ']').Split(' '));
                count++;
                continue;
            }
            var marks = PairsOf(vocabulary.Read(line).Select(NumberOf)).Select(MarkOf).ToArray();
            foreach (var mark in marks)
                mark.Add(_examples.Count, count);
            _examples.Add(new Example(topic!, marks));
        }
        foreach (var mark in _marks.Values)
            mark.Weight = Math.Log((count + 1) / (mark.Answers + 0.5));
        _weightOfUnknown = Math.Log((count + 1) / 0.5);
        foreach (var example in _examples)
        {
            example.Length = Math.Sqrt(example.Marks.Sum(static mark => mark.Weight * mark.Weight));
            foreach (var mark in example.Marks)
                example.Topic.Marks[mark] = example.Topic.Marks.GetValueOrDefault(mark) + mark.Weight / example.Length;
        }
        foreach (var one in _examples.Select(static example => example.Topic).Distinct())
        {
            one.Length = Math.Sqrt(one.Marks.Values.Sum(static weight => weight * weight));
            // Only the length is asked for later.
            one.Marks.Clear();
        }
    }

    public static Likeness Load()
    {
        var assembly = typeof(Likeness).Assembly;
        var files = assembly
            .GetManifestResourceNames()
            .Where(static name => name.StartsWith(Folder, StringComparison.Ordinal) && name != Words);
        return new Likeness(new Vocabulary(LinesOf(Words)), files.SelectMany(LinesOf));

        IEnumerable<string> LinesOf(string name)
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            while (reader.ReadLine() is { } line)
                yield return line;
        }
    }

    public bool IsVague(string sentence) => _vocabulary.IsVague(sentence);

    /// <summary>"Too weak?" is one, and needs what was said before. "Hi!" is one, too, and tells nothing about what comes after it.</summary>
    public bool IsSingleWord(string sentence) => _vocabulary.Read(sentence).Count() == 1;

    /// <summary>From 0 to 1 for each answer that has anything to do with the sentence.</summary>
    public Dictionary<string, double> Of(string sentence)
    {
        // A word that no example has may be a known one misspelt.
        var words = _vocabulary.Read(sentence).Select(word => _meanings.ContainsKey(word) ? word : _vocabulary.Guess(word)).ToList();
        var known = words.Where(_meanings.ContainsKey).Select(word => _meanings[word]).ToList();
        // "What?" is like a thousand questions, and none of them.
        if (words.Count == 1 && IsVague(sentence))
            return [];
        var marks = PairsOf(known).Select(_marks.GetValueOrDefault).OfType<Mark>().ToArray();
        var unknown = (words.Count - known.Count) * _weightOfUnknown * _weightOfUnknown;
        var length = Math.Sqrt(marks.Sum(static mark => mark.Weight * mark.Weight) + unknown);
        Dictionary<int, double> shared = [];
        foreach (var mark in marks)
        foreach (var place in mark.Examples)
            shared[place] = shared.GetValueOrDefault(place) + mark.Weight * mark.Weight;
        return shared
            .Select(one => (Example: _examples[one.Key], Shared: one.Value))
            .GroupBy(static one => one.Example.Topic, one => one.Shared / length / one.Example.Length)
            .Select(static one =>
                (
                    one.Key.Answers,
                    Likeness: one.OrderDescending().Zip(Shares, static (likeness, share) => likeness * share).Sum()
                        + ShareOfAll * one.Sum() / one.Key.Length
                )
            )
            .SelectMany(static one => one.Answers.Select(answer => (answer, one.Likeness)))
            .GroupBy(static one => one.answer, static one => one.Likeness)
            .ToDictionary(static one => one.Key, static one => one.Max());
    }

    private Mark MarkOf((int, int) pair)
    {
        if (!_marks.TryGetValue(pair, out var mark))
            _marks[pair] = mark = new Mark();
        return mark;
    }

    // Each meaning with itself and with each other.
    private static IEnumerable<(int, int)> PairsOf(IEnumerable<int> meanings)
    {
        var numbers = meanings.Distinct().Order().ToArray();
        for (var first = 0; first < numbers.Length; first++)
        for (var second = first; second < numbers.Length; second++)
            yield return (numbers[first], numbers[second]);
    }

    private int NumberOf(string meaning)
    {
        if (!_meanings.TryGetValue(meaning, out var number))
            _meanings[meaning] = number = _meanings.Count;
        return number;
    }

    private sealed class Mark
    {
        private int _lastAnswer;

        public List<int> Examples { get; } = [];
        public int Answers { get; private set; }
        public double Weight { get; set; }

        // The examples of one answer come in a row.
        public void Add(int example, int answer)
        {
            Examples.Add(example);
            if (answer != _lastAnswer)
                Answers++;
            _lastAnswer = answer;
        }
    }

    /// <summary>All examples of some answers, and the length of their sum.</summary>
    private sealed class Topic(string[] answers)
    {
        public string[] Answers { get; } = answers;
        public Dictionary<Mark, double> Marks { get; } = [];
        public double Length { get; set; }
    }

    private sealed record Example(Topic Topic, Mark[] Marks)
    {
        public double Length { get; set; }
    }
}
