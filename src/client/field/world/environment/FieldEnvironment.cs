namespace Verdanth;

/// <summary>
/// Lights the land by the time of day. The time follows the server's clock, so that all players have day and night together.
/// </summary>
public sealed class FieldEnvironment : Component
{
    public enum EDayNNight
    {
        Day,
        Night,
    }

    public enum AmbientColorSampleMode
    {
        None,
        Fixed,
        UsingTime,
    }

    // The light changes slowly, so it is only updated after this time. This saves work.
    private const double SecondsBetweenUpdates = 1;

    // While `Daylight` asks for it, the land is lit as by day even at night. These are the seconds in which the light changes to day, and
    // afterwards back to night.
    private const float SecondsToDaylight = 1;
    private const float SecondsFromDaylight = 8;

    // The farther away the camera is, the less the night darkens the land. The darkness changes in this many steps.
    private const int NightSteps = 16;

    private double _nextUpdate,
        _lastUpdate;

    // How far the night has been replaced by daylight, from 0 to 1. It becomes 1 while `Daylight.IsKept` is true.
    private float _daylight;

    // How strongly the night darkens the land at the camera's present distance, from 0 to 1.
    private float _night = 1;

    public AmbientColorSampleMode SampleMode { get; set; } = AmbientColorSampleMode.UsingTime;

    /// <summary>
    /// The position in the day's cycle for the mode `Fixed`, from 0 to 1. Sunrise, day, sunset and night take a quarter each.
    /// </summary>
    public float FixedSampleValue { get; set; }

    /// <summary>
    /// The hour on the server's clock from which the cycles of day and night are counted. Each cycle begins with a sunrise.
    /// </summary>
    public int DayStart { get; set; }

    public int SunriseSec { get; set; }
    public int DaySec { get; set; }
    public int SunsetSec { get; set; }
    public int NightSec { get; set; }

    /// <summary>The light's colour by the position in the day's cycle, from 0 to 1.</summary>
    public ColorRamp AmbientColorGradient { get; set; } = new((0, Color.White));

    /// <summary>How strongly lamps and windows shine, by the position in the day's cycle.</summary>
    public Curve EmissiveCurve { get; set; } = new(new CurveKey(0, 0));

    /// <summary>
    /// How strongly the night darkens the land, by the camera's distance. From far away the map stays lighter, so that it can be read.
    /// </summary>
    public Curve NightByDistance { get; set; } = Curve.Lines((0, 1));

    public EDayNNight NowDayNNight { get; private set; }

    /// <summary>
    /// Raised with `Day` when the sun begins to rise, and with `Night` when it has set. Also raised when `Daylight` has ended the night
    /// early, or lets it return.
    /// </summary>
    public Signal<EDayNNight> CurrentTime { get; } = new();

    protected override void OnCreated() => CurrentTime.Listen(Life, static time => SoundManager.Instance.OnDayChanged(time));

    protected override void OnFrame()
    {
        if (Daylight.Current.TakeLogin())
            _nextUpdate = 0;
        var wanted = Daylight.Current.IsKept ? 1 : 0;
        var night = CameraManager.IsCreated ? NightByDistance.At(CameraManager.Instance.DistanceFromViewPoint) : 1;
        night = MathF.Round(night * NightSteps) / NightSteps;
        var isFading = _daylight != wanted || night != _night;
        if (GameClock.RealTime < _nextUpdate && !isFading)
            return;
        _night = night;
        var step = (float)(GameClock.RealTime - _lastUpdate);
        var isFirst = _nextUpdate == 0;
        (_lastUpdate, _nextUpdate) = (GameClock.RealTime, GameClock.RealTime + SecondsBetweenUpdates);
        _daylight = isFirst ? wanted : Math.Clamp(wanted, _daylight - step / SecondsFromDaylight, _daylight + step / SecondsToDaylight);
        Light();
    }

    private void Light()
    {
        var view = WorldView.Current;
        if (SampleMode == AmbientColorSampleMode.None)
        {
            (view.Ambient, view.Glow) = (Color.White, 0);
            return;
        }
        var isFixed = SampleMode == AmbientColorSampleMode.Fixed;
        var place = isFixed ? FixedSampleValue : PlaceAt(TimeUtil.Now);
        var daylight = 1 - _night * (isFixed ? 1 : 1 - _daylight);
        view.Ambient = Color.Mix(AmbientColorGradient.At(place), Color.White, daylight);
        view.Glow = EmissiveCurve.At(place) * (1 - daylight);
    }

    protected override void OnDeactivated() => (WorldView.Current.Ambient, WorldView.Current.Glow) = (Color.White, 0);

    /// <summary>Returns the position in the day's cycle, from 0 to 1, and updates `NowDayNNight`.</summary>
    public float PlaceAt(DateTime now)
    {
        var whole = SunriseSec + DaySec + SunsetSec + NightSec;
        if (whole <= 0)
            return 0;
        var passed = (now.TimeOfDay.TotalSeconds + (double)now.Date.Ticks / TimeSpan.TicksPerSecond - DayStart * 3600.0) % whole;
        ReadOnlySpan<int> parts = [SunriseSec, DaySec, SunsetSec, NightSec];
        var part = 0;
        while (part < 3 && passed >= parts[part])
            passed -= parts[part++];
        if (part < 2 || _daylight == 1)
            Change(EDayNNight.Day);
        else if (part == 3)
            Change(EDayNNight.Night);
        return 0.25f * (part + (float)(passed / parts[part]));
    }

    private void Change(EDayNNight time)
    {
        if (NowDayNNight == time)
            return;
        NowDayNNight = time;
        CurrentTime.Raise(time);
    }
}
