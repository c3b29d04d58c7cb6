namespace Verdanth;

/// <summary>One amount in the resource bar. Its number counts up once the flying icons of what the player gained have arrived.</summary>
public sealed class UIResourceSlot : UIStuffIcon
{
    // From this amount on, the number is shortened. Below it, there is room for all digits, so that small gains can be seen.
    private const long LeastShortened = 10_000;

    private readonly CountingNumber _counting = new(seconds: 1);

    // Shown when a click leads to more of this.
    private SceneObject? _plus;
    private string _command = "";

    /// <summary>The command for `ShortcutManager` that a click starts; empty for none.</summary>
    public string Command
    {
        get => _command;
        set
        {
            _command = value;
            _plus.SetActiveSafe(value.Length > 0);
        }
    }

    /// <summary>Shows the amount at once. If the number is still counting, it counts on to this amount instead.</summary>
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

    public override string AmountString() => Amount < LeastShortened ? base.AmountString() : Amount.ToCurrencyFormat(roundUp: false);

    private void Show(long shown) => UpdateAmount(shown, bApply: true);
}
