using System.Numerics;

namespace Engine;

public enum RawInputKind : byte
{
    /// The pointer is at `Point`.
    Move,
    /// A button went down at `Point`.
    Down,
    Up,
    /// `Point` is where the pointer is, `Amount` the turns: x to the right, y away from the player.
    Wheel,
    KeyDown,
    /// A held key repeats itself.
    KeyRepeat,
    KeyUp,
    /// A character was typed, of whatever keyboard.
    Text,
}

/// One thing that the player did. Points are pixels from the lower left.
public readonly record struct RawInput(RawInputKind Kind)
{
    public Vector2 Point { get; init; }
    public Vector2 Amount { get; init; }

    /// 0 is the left one, 1 the right one, 2 the wheel.
    public int Button { get; init; }

    /// Which of several fingers; the mouse is 0.
    public int Finger { get; init; }

    public Key Key { get; init; }

    /// A Unicode code point.
    public int Character { get; init; }
}

/// What the player did since it was last asked, in order. The window fills it, and so do tests; nothing is lost when several things happen in one frame.
public sealed class InputQueue : RuntimePart
{
    private readonly Queue<RawInput> _waiting = new();

    public static InputQueue Current => Runtime.Part<InputQueue>();

    public int Count => _waiting.Count;

    public void Add(in RawInput input) => _waiting.Enqueue(input);

    public bool TryTake(out RawInput input) => _waiting.TryDequeue(out input);

    /// All that wait, in order.
    public IEnumerable<RawInput> Waiting => _waiting;

    /// The next one, left where it is.
    public bool TryPeek(out RawInput input) => _waiting.TryPeek(out input);
}
