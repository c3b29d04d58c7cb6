using System.Numerics;

namespace Engine;

/// <summary>
/// A value between two others, set by hand or shown as a bar. Set the range before the value, or the old range clamps it.
/// </summary>
public class Slider : Component, ITakesPress, ITakesDrag
{
    private double _least,
        _most = 1,
        _value;
    private bool _whole,
        _vertical;

    public double Least
    {
        get => _least;
        set
        {
            _least = value;
            Set(_value, loud: true);
        }
    }
    public double Most
    {
        get => _most;
        set
        {
            _most = value;
            Set(_value, loud: true);
        }
    }

    /// <summary>Takes no fractions.</summary>
    public bool Whole
    {
        get => _whole;
        set
        {
            _whole = value;
            Set(_value, loud: true);
        }
    }

    public double Value
    {
        get => _value;
        set => Set(value, loud: true);
    }

    /// <summary>The value as a part of the range; an empty range shows an empty bar.</summary>
    public double Part => _most > _least ? (_value - _least) / (_most - _least) : 0;

    /// <summary>Runs upwards instead of to the right.</summary>
    public bool Vertical
    {
        get => _vertical;
        set
        {
            _vertical = value;
            Show();
        }
    }

    /// <summary>Only shows its value: a progress bar.</summary>
    public bool ReadOnly { get; set; }

    /// <summary>Grows with the value: its anchors, or a picture's `Amount` where the picture fills in some direction.</summary>
    public SceneObject? Fill { get; set; }

    /// <summary>Stands at the value.</summary>
    public SceneObject? Knob { get; set; }

    /// <summary>Only with a real change, by hand or by code.</summary>
    public Signal<double> Changed { get; } = new();

    /// <summary>The player takes hold: tells the value before anything moves.</summary>
    public Signal<double> Pressed { get; } = new();

    /// <summary>The player let go.</summary>
    public Signal<double> Released { get; } = new();

    /// <summary>Raises no signal.</summary>
    public void SetQuietly(double value) => Set(value, loud: false);

    internal override void Woken() => Show();

    private void Set(double value, bool loud)
    {
        if (double.IsNaN(value))
            value = _least;
        value = Math.Clamp(value, _least, Math.Max(_least, _most));
        if (_whole)
            value = Math.Round(value, MidpointRounding.AwayFromZero);
        var changed = value != _value;
        _value = value;
        Show();
        if (changed && loud)
            Changed.Raise(value);
    }

    private void Show()
    {
        var part = (float)Part;
        if (Fill?.MakeRect() is { } fill)
        {
            if (Fill.Find<Picture>() is { Fill: not FillKind.Whole } picture)
                picture.Amount = part;
            else if (_vertical)
                (fill.AnchorMin, fill.AnchorMax) = (fill.AnchorMin with { Y = 0 }, fill.AnchorMax with { Y = part });
            else
                (fill.AnchorMin, fill.AnchorMax) = (fill.AnchorMin with { X = 0 }, fill.AnchorMax with { X = part });
        }
        if (Knob?.MakeRect() is not { } knob)
            return;
        if (_vertical)
            (knob.AnchorMin, knob.AnchorMax) = (knob.AnchorMin with { Y = part }, knob.AnchorMax with { Y = part });
        else
            (knob.AnchorMin, knob.AnchorMax) = (knob.AnchorMin with { X = part }, knob.AnchorMax with { X = part });
    }

    public virtual void OnDown(Finger finger)
    {
        if (!ReadOnly)
            Pressed.Raise(_value);
        Follow(finger);
    }

    public virtual void OnUp(Finger finger)
    {
        if (!ReadOnly)
            Released.Raise(_value);
    }

    public virtual void OnBeginDrag(Finger finger) { }

    public virtual void OnDrag(Finger finger) => Follow(finger);

    public virtual void OnEndDrag(Finger finger) { }

    // The knob runs within its parent, which may be narrower than the slider.
    private void Follow(Finger finger)
    {
        if (ReadOnly)
            return;
        var track = Knob?.Parent?.Rect ?? Owner.MakeRect();
        var area = track.Local;
        var at = (track.FromScreen(finger.Point) - area.Min) / Vector2.Max(Vector2.One, area.Size);
        Value = _least + (_most - _least) * Math.Clamp(_vertical ? at.Y : at.X, 0, 1);
    }
}
