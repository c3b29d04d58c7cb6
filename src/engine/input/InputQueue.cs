using System.Numerics;

namespace Engine;

public enum RawInputKind : byte
{
    /// <summary>The pointer is at `Point`.</summary>
    Move,

    /// <summary>A button went down at `Point`.</summary>
    Down,
    Up,

    /// <summary>`Point` is where the pointer is, `Amount` the turns: x to the right, y away from the player.</summary>
    Wheel,
    KeyDown,

    /// <summary>A held key repeats itself.</summary>
    KeyRepeat,
    KeyUp,

    /// <summary>A character was typed, of whatever keyboard.</summary>
    Text,
}

/// <summary>One thing that the player did. Points are pixels from the lower left.</summary>
public readonly record struct RawInput(RawInputKind Kind)
{
    public Vector2 Point { get; init; }
    public Vector2 Amount { get; init; }

    /// <summary>0 is the left one, 1 the right one, 2 the wheel.</summary>
    public int Button { get; init; }

    /// <summary>Which of several fingers; the mouse is 0.</summary>
    public int Finger { get; init; }

    public Key Key { get; init; }

    /// <summary>A Unicode code point.</summary>
    public int Character { get; init; }

    /// <summary>When it happened, in real seconds since the start; null means in the frame that reads it.</summary>
    public double? Time { get; init; }
}

/// <summary>
/// What the player did since it was last asked, in order. The window fills it, and so do tests; nothing is lost when several things happen
/// in one frame.
/// </summary>
public sealed class InputQueue : RuntimePart
{
    private readonly Queue<RawInput> _waiting = new();

    public static InputQueue Current => Runtime.Part<InputQueue>();

    /// <summary>When the player last did anything, in real seconds since the start.</summary>
    public double LastAt { get; private set; }

    public void Add(in RawInput input)
    {
        LastAt = GameClock.RealTime;
        _waiting.Enqueue(input);
    }

    public bool TryTake(out RawInput input) => _waiting.TryDequeue(out input);

    /// <summary>All that wait, in order.</summary>
    public IEnumerable<RawInput> Waiting => _waiting;

    /// <summary>The next one, left where it is.</summary>
    public bool TryPeek(out RawInput input) => _waiting.TryPeek(out input);
}
