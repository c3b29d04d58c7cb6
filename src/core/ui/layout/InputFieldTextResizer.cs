using Engine;

namespace Verdanth;

/// <summary>Lets a text field grow with what is written in it. It never becomes smaller again.</summary>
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
