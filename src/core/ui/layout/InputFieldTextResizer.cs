namespace Verdanth;

/// <summary>Makes a text field higher when its text needs more room. The field never shrinks again.</summary>
public sealed class InputFieldTextResizer : Component
{
    private TextField? _inputField;

    protected override void OnCreated()
    {
        _inputField ??= Find<TextField>();
        _inputField?.Changed.Listen(Life, OnInputFieldValueChanged);
    }

    public void OnInputFieldValueChanged(string value)
    {
        if (_inputField is not { Label: { } label })
            return;
        var rect = _inputField.Owner.MakeRect();
        var frame = rect.Height - label.Rect.Height;
        var needed = label.Measure(value, label.Rect.Width).Y + frame;
        if (needed > rect.Height)
            rect.Size = rect.Size with { Y = needed };
    }
}
