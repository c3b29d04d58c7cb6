using Engine;
using R3;

namespace Verdanth;

/// Day and night over city and map, by the server's clock: everybody has the same hour.
public sealed class FieldEnvironment : Component
{
    public enum AmbientColorSampleMode { None, Fixed, UsingTime }

    public enum EDayNNight { Day, Night }

    // Finer changes of the light are not to be seen, and each one has everything in the world tinted anew.
    private const float ColourSteps = 64;

    private readonly ReactiveProperty<EDayNNight> _currentTime = new();

    private AmbientColorSampleMode SampleMode = AmbientColorSampleMode.UsingTime;

    /// The place in the cycle for `Fixed`: each quarter is one of sunrise, day, sunset and night.
    private float FixedSampleValue;

    /// The hour at which the sun begins to rise, and how many seconds each part lasts.
    private int DayStart;
    private int SunriseSec, DaySec, SunsetSec, NightSec;

    /// By the place in the cycle, from 0 to 1.
    private ColorRamp? ambientColorGradient;

    public ReadOnlyReactiveProperty<EDayNNight> CurrentTime => _currentTime;

    /// Where a time lies in a cycle that begins at that hour: each part, however many seconds it lasts, is an equal share of 0 to 1.
    public static float GetCyclePosition(DateTime now, int firstHour, params ReadOnlySpan<int> parts)
    {
        var length = 0;
        foreach (var part in parts) length += part;
        if (length <= 0) return 0;
        var seconds = (now.TimeOfDay.TotalSeconds - firstHour * 3600) % length;
        if (seconds < 0) seconds += length;
        for (var part = 0; part < parts.Length; part++)
        {
            if (seconds < parts[part]) return (float)(part + seconds / parts[part]) / parts.Length;
            seconds -= parts[part];
        }
        return 1;
    }

    protected override void OnDeactivated() => WorldView.Current.Ambient = Color.White;

    protected override void OnFrame()
    {
        if (SampleMode == AmbientColorSampleMode.None || ambientColorGradient is null)
        {
            WorldView.Current.Ambient = Color.White;
            return;
        }
        var place = SampleMode == AmbientColorSampleMode.Fixed ? FixedSampleValue : GetCyclePosition(TimeUtil.Now, DayStart, SunriseSec, DaySec, SunsetSec, NightSec);
        _currentTime.Value = place >= 0.75f ? EDayNNight.Night : EDayNNight.Day;
        var colour = ambientColorGradient.At(place);
        WorldView.Current.Ambient = new Color(Step(colour.R), Step(colour.G), Step(colour.B));

        static float Step(float part) => MathF.Round(part * ColourSteps) / ColourSteps;
    }
}
