using System.Numerics;

namespace Engine;

/// <summary>One finger, or the mouse with its left button. Points are pixels from the lower left.</summary>
public sealed class Finger(int index)
{
    /// <summary>Stays the same while the finger is down; the mouse is 0.</summary>
    public int Index { get; } = index;

    public bool IsDown { get; internal set; }

    public Vector2 Point { get; set; }

    /// <summary>When it came to its point, went down or up: real seconds since the start, often between two frames.</summary>
    public double Time { get; internal set; }

    /// <summary>Where it went down.</summary>
    public Vector2 Start { get; set; }

    /// <summary>How far it came since the last move.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>It went down on a canvas: the map leaves it alone.</summary>
    public bool BeganOverUi { get; internal set; }

    /// <summary>The clicks in quick succession on one object, this one included.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>So soon after a click that it may be meant for what stood there then.</summary>
    public bool FollowsClick => GameClock.RealTime - LastClick <= Fingers.ClickPause;

    public bool IsDragging => Drag.IsDragging;

    /// <summary>This press will not end in a click.</summary>
    public void DropClick() => Press.MayClick = false;

    internal (SceneObject? Taker, SceneObject? Clicked, bool MayClick) Press;
    internal (SceneObject? Taker, bool IsDragging) Drag;

    // The object's id: a dead one would keep all that was around it.
    internal int LastClicked;
    internal double LastClick = double.NegativeInfinity;
    internal long ChangedIn = -1;
}
