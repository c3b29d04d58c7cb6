using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Clouds that close over the screen from both sides while another scene takes the last one's place, and part again before it.</summary>
public sealed class CloudCurtain : Component
{
    private const float CloseSeconds = 0.45f;
    private const float OpenSeconds = 0.65f;

    // Real seconds in which nobody asks what the clouds are waiting for.
    private const double QuickEnough = 1;

    // The clouds do not set off together: the last one has so much of the way left when the first arrives.
    private const float Lag = 0.35f;

    // Of the screen's width: how far a cloud is moved aside.
    private const float Aside = 1.15f;

    // Points that each cloud drifts to and fro, and turns of that in ten seconds.
    private const float Drift = 24;
    private const float Turns = 2.2f;

    // Of the clouds by night, and of the mist between them. Until then they have the colour of the hour's light, a little dustier in the evening.
    private static readonly Color ByNight = Color.Parse("#4c5c94");
    private static readonly Color Dust = Color.Parse("#f4ecd8");

    // The screen that the clouds' places are made for.
    private const float Width = 1280;

    /// <summary>Closes the gaps between them.</summary>
    [Required]
    private AlphaGroup _mist = null!;

    /// <summary>All that the mist consists of.</summary>
    [Required]
    private Picture _haze = null!;

    [Required]
    private SceneObject _clouds = null!;

    /// <summary>Tells whoever waits for long that it goes on.</summary>
    [Required]
    private SceneObject _sign = null!;

    private Vector3[] _places = [];
    private float _cover;
    private Color _colour = Color.White;

    // Counts the orders to close and to part: the latest one moves the clouds.
    private int _order;
    private Color _hazeByDay;

    /// <summary>From 0, when nothing is seen of it, to 1, when nothing is seen behind it.</summary>
    public float Cover
    {
        get => _cover;
        set
        {
            _cover = value;
            Place();
        }
    }

    protected override void OnCreated()
    {
        _places = [.. _clouds.Children.Select(static cloud => cloud.LocalPosition)];
        _hazeByDay = _haze.Color;
        Place();
    }

    // Even where the next scene takes its time, the sky is alive.
    protected override void OnFrame()
    {
        if (_cover > 0)
            Place();
        _sign.Active = _cover == 1 && Runtime.Part<Wholly>().CountSeconds() > QuickEnough;
    }

    public async Task Close(CancellationToken token)
    {
        var order = ++_order;
        while (_cover < 1 && order == _order)
        {
            await Wait.NextFrame(token);
            Cover = MathF.Min(_cover + Step / CloseSeconds, 1);
        }
    }

    /// <summary>Opens once what lies behind it can be drawn without gaps.</summary>
    public async Task Open(CancellationToken token)
    {
        await AwaitView(token);
        await OpenTo(0, token);
    }

    /// <summary>
    /// Done as soon as what lies behind it has been drawn without gaps, twice, as lists are filled a frame later; and after a while in any case.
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

    /// <summary>Parts until so much of it is left.</summary>
    public async Task OpenTo(float cover, CancellationToken token)
    {
        var order = ++_order;
        while (_cover > cover && order == _order)
        {
            await Wait.NextFrame(token);
            Cover = MathF.Max(_cover - Step / OpenSeconds, cover);
        }
    }

    // A scene that has just been made takes a long frame: the clouds wait for it.
    private static float Step => (float)GameClock.GetEvenDelta(0.05);

    private void Place()
    {
        _clouds.Active = _cover > 0;
        _mist.Alpha = Smooth((_cover - 0.4f) / 0.5f);
        Shine(WorldView.Current);
        var width = Owner.MakeRect().Size.X;
        for (var i = 0; i < _places.Length; i++)
        {
            var late = Lag * i / _places.Length;
            var way = 1 - Smooth((_cover - late) / (1 - Lag));
            var drift = Drift * (float)Math.Sin(GameClock.RealTime * Turns * Math.Tau / 10 + i);
            var place = _places[i] with { X = _places[i].X * width / Width };
            _clouds.Children[i].LocalPosition = place + new Vector3(MathF.Sign(place.X) * way * width * Aside + drift, 0, 0);
        }
    }

    private void Shine(WorldView hour)
    {
        var light = hour.Ambient * Color.Mix(Color.White, Dust, hour.Evening);
        var clouds = Color.Mix(light, ByNight, hour.Night);
        if (clouds == _colour)
            return;
        _colour = clouds;
        _haze.Color = Color.Mix(_hazeByDay * light, ByNight, hour.Night);
        foreach (var cloud in _clouds.Children)
            cloud.Find<Picture>()?.Color = clouds;
    }

    /// <summary>For how long nothing but clouds has been seen. One curtain may take the place of another.</summary>
    private sealed class Wholly : RuntimePart
    {
        private double _since;
        private long _seenIn = long.MinValue;

        /// <summary>To be asked in each frame in which a curtain is closed.</summary>
        public double CountSeconds()
        {
            if (_seenIn < GameClock.Frame - 1)
                _since = GameClock.RealTime;
            _seenIn = GameClock.Frame;
            return GameClock.RealTime - _since;
        }
    }

    private static float Smooth(float part)
    {
        var within = Math.Clamp(part, 0, 1);
        return within * within * (3 - 2 * within);
    }
}
