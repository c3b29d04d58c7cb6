using Engine;

namespace Verdanth;

/// One chip of the resource bar: a new amount is counted up to.
public sealed class UIResourceSlot : UIStuffIcon
{
    private const double CountSeconds = 0.4;

    private readonly TweenSlot _counting = new();

    // Says that a tap leads to more of it.
    private SceneObject? _plus;
    private string _command = "";

    /// Where a tap leads; empty for nowhere.
    public string Command
    {
        get => _command;
        set
        {
            _command = value;
            _plus.SetActiveSafe(value.Length > 0);
        }
    }

    public void CountTo(long amount)
    {
        var from = Amount;
        _counting.Kill();
        if (from == amount) return;
        if (!IsActive) UpdateAmount(amount, bApply: true);
        else _counting.Start(() => Tween.Double(_disposables, static () => 0, part => UpdateAmount(from + (long)((amount - from) * part), bApply: true), 1, CountSeconds)).OnEnd(() => UpdateAmount(amount, bApply: true));
    }
}
