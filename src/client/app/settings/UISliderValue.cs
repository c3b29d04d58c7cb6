using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Tells a slider's value beside it: by name for one that has a few steps, as a part of the whole for any other.</summary>
public sealed class UISliderValue : Component
{
    [Required]
    private Slider _slider = null!;

    [Required]
    private Label _label = null!;

    /// <summary>Texts of the steps, from the least.</summary>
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
