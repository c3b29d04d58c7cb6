using Engine;

namespace Verdanth;

/// <summary>How much there is of how much there can be, as a bar and in numbers.</summary>
public class UICountSlider : UIBase
{
    private Slider? _slider;
    private Label? _txtmCurCount,
        _txtmMaxCount,
        _txtmTotalCount;

    public void UpdateCount(long cur, long max)
    {
        var (count, most) = (cur.ToThousandSeperated(), max.ToThousandSeperated());
        _txtmCurCount.SetTextSafe(count);
        _txtmMaxCount.SetTextSafe(most);
        _txtmTotalCount.SetTextSafe(max > 0 ? $"{count}/{most}" : count);
        if (!_slider.IsAlive())
            return;
        _slider
            .Fill?.Find<Picture>()
            .SetColorSafe(cur >= max && UIDefaultConfig.TryGetInstance(out var config) ? config.SliderOverChargeColor : Color.White);
        _slider.Value = max > 0 ? (double)cur / max : 0;
    }
}
