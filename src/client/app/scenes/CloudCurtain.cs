using System.Numerics;

namespace Verdanth;

/// <summary>Clouds that close over the screen from both sides while one scene replaces another, and then open again.</summary>
public sealed class CloudCurtain : Component
{
    private const float CloseSeconds = 0.45f;
    private const float OpenSeconds = 0.65f;

    // Closed clouds show a waiting sign after this time.
    private const double SignDelaySeconds = 1;

    // The clouds start to close one after another. The last one starts after this part of the closing time.
    private const float LastCloudDelay = 0.35f;

    // How far an open curtain's clouds are from their closed positions, in widths of the screen.
    private const float OpenShift = 1.15f;

    // How far each cloud drifts to either side, in canvas units.
    private const float DriftDistance = 24;

    // How often a cloud drifts to and fro in ten seconds.
    private const float DriftsInTenSeconds = 2.2f;

    // Colour of the clouds and the mist at night. By day they take the colour of the current light.
    private static readonly Color NightColour = Color.Parse("#4c5c94");

    // Tints the clouds a little in the evening.
    private static readonly Color EveningTint = Color.Parse("#f4ecd8");

    // The canvas width for which the template places the clouds.
    private const float Width = 1280;

    // Fills the gaps between the clouds.
    [Required]
    private AlphaGroup _mist;

    // The image of the mist.
    [Required]
    private Picture _haze;

    [Required]
    private SceneObject _clouds;

    // Shown when the clouds stay closed for long, so that the player knows that the game still loads.
    [Required]
    private SceneObject _sign;

    private Vector3[] _places = [];
    private float _cover;
    private Color _colour = Color.White;

    // Number of the latest call that closes or opens the clouds. An earlier call ends when this has changed.
    private int _latestMove;
    private Color _hazeByDay;

    /// <summary>How far the clouds are closed: from 0, when none is on the screen, to 1, when they hide everything.</summary>
    public float Cover
    {
        get => _cover;
        set
        {
            _cover = value;
            MoveClouds();
        }
    }

    protected override void OnCreated()
    {
        _places = [.. _clouds.Children.Select(static cloud => cloud.LocalPosition)];
        _hazeByDay = _haze.Color;
        MoveClouds();
    }

    // Closed clouds keep drifting while the next scene loads.
    protected override void OnFrame()
    {
        if (_cover > 0)
            MoveClouds();
        _sign.Active = _cover == 1 && Runtime.Part<ClosedTime>().CountSeconds() > SignDelaySeconds;
    }

    public async Task Close(CancellationToken token)
    {
        var order = ++_latestMove;
        while (_cover < 1 && order == _latestMove)
        {
            await Wait.NextFrame(token);
            Cover = MathF.Min(_cover + StepSeconds / CloseSeconds, 1);
        }
    }

    /// <summary>Waits until the scene behind the clouds can be drawn without gaps, then opens them.</summary>
    public async Task Open(CancellationToken token)
    {
        await AwaitView(token);
        await OpenTo(0, token);
    }

    /// <summary>
    /// Waits until the scene behind the clouds has been drawn without gaps in two frames in a row, since lists are filled a frame later.
    /// Gives up when `ScenePatience` is over.
    /// </summary>
    public async Task AwaitView(CancellationToken token)
    {
        var patience = new ScenePatience();
        for (var whole = 0; _cover > 0 && whole < 2 && !patience.IsOver; )
        {
            await Wait.NextFrame(token);
            whole = UISceneManager.IsViewWhole ? whole + 1 : 0;
        }
    }

    /// <summary>Opens the clouds until `Cover` has fallen to `cover`.</summary>
    public async Task OpenTo(float cover, CancellationToken token)
    {
        var order = ++_latestMove;
        while (_cover > cover && order == _latestMove)
        {
            await Wait.NextFrame(token);
            Cover = MathF.Max(_cover - StepSeconds / OpenSeconds, cover);
        }
    }

    // Seconds by which the clouds move in this frame. A single long frame, as when a scene has just been made, counts less.
    private static float StepSeconds => (float)GameClock.GetEvenDelta(0.05);

    private void MoveClouds()
    {
        _clouds.Active = _cover > 0;
        _mist.Alpha = Smooth((_cover - 0.4f) / 0.5f);
        UpdateColours(WorldView.Current);
        var width = Owner.MakeRect().Size.X;
        for (var i = 0; i < _places.Length; i++)
        {
            var late = LastCloudDelay * i / _places.Length;
            var way = 1 - Smooth((_cover - late) / (1 - LastCloudDelay));
            var drift = DriftDistance * (float)Math.Sin(GameClock.RealTime * DriftsInTenSeconds * Math.Tau / 10 + i);
            var place = _places[i] with { X = _places[i].X * width / Width };
            _clouds.Children[i].LocalPosition = place + new Vector3(MathF.Sign(place.X) * way * width * OpenShift + drift, 0, 0);
        }
    }

    private void UpdateColours(WorldView hour)
    {
        var light = hour.Ambient * Color.Mix(Color.White, EveningTint, hour.Evening);
        var clouds = Color.Mix(light, NightColour, hour.Night);
        if (clouds == _colour)
            return;
        _colour = clouds;
        _haze.Color = Color.Mix(_hazeByDay * light, NightColour, hour.Night);
        foreach (var cloud in _clouds.Children)
            cloud.Find<Picture>()?.Color = clouds;
    }

    /// <summary>Measures how long clouds have hidden the whole screen. All curtains share it, since one may replace another.</summary>
    private sealed class ClosedTime : RuntimePart
    {
        private double _since;
        private long _lastFrame = long.MinValue;

        /// <summary>
        /// Returns the seconds since the clouds closed. Must be called in each frame in which they are closed: a missed frame begins a new
        /// count.
        /// </summary>
        public double CountSeconds()
        {
            if (_lastFrame < GameClock.Frame - 1)
                _since = GameClock.RealTime;
            _lastFrame = GameClock.Frame;
            return GameClock.RealTime - _since;
        }
    }

    private static float Smooth(float part)
    {
        var within = Math.Clamp(part, 0, 1);
        return within * within * (3 - 2 * within);
    }
}
