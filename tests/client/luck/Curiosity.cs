namespace Verdanth.Luck;

/// <summary>Chooses what was seldom tried, in windows that were seldom used, and what has led to such things.</summary>
internal sealed class Curiosity(Random random)
{
    /// <summary>Something to do, and the window in which it is done.</summary>
    public readonly record struct Choice(string Window, string Name);

    // What a choice inherits of the best one that it has led to.
    private const double Inherited = 0.75;

    // After so many tries in a window, all that is left in it is half as interesting.
    private const double Boredom = 25;

    private readonly Dictionary<Choice, (int Times, double Beyond)> _known = [];
    private readonly Dictionary<string, int> _triesIn = [];

    public T Choose<T>(IReadOnlyList<T> things, Func<T, Choice> choiceOf, Func<T, double> favour)
    {
        var weights = things.Select(one => favour(one) * Math.Pow(PromiseOf(choiceOf(one)), 3)).ToList();
        var left = random.NextDouble() * weights.Sum();
        for (var i = 0; i < things.Count; i++)
        {
            left -= weights[i];
            if (left < 0)
                return things[i];
        }
        return things[^1];
    }

    /// <summary>After a choice was tried, with those that it has brought to light.</summary>
    public void Learn(Choice tried, IEnumerable<Choice> appeared)
    {
        _triesIn[tried.Window] = _triesIn.GetValueOrDefault(tried.Window) + 1;
        _known[tried] = (_known.GetValueOrDefault(tried).Times + 1, appeared.Select(PromiseOf).DefaultIfEmpty().Max());
    }

    /// <summary>From 1 for a window that was never used, down towards 0.</summary>
    public double InterestIn(string window) => 1 / Math.Sqrt(1 + 3 * _triesIn.GetValueOrDefault(window) / Boredom);

    private double PromiseOf(Choice choice)
    {
        var interest = InterestIn(choice.Window);
        return _known.TryGetValue(choice, out var known)
            ? Math.Max(0.4 * interest / Math.Sqrt(known.Times), Inherited * known.Beyond)
            : interest;
    }
}
