namespace Realm;

/// <summary>
/// Tells which answers a sentence calls for. `content/letters` has sentences of players for each answer, after a line with the answer's id in
/// brackets; where one cannot be given, another with the same examples can. What a word tells, and what two together, is learnt from all of them.
/// </summary>
internal sealed class Likeness
{
    private const string Folder = "letters/",
        Words = Folder + "words.txt";

    // So often all examples are gone through. One that is not liker to its own answers than to any others, by the margin, corrects both by a
    // part of what is lacking.
    private const int Rounds = 3;
    private const float Margin = 0.3f,
        Correction = 0.3f;

    // What no example has makes a sentence a little less like all of them, and what occurs with so many topics tells nothing.
    private const float WeightOfUnknown = 2.6f;
    private const int MostTopics = 250;

    private const int Nothing = 0;

    private readonly Vocabulary _vocabulary;

    // A topic is a group of answers with the same examples.
    private readonly List<string[]> _topics = [];
    private readonly Dictionary<string, int> _words = [];

    // A mark is a pair of meanings or, with numbers below zero, of words as they are written. One alone is a pair with itself, and the first
    // written one has another with nothing.
    private readonly Dictionary<(int, int), int> _marks = [];
    private readonly float[] _weights;

    // From its place up to that of the next one each mark has the topics in whose examples it occurs, and what it tells of them.
    private readonly int[] _places;
    private readonly int[] _topicsOfMarks;
    private readonly float[] _shares;

