using DataCenter;

namespace Verdanth;

/// <summary>Shows a slider's value beside it: the name of its step if it has named steps, else a percentage.</summary>
public sealed class UISliderValue : Component
{
    [Required]
    private Slider _slider;

    [Required]
    private Label _label;

    // Ids of the steps' texts, from the lowest step.
    [RowOf("StringUI")]
    private List<string> _names = [];

    protected override void OnCreated()
    {
        _slider.Changed.Listen(Life, Show);
        Show(_slider.Value);
    }

    private void Show(double value)
    {
        var step = (int)(value - _slider.Least);
        _label.Text = step < _names.Count ? StringTable.GetUIString(_names[step]) ?? "" : $"{Math.Round(_slider.Part * 100)}%";
    }
}
