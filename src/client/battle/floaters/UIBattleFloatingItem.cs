namespace Verdanth;

/// <summary>One word that rises over a fight, such as the name of a buff.</summary>
public sealed class UIBattleFloatingItem : UIBase
{
    [Required]
    private Label _text;

    [Required]
    private TweenPlayer _rises;

    [Required]
    private Picture _row;

    /// <summary>The width of the word, in canvas units.</summary>
    public float Width => _row.Owner.MakeRect().Size.X;

    /// <summary>Shows the word, and closes it after the time that the table sets for its category.</summary>
    public void SetData(BattleFloatingUIData floater)
    {
        _text.Text = floater.Text;
        _rises.Rewind();
        _rises.Play().Forget();
        Util.DelayedCall(() => Close(), floater.Node.Duration).EndWith(_disposables);
    }
}
