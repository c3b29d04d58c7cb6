namespace Verdanth.Luck;

/// <summary>
/// Chooses what the random player does next. It prefers what was seldom tried, windows that were seldom used, and whatever has led to such
/// things before.
/// </summary>
internal sealed class Curiosity(Random random)
{
    /// <summary>Something that the player can do, and the window in which it is done.</summary>
    public readonly record struct Choice(string Window, string Name);

    // A choice is worth at least this part of the best choice that it has led to.
    private const double InheritedPart = 0.75;

    // After this number of tries in a window, the window is half as interesting as a new one.
    private const double TriesToHalfInterest = 25;

    private readonly Dictionary<Choice, (int Times, double BestFollower)> _known = [];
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

    /// <summary>Remembers that a choice was tried, and the new choices that appeared after it.</summary>
    public void Learn(Choice tried, IEnumerable<Choice> appeared)
    {
        _triesIn[tried.Window] = _triesIn.GetValueOrDefault(tried.Window) + 1;
        _known[tried] = (_known.GetValueOrDefault(tried).Times + 1, appeared.Select(PromiseOf).DefaultIfEmpty().Max());
    }

    /// <summary>How interesting a window is: 1 if it was never used, and less with each try in it.</summary>
    public double InterestIn(string window) => 1 / Math.Sqrt(1 + 3 * _triesIn.GetValueOrDefault(window) / TriesToHalfInterest);

    private double PromiseOf(Choice choice)
    {
        var interest = InterestIn(choice.Window);
        return _known.TryGetValue(choice, out var known)
            ? Math.Max(0.4 * interest / Math.Sqrt(known.Times), InheritedPart * known.BestFollower)
            : interest;
    }
}
