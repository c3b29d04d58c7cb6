using Engine;

namespace Verdanth;

/// <summary>One line of a panel: what is told on the left, its value on the right. A line without a value is not shown.</summary>
public sealed class FieldFact : Component
{
    [Required]
    private Picture _icon = null!;

    [Required]
    private UIORVEKText _what = null!,
        _value = null!;

    public void Show(string? what, string? value)
    {
        _what.Text = what ?? "";
        Show(value);
    }

    /// <summary>In place of the picture that the template has.</summary>
    public void ShowIcon(Sprite? icon) => _icon.Sprite = icon;

    public void Show(string? value)
    {
        Owner.Active = value is not null;
        _value.Text = value ?? "";
    }

    /// <summary>The line's value is bound to a time in its template.</summary>
    public void CountDown(DateTime? end)
    {
        Owner.Active = end is not null;
        if (end is { } time)
            _value.SetTime(time);
    }
}
