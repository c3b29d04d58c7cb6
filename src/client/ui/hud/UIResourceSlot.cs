using Engine;

namespace Verdanth;

/// <summary>One chip of the resource bar: what has flown to it is counted up to.</summary>
public sealed class UIResourceSlot : UIStuffIcon
{
    private readonly CountingNumber _counting = new(seconds: 1);

    // Says that a tap leads to more of it.
    private SceneObject? _plus;
    private string _command = "";

    /// <summary>Where a tap leads; empty for nowhere.</summary>
    public string Command
    {
        get => _command;
        set
        {
            _command = value;
            _plus.SetActiveSafe(value.Length > 0);
        }
    }

    /// <summary>At once, unless the chip is counting: then it counts on to this.</summary>
    public void JumpTo(long amount)
    {
        if (_counting.IsRunning)
            CountTo(amount);
        else
            Show(amount);
    }

    public void CountTo(long amount)
    {
        _counting.Stop();
        if (IsActive && Amount != amount)
            _counting.Run(_disposables, Amount, amount, Show);
        else
            Show(amount);
    }

    private void Show(long shown) => UpdateAmount(shown, bApply: true);
}
