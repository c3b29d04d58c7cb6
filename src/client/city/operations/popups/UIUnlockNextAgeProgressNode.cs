namespace Verdanth;

/// <summary>One level of the temple on the way to the next age: reached, next, or still far.</summary>
public sealed class UIUnlockNextAgeProgressNode : UIWidget
{
    [Required]
    private Picture _disc;

    [Required]
    private Label _level;

    private Color _filledColor,
        _targetColor,
        _blankColor;

    public void SetData(int level, int reached)
    {
        _level.Text = level.ToString();
        _disc.Color = (level - reached) switch
        {
            <= 0 => _filledColor,
            1 => _targetColor,
            _ => _blankColor,
        };
    }
}
