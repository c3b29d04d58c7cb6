/*
 * Makes its bar pictures once, hidden, and starts a sampling loop whenever the component is
 * activated. The loop counts the frames of each interval, queues the rate, and has one bar and the
 * text brought up to date. The queue and the bars hold equally many samples but forget them
 * differently: the queue drops its oldest, while the graph is wiped and fills again from the left.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>Draws the frame rate as a new bar each half second, with the least, the most and the mean of the last 25 seconds.</summary>
public sealed class FPSCounterGraph : Component
{
    private const double SecondsPerBar = 0.5;
    private const int Bars = 50;

    [Required]
    private SceneObject _graph;
    private Label? _counterText;
    private Label? _maxFPSText;
    private Label? _halfFPSText;

    private readonly List<Picture> _bars = [];
    private readonly Queue<int> _fpsBuffer = new();
    private int _highestPossibleFPS;
    private int _lineCount;

    /// <summary>
    /// With a target of 60, a rate from 49 up is green, 31 to 48 is yellow, and 30 or less is red.
    /// </summary>
    public static Color GetColorFromTargetFrame(int fps)
    {
        if (fps > Screen.FrameRate * 0.8)
            return new Color(0, 1, 0);
        return fps > Screen.FrameRate * 0.5 ? new Color(1, 0.92156863f, 0.015686275f) : new Color(1, 0, 0);
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < Bars; i++)
        {
            var bar = new SceneObject($"Line_{i}", _graph, active: false).Add<Picture>();
            bar.Solid = true;
            bar.IsTarget = false;
            _bars.Add(bar);
        }
    }

    protected override void OnActivated()
    {
        // This is the full height of the graph. It is read anew at each activation, before the
        // first bar needs it as a divisor.
        _highestPossibleFPS = Screen.FrameRate;
        _maxFPSText.SetTextSafe($"{_highestPossibleFPS}");
        _halfFPSText.SetTextSafe($"{Math.Round(_highestPossibleFPS / 2.0)}");
        Shown.Run(Sample);
    }

    private async Task Sample(CancellationToken token)
    {
        while (true)
        {
            var (frame, time) = (GameClock.Frame, GameClock.RealTime);
            await Wait.RealSeconds(SecondsPerBar, token);
            // Divides by the time that really passed, as the wait can end late: 31 frames in 0.52
            // seconds give 60, not 62.
            var fps = (int)Math.Round((GameClock.Frame - frame) / (GameClock.RealTime - time));
            if (_fpsBuffer.Count == Bars)
                _fpsBuffer.Dequeue();
            _fpsBuffer.Enqueue(fps);
            DrawGraph(fps);
            RefreshText();
        }
    }

    // Draws a bar for the new sample. When the graph is full, clears it instead.
    private void DrawGraph(int fps)
    {
        if (_lineCount == Bars)
        {
            SceneObjectUtil.DeactivateAllChildren(_graph);
            _lineCount = 0;
            return;
        }
        var bar = _bars[_lineCount];
        // Each bar fills the left half of its fiftieth of the width: bar 10 reaches from 0.20 to
        // 0.21. A rate above the target is cut off at full height.
        var left = (float)_lineCount / Bars;
        bar.Rect.Fill();
        bar.Rect.AnchorMin = new Vector2(left, 0);
        bar.Rect.AnchorMax = new Vector2(left + 0.5f / Bars, Math.Min(1, (float)fps / _highestPossibleFPS));
        bar.Color = GetColorFromTargetFrame(fps);
        bar.Owner.Active = true;
        _lineCount++;
    }

    /// <summary>
    /// Needs at least one sample, since the least, the most and the mean of an empty queue throw.
    /// The loop therefore queues the rate first.
    /// </summary>
    private void RefreshText()
    {
        var text = $"MIN : {_fpsBuffer.Min()} | MAX : {_fpsBuffer.Max()} | AVG : {Math.Round(_fpsBuffer.Average())} ";
        if (CameraManager.IsCreated && CameraManager.Instance is { IsInField: true } camera)
            text += $"\n LOD : {camera.CurrentLod} | distance : {(int)camera.DistanceFromViewPoint}";
        _counterText.SetTextSafe(text);
    }
}
