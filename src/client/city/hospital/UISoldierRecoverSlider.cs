/*
 * Estimates healing from the clock: SetData stores a time span and an amount, and OnFrame turns
 * the elapsed share into the slider position and the healed count.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A row for one kind of soldiers in the running healing job: how many of them are healed by now.</summary>
public sealed class UISoldierRecoverSlider : UIWidget
{
    [Required]
    private UIStuffIconSoldier _uISoldierStuff;

    [Required]
    private Label _txtmSoldierName;

    [Required]
    private Label _txtmValue;

    [Required]
    private Slider _slider;

    private DateTime _startTime,
        _endTime;
    /// <summary>
    /// SetData sets _shown to -1, which no count equals, so the text is written even for zero.
    /// </summary>
    private long _count,
        _shown;

    public void SetData(DataCenter.Soldier.DataNode soldier, DateTime start, DateTime end, long count)
    {
        (_startTime, _endTime, _count, _shown) = (start, end, count, -1);
        _uISoldierStuff.SetDataBySoldier(soldier, count).ShowAmount = false;
        _uISoldierStuff.Apply();
        _txtmSoldierName.Text = StringTable.GetUnitNameString(soldier.Id);
        OnFrame();
    }

    protected override void OnFrame()
    {
        var now = TimeUtil.Now;
        // 30 seconds into a span of 120 gives 0.25. Before the start it is 0; an empty span counts
        // as finished, which avoids dividing by zero.
        var part = now >= _endTime || _endTime <= _startTime ? 1 : Math.Max(0, (now - _startTime) / (_endTime - _startTime));
        _slider.Value = part;
        // The cast drops fractions: 0.25 of 10 shows 2.
        var healed = (long)(part * _count);
        if (healed == _shown)
            return;
        _shown = healed;
        _txtmValue.Text = $"{healed.ToThousandSeperated()} / {_count.ToThousandSeperated()}";
    }
}
