using System.Globalization;
using Engine;

namespace Verdanth;

/// <summary>Shows how much of the new content has arrived.</summary>
public sealed class UIPatchPopup : UIBuiltInPopupBase
{
    private Func<double?>? _fetched;

    [Required]
    private Slider _progressSlider = null!;

    [Required]
    private Label _rateText = null!;

    /// <summary>Asked each frame for a part from 0 to 1; null closes this.</summary>
    public void Follow(Func<double?> fetched) => _fetched = fetched;

    protected override void OnFrame()
    {
        if (_fetched is null || IsClosingOrClosed)
            return;
        if (_fetched() is not { } part)
        {
            Close();
            return;
        }
        _progressSlider.Value = part;
        _rateText.Text = string.Create(CultureInfo.InvariantCulture, $"{part * 100:F0}%");
    }
}
