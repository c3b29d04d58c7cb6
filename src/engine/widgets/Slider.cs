using System.Numerics;

namespace Engine;

/// <summary>
/// A value within a range, set by hand or shown as a bar. Set the range before the value, which is otherwise kept within the old range.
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

    /// <summary>Whether the value is rounded to a whole number.</summary>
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

    /// <summary>The value as a fraction of the range, from 0 to 1; 0 when the range is empty.</summary>
    public double Part => _most > _least ? (_value - _least) / (_most - _least) : 0;

    /// <summary>Whether the slider runs upwards instead of to the right.</summary>
    public bool Vertical
    {
        get => _vertical;
        set
        {
            _vertical = value;
            Show();
        }
    }

    /// <summary>Whether the player cannot change the value, as in a progress bar.</summary>
    public bool ReadOnly { get; set; }

    /// <summary>
    /// The bar that grows with the value. Its anchors are changed, or the `Amount` of its picture if that can be shown in part.
    /// </summary>
    public SceneObject? Fill { get; set; }

    /// <summary>The knob, which is placed at the value.</summary>
    public SceneObject? Knob { get; set; }

    /// <summary>Raised when the value has changed, by hand or by code.</summary>
    public Signal<double> Changed { get; } = new();

    /// <summary>Raised with the value when the player presses the slider, before anything moves.</summary>
    public Signal<double> Pressed { get; } = new();

    /// <summary>Raised with the value when the player lets go.</summary>
    public Signal<double> Released { get; } = new();

    /// <summary>Sets the value without raising `Changed`.</summary>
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

    // Sets the value by the finger's place on the knob's parent, which may be narrower than the slider.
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
