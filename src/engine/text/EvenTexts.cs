namespace Engine;

/// <summary>
/// Keeps texts of one font size and style below its object equally large: when one must be made smaller to fit, the others follow. For rows
/// of buttons, tabs and tiles.
/// </summary>
public sealed class EvenTexts : Component
{
    private readonly Dictionary<Label, float> _needs = [];

    /// <summary>
    /// Records the scale that a label needs to fit, and returns the scale that all labels of its font size and style have now.
    /// </summary>
    internal float Agree(Label label, float need)
    {
        var before = Least(label);
        if (!_needs.ContainsKey(label))
            foreach (var gone in _needs.Keys.Where(static one => one.IsDead).ToList())
                _needs.Remove(gone);
        _needs[label] = need;
        var now = Least(label);
        if (now != before)
            foreach (var other in _needs.Keys)
                if (other != label && IsPeer(other, label))
                    other.Unsettle();
        return now;
    }

    internal void Forget(Label label) => _needs.Remove(label);

    private float Least(Label label)
    {
        var least = 1f;
        foreach (var (other, need) in _needs)
            if (IsPeer(other, label))
                least = Math.Min(least, need);
        return least;
    }

    private static bool IsPeer(Label one, Label other) => one.IsActive && one.FontSize == other.FontSize && one.Style == other.Style;
}
