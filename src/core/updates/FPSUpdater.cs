using R3;

namespace Verdanth;

/// <summary>
/// Compares the frame rate with the highest one that is set, and publishes whether the game is fast, normal or slow once that has lasted
/// for `poorDuration` seconds. From then on, `onSlow` is called at each measurement while the game is slow.
/// </summary>
public sealed class FPSUpdater(Func<float> maxFrameRate, float normalRatio, float poorDuration, Action onSlow) : IDisposable
{
    public enum FPSState
    {
        Fast,
        Normal,
        Slow,
    }

    // Above this part of the highest frame rate, the game is fast.
    private const float FastRatio = 0.8f;

    private ComponentListenerHandleBase? _update;
    private long _lastFrameCount;
    private double _lastTime;
    private FPSState _lastFPSState;
    private double _performanceChangedStartTime;

    /// <summary>The last measured frame rate, in frames a second.</summary>
    [Listed]
    public static int FPS => Runtime.Part<Published>().Rate;

    public static ReactiveProperty<FPSState> FPSStateReactive => Runtime.Part<Published>().State;

    /// <summary>Starts measuring, as a listener of the update group `CheckFPS`.</summary>
    public void Start()
    {
        _lastFrameCount = GameClock.Frame;
        _lastTime = GameClock.RealTime;
        _update = UpdateManager.Instance.Add(UpdaterPresetType.CheckFPS, OnUpdate);
    }

    public void Dispose() => _update?.Clear();

    internal void OnUpdate()
    {
        var now = GameClock.RealTime;
        if (now <= _lastTime)
            return;
        var rate = (int)Math.Round((GameClock.Frame - _lastFrameCount) / (now - _lastTime));
        Runtime.Part<Published>().Rate = rate;
        _lastTime = now;
        _lastFrameCount = GameClock.Frame;

        var ratio = rate / maxFrameRate();
        if (ratio <= 0)
            return;
        var state = ratio switch
        {
            > FastRatio => FPSState.Fast,
            _ when ratio > normalRatio => FPSState.Normal,
            _ => FPSState.Slow,
        };
        if (state != _lastFPSState)
        {
            _lastFPSState = state;
            _performanceChangedStartTime = now;
        }
        else if (now - _performanceChangedStartTime > poorDuration)
        {
            FPSStateReactive.Value = state;
            if (state == FPSState.Slow)
                onSlow();
        }
    }

    private sealed class Published : RuntimePart
    {
        public readonly ReactiveProperty<FPSState> State = new(FPSState.Fast);
        public int Rate;
    }
}
