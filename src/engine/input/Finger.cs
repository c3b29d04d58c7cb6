using System.Numerics;

namespace Engine;

/// <summary>One finger, or the mouse with its left button. Points are in pixels from the screen's lower left corner.</summary>
public sealed class Finger(int index)
{
    /// <summary>Stays the same while the finger is down; the mouse has 0.</summary>
    public int Index { get; } = index;

    public bool IsDown { get; internal set; }

    public Vector2 Point { get; set; }

    /// <summary>When the finger last moved, went down or up, in real seconds since the start. Often that was between two frames.</summary>
    public double Time { get; internal set; }

    /// <summary>The point where the finger went down.</summary>
    public Vector2 Start { get; set; }

    /// <summary>How far the finger came in its last move; zero once it is up.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Whether the finger went down on a canvas: the map then ignores it.</summary>
    public bool BeganOverUi { get; internal set; }

    /// <summary>The number of clicks in quick succession on one object, including this one.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>
    /// Whether the previous click was so recent that the player may have aimed this one at what was there before. To be read in `OnDown`:
    /// in `OnClick` it is always true, since this click counts by then.
    /// </summary>
    public bool FollowsClick => GameClock.RealTime - LastClick <= Fingers.ClickPauseSeconds;

    public bool IsDragging => Drag.IsDragging;

    /// <summary>Keeps this press from ending in a click.</summary>
    public void DropClick() => Press.MayClick = false;

    internal (SceneObject? Taker, SceneObject? Clicked, bool MayClick) Press;
    internal (SceneObject? Taker, bool IsDragging) Drag;

    // The clicked object's id. A reference would keep a destroyed object in memory, and all around it.
    internal int LastClicked;
    internal double LastClick = double.NegativeInfinity;
    internal long ChangedIn = -1;
}
