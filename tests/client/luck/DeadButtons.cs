using Engine;

namespace Verdanth.Luck;

/// <summary>Finds buttons that nobody listens to, and those that were pressed again and again without any effect.</summary>
internal sealed class DeadButtons
{
    // A button counts as dead after this number of presses without any effect. One is not enough: the tab that is already open does nothing
    // either.
    private const int PressesUntilDead = 6;

    private readonly Dictionary<string, int> _pressesInVain = [];
    private readonly HashSet<string> _working = [];

    /// <summary>The paths of the buttons that were pressed `PressesUntilDead` times and never did anything.</summary>
    public IEnumerable<string> WithoutEffect =>
        _pressesInVain.Where(static one => one.Value >= PressesUntilDead).Select(static one => one.Key);

    /// <summary>Whether a button of an open window looks as if it could be pressed, although no code listens to its click.</summary>
    public static bool IsUnheard(SceneObject one)
    {
        if (one.Find<UIORVEKButton>() is not { CanInteraction: true } button || one.Components.OfType<ITakesClick>().Count() > 1)
            return false;
        for (var above = one; above is not null; above = above.Parent)
            if (above.Find<UIBase>() is { IsClosingOrClosed: true })
                return false;
        return !button.IsHeard;
    }

    public void Note(string path, bool hadEffect)
    {
        if (hadEffect)
        {
            _working.Add(path);
            _pressesInVain.Remove(path);
        }
        else if (!_working.Contains(path))
            _pressesInVain[path] = _pressesInVain.GetValueOrDefault(path) + 1;
    }
}