    public Likeness(Vocabulary vocabulary, IEnumerable<string> lines)
    {
        _vocabulary = vocabulary;
        var examples = Read(lines);
        _weights = new float[_marks.Count];
        _places = new int[_marks.Count + 1];
        foreach (var (mark, _) in TopicsOfMarks(examples))
            _places[mark + 1]++;
        for (var mark = 0; mark < _marks.Count; mark++)
            if (_places[mark + 1] <= MostTopics)
                _weights[mark] = MathF.Log((_topics.Count + 1) / (_places[mark + 1] + 0.5f));
        for (var mark = 0; mark < _marks.Count; mark++)
            _places[mark + 1] += _places[mark];
        _topicsOfMarks = new int[_places[^1]];
        _shares = new float[_places[^1]];
        var next = _places[..^1];
        foreach (var (mark, topic) in TopicsOfMarks(examples))
            _topicsOfMarks[next[mark]++] = topic;
        Learn(examples);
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

    /// <summary>About 0 to 1 for each answer that has anything to do with the sentence.</summary>
    public Dictionary<string, double> Of(string sentence)
    {
        // A word that no example has may be a known one misspelt.
        var meanings = _vocabulary.Read(sentence).Select(word => _words.ContainsKey(word) ? word : _vocabulary.Guess(word)).ToList();
        // "What?" is like a thousand questions, and none of them.
        if (meanings.Count == 1 && _vocabulary.IsVague(sentence))
            return [];
        var pairs = PairsOf(meanings, sentence, word => _words.GetValueOrDefault(word, int.MaxValue));
        var marks = pairs.Where(_marks.ContainsKey).Select(pair => _marks[pair]).ToArray();
        var scores = new float[_topics.Count];
        Score(scores, marks, pairs.Count - marks.Length);
        Dictionary<string, double> likeness = [];
        foreach (var (topic, answers) in _topics.Index())
        foreach (var answer in answers)
            if (scores[topic] > likeness.GetValueOrDefault(answer))
                likeness[answer] = scores[topic];
        return likeness;
    }

    private Example[] Read(IEnumerable<string> lines)
    {
        Dictionary<string, int> topics = [];
        List<Example> examples = [];
        var topic = 0;
        foreach (var line in lines.Where(static line => line.Length > 0))
            if (line[0] != '[')
            {
                var pairs = PairsOf(_vocabulary.Read(line), line, word => NumberOf(_words, word));
                examples.Add(new Example(topic, [.. pairs.Select(pair => NumberOf(_marks, pair))], TurnOf(line)));
            }
            else if (!topics.TryGetValue(line, out topic))
            {
                topics[line] = topic = topics.Count;
                _topics.Add(line.Trim('[', ']').Split(' '));
            }
        return [.. examples.OrderBy(static example => example.Topic)];
    }

    // Mixed, but each example keeps its own: else a new one would change what is learnt from all the others.
    private static int TurnOf(string sentence) => sentence.Aggregate(17, static (turn, letter) => unchecked((turn * 16777619) ^ letter));

    private static int NumberOf<T>(Dictionary<T, int> all, T one)
        where T : notnull
    {
        if (!all.TryGetValue(one, out var number))
            all[one] = number = all.Count;
        return number;
    }

    // Each meaning with itself and with each other, and each written word with itself and with the one before it.
    private static List<(int, int)> PairsOf(IEnumerable<string> meanings, string sentence, Func<string, int> numberOf)
    {
        List<(int, int)> pairs = [];
        var meant = meanings.Select(numberOf).Order().ToArray();
        for (var first = 0; first < meant.Length; first++)
        for (var second = first; second < meant.Length; second++)
            pairs.Add((meant[first], meant[second]));
        var before = Nothing;
        foreach (var word in Vocabulary.Spell(sentence))
        {
            var number = ~numberOf(word);
            pairs.Add((number, number));
            pairs.Add((before, number));
            before = number;
        }
        return pairs;
    }

    // Each once, a mark's topics in their order.
    private IEnumerable<(int Mark, int Topic)> TopicsOfMarks(Example[] examples)
    {
        var last = new int[_marks.Count];
        Array.Fill(last, -1);
        foreach (var (topic, marks, _) in examples)
        foreach (var mark in marks)
            if (last[mark] != topic)
            {
                last[mark] = topic;
                yield return (mark, topic);
            }
    }

    private void Learn(Example[] examples)
    {
        // At first a topic is like the sum of its examples.
        foreach (var (topic, marks, _) in examples)
            Correct(marks, topic, 1);
        var squares = new float[_topics.Count];
        for (var place = 0; place < _shares.Length; place++)
            squares[_topicsOfMarks[place]] += _shares[place] * _shares[place];
        for (var place = 0; place < _shares.Length; place++)
            _shares[place] /= MathF.Sqrt(squares[_topicsOfMarks[place]]);
        Example[] inTurn = [.. examples.OrderBy(static example => example.Turn)];
        var scores = new float[_topics.Count];
        for (var round = 0; round < Rounds; round++)
            foreach (var (topic, marks, _) in inTurn)
            {
                Array.Clear(scores);
                Score(scores, marks, unknown: 0);
                var own = scores[topic];
                scores[topic] = 0;
                var rival = 0;
                for (var other = 1; other < scores.Length; other++)
                    if (scores[other] > scores[rival])
                        rival = other;
                var change = (scores[rival] + Margin - own) * Correction;
                if (change <= 0)
                    continue;
                Correct(marks, topic, change);
                Correct(marks, rival, -change);
            }
    }

    private void Correct(int[] marks, int topic, float change)
    {
        var length = LengthOf(marks, unknown: 0);
        foreach (var mark in marks)
        {
            if (_weights[mark] == 0)
                continue;
            var place = Array.BinarySearch(_topicsOfMarks, _places[mark], _places[mark + 1] - _places[mark], topic);
            if (place >= 0)
                _shares[place] += change * _weights[mark] / length;
        }
    }

    private void Score(float[] scores, int[] marks, int unknown)
    {
        var length = LengthOf(marks, unknown);
        foreach (var mark in marks)
        {
            var weight = _weights[mark] / length;
            if (weight > 0)
                for (var place = _places[mark]; place < _places[mark + 1]; place++)
                    scores[_topicsOfMarks[place]] += _shares[place] * weight;
        }
    }

    // Never 0, though a sentence may have nothing but words that tell nothing.
    private float LengthOf(int[] marks, int unknown)
    {
        var square = 0.01f + unknown * WeightOfUnknown * WeightOfUnknown;
        foreach (var mark in marks)
            square += _weights[mark] * _weights[mark];
        return MathF.Sqrt(square);
    }

    private readonly record struct Example(int Topic, int[] Marks, int Turn);
}
