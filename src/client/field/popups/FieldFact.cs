namespace Verdanth;

/// <summary>A line in a panel, with a caption on the left and a value on the right. It is hidden when its value is null.</summary>
public sealed class FieldFact : Component
{
    [Required]
    private Picture _icon;

    [Required]
    private UIORVEKText _what,
        _value;

    public void Show(string? what, string? value)
    {
        _what.Text = what;
        Show(value);
    }

    /// <summary>Shows this icon instead of the line's usual one.</summary>
    public void ShowIcon(Sprite? icon) => _icon.Sprite = icon;

    public void Show(string? value)
    {
        Owner.Active = value is not null;
        _value.Text = value;
    }

    /// <summary>Shows the time that is left until `end`; hides the line when it is null.</summary>
    public void CountDown(DateTime? end)
    {
        Owner.Active = end is not null;
        if (end is { } time)
            _value.SetTime(time);
    }
}
