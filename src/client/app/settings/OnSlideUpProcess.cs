namespace Verdanth;

/// <summary>Reports a slider's option to the platform when the player releases the slider, not each time its value changes.</summary>
public sealed class OnSlideUpProcess : Component
{
    [Required]
    private string _logType = "";

    [Required]
    private Slider _targetSlider;

    protected override void OnCreated()
    {
        _targetSlider.Pressed.Listen(Life, static value => Options.CachedForBwLog = (float)value);
        _targetSlider.Released.Listen(
            Life,
            value => Options.SendBwLog(true, _logType, Options.CachedForBwLog.ToString(), ((float)value).ToString())
        );
    }
}
