/*
 * Turns an amount and its maximum into texts with separated thousands and a bar. `UpdateCount`
 * sets the three text properties, whose setters write to their labels, and then colours and fills
 * the bar if there is one. Setting a text property alone leaves the bar as it is.
 */
namespace Verdanth;

/// <summary>Shows an amount and its maximum, as a bar and in numbers.</summary>
public class UICountSlider : UIBase
{
    private Slider? _slider;
    private Label? _txtmCurCount,
        _txtmMaxCount,
        _txtmTotalCount;

    public string CurCount
    {
        get;
        set
        {
            field = value;
            _txtmCurCount.SetTextSafe(value);
        }
    } = "";

    public string MaxCount
    {
        get;
        set
        {
            field = value;
            _txtmMaxCount.SetTextSafe(value);
        }
    } = "";

    public string TotalCount
    {
        get;
        set
        {
            field = value;
            _txtmTotalCount.SetTextSafe(value);
        }
    } = "";

    public void UpdateCount(long cur, long max)
    {
        CurCount = cur.ToThousandSeperated();
        MaxCount = max.ToThousandSeperated();
        // Joins the texts set just above, so it must come after them: 5 of 20 gives "5/20", while
        // 5 with a maximum of 0 gives only "5".
        TotalCount = max > 0 ? $"{CurCount}/{MaxCount}" : CurCount;
        if (!_slider.IsAlive())
            return;
        _slider
            .Fill?.Find<Picture>()
            .SetColorSafe(cur >= max && UIDefaultConfig.TryGetInstance(out var config) ? config.SliderOverChargeColor : Color.White);
        // A maximum of 0 fills the bar and avoids a division by 0. The cast keeps fractions: 5 of
        // 20 gives 0.25, not 0.
        _slider.Value = max > 0 ? (double)cur / max : 1;
    }
}
