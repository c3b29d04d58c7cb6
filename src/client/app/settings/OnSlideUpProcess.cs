using Engine;

namespace Verdanth;

/// <summary>Tells the platform of a slider's option once the player lets go, not at every step on the way.</summary>
public sealed class OnSlideUpProcess : Component
{
    [Required]
    private string _logType = "";

    [Required]
    private Slider _targetSlider = null!;

    protected override void OnCreated()
    {
        _targetSlider.Pressed.Listen(Life, static value => Options.CachedForBwLog = (float)value);
        _targetSlider.Released.Listen(
            Life,
            value => Options.SendBwLog(true, _logType, Options.CachedForBwLog.ToString(), ((float)value).ToString())
        );
    }
}
