using System.Numerics;

namespace Engine;

public enum RawInputKind : byte
{
    /// <summary>The pointer moved to `Point`.</summary>
    Move,

    /// <summary>A mouse button or a finger went down at `Point`.</summary>
    Down,
    Up,

    /// <summary>The wheel turned by `Amount`, x to the right and y away from the player, while the pointer was at `Point`.</summary>
    Wheel,
    KeyDown,

    /// <summary>A key that is held down repeats.</summary>
    KeyRepeat,
    KeyUp,

    /// <summary>A character was typed, on whatever keyboard.</summary>
    Text,
}

/// <summary>One input of the player. Points are in pixels from the screen's lower left corner.</summary>
public readonly record struct RawInput(RawInputKind Kind)
{
    public Vector2 Point { get; init; }
    public Vector2 Amount { get; init; }

    /// <summary>The mouse button: 0 is the left one, 1 the right one, 2 the wheel.</summary>
    public int Button { get; init; }

    /// <summary>The finger's number; the mouse is 0.</summary>
    public int Finger { get; init; }

    public Key Key { get; init; }

    /// <summary>A Unicode code point.</summary>
    public int Character { get; init; }

    /// <summary>When the input happened, in real seconds since the start; null stands for the frame that reads it.</summary>
    public double? Time { get; init; }
}

/// <summary>
/// The player's input, in order, until `Fingers` reads it. The window adds it, and so do tests. Nothing is lost when several things happen
/// in one frame.
/// </summary>
public sealed class InputQueue : RuntimePart
{
    private readonly Queue<RawInput> _waiting = new();

    public static InputQueue Current => Runtime.Part<InputQueue>();

    /// <summary>When the last input was added, in real seconds since the start.</summary>
    public double LastAt { get; private set; }

    public void Add(in RawInput input)
    {
        LastAt = GameClock.RealTime;
        _waiting.Enqueue(input);
    }

    public bool TryTake(out RawInput input) => _waiting.TryDequeue(out input);

    /// <summary>All input that was not read yet, in order.</summary>
    public IEnumerable<RawInput> Waiting => _waiting;

    /// <summary>Returns the next input without removing it.</summary>
    public bool TryPeek(out RawInput input) => _waiting.TryPeek(out input);
}
