using DataCenter;

namespace Verdanth;

/// <summary>Shows the state of a fort or a flag in a word, above a bar with its progress or its durability.</summary>
public sealed class UIHoldingStatus : Component
{
    [Required]
    private Picture _icon,
        _fill;

    [Required]
    private Label _state,
        _figure;

    [Required]
    private Slider _bar;

    // Whether the bar's label shows hit points instead of their percentage.
    private bool _showsPoints;

    private Map<EHoldingLook, Sprite> _icons = [],
        _fills = [];

    public void Show(HoldingStatus status)
    {
        var look = status.Look;
        var percent = AllianceExtentions.ToPercent(status.Ratio);
        _icon.Sprite = _icons.Get(look);
        _fill.Sprite = _fills.Get(look);
        _state.Text = StringTable.GetUIString($"AllianceBuildingState_{look}");
        _bar.Value = status.Ratio;
        if (status.IsSite)
            _figure.Text = StringUtil.FormatUI("AllianceBuilding_ProgressPct", percent);
        else if (_showsPoints)
            _figure.Text = $"{((long)status.Hp).ToThousandSeperated()}/{((long)status.MaxHp).ToThousandSeperated()}";
        else
            _figure.Text = StringUtil.FormatUI("AllianceBuilding_HPPct", percent);
    }
}
