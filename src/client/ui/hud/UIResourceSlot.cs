using Engine;

namespace Verdanth;

/// <summary>One chip of the resource bar: a new amount is counted up to.</summary>
public sealed class UIResourceSlot : UIStuffIcon
{
    private readonly CountingNumber _counting = new();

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

    public void CountTo(long amount)
    {
        _counting.Stop();
        if (Amount == amount)
            return;
        if (IsActive)
            _counting.Run(_disposables, Amount, amount, Show);
        else
            Show(amount);

        void Show(long shown) => UpdateAmount(shown, bApply: true);
    }
}
