using System.Numerics;
using Raylib_cs;

namespace Engine;

/// <summary>Reads from the window library what the player did, and queues it in order.</summary>
internal sealed class InputReader : IDisposable
{
    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    private readonly List<KeyboardKey> _down = [];

    // Control and Shift keys that were released since the last poll, but are not queued as released yet.
    private readonly List<Key> _releasedModifiers = [];

    // For each button, presses that the system has counted and the library has not reported; below 0, the other way round.
    private readonly int[] _unreported = new int[ClickCounter.Buttons];
    private readonly ClickCounter? _counter = ClickCounter.Open();
    private KeyPortions? _keys;
    private bool _hasLooked,
        _isFullScreenAsked;
    private Vector2 _pointer = new(-1, -1);

    /// <summary>Whether the player wants to close the window. The library forgets that at its next poll.</summary>
    public bool CloseAsked { get; private set; }

    /// <summary>Whether the player has pressed F11 since the last call.</summary>
    public bool TakeFullScreen()
    {
        var isAsked = _isFullScreenAsked;
        _isFullScreenAsked = false;
        return isAsked;
    }

    public void Read(InputQueue queue)
    {
        if (!_hasLooked)
            (_keys, _hasLooked) = (KeyPortions.Open(), true);
        bool isMoreTyped;
        do
        {
            isMoreTyped = _keys?.Prepare() ?? false;
            Look(queue);
        } while (isMoreTyped);
    }

    private void Look(InputQueue queue)
    {
        // Counted before the poll, so that every counted press has reached the window too.
        _counter?.Count();
        Raylib.PollInputEvents();
        CloseAsked |= Raylib.WindowShouldClose();

        var now = GameClock.MomentTime;
        var position = Raylib.GetMousePosition();
        var point = new Vector2(position.X, Raylib.GetScreenHeight() - position.Y);
        if (point != _pointer)
            queue.Add(new RawInput(RawInputKind.Move) { Point = point, Time = now });
        _pointer = point;
        for (var button = 0; button < Buttons.Length; button++)
            ReadButton(queue, button, point, now);
        var wheel = Raylib.GetMouseWheelMoveV();
        wheel.Y += LostNotches(wheel.Y);
        if (wheel != Vector2.Zero)
            queue.Add(new RawInput(RawInputKind.Wheel) { Point = point, Amount = wheel });
        ReadKeys(queue);
    }

    private void ReadButton(InputQueue queue, int button, Vector2 point, double now)
    {
        var pressed = (bool)Raylib.IsMouseButtonPressed(Buttons[button]);
        for (var lost = LostPresses(button, pressed); lost > 0; lost--)
        {
            var held = Raylib.IsMouseButtonDown(Buttons[button]) && !pressed;
            queue.Add(
                new RawInput(held ? RawInputKind.Up : RawInputKind.Down)
                {
                    Point = point,
                    Button = button,
                    Time = now,
                }
            );
            queue.Add(
                new RawInput(held ? RawInputKind.Down : RawInputKind.Up)
                {
                    Point = point,
                    Button = button,
                    Time = now,
                }
            );
        }
        if (pressed)
            queue.Add(
                new RawInput(RawInputKind.Down)
                {
                    Point = point,
                    Button = button,
                    Time = now,
                }
            );
        if (Raylib.IsMouseButtonReleased(Buttons[button]))
            queue.Add(
                new RawInput(RawInputKind.Up)
                {
                    Point = point,
                    Button = button,
                    Time = now,
                }
            );
    }

    // Returns the wheel's notches that the library has missed. Of several between two polls, it reports only the last one.
    private int LostNotches(float told) =>
        _counter is { CountsWheel: true }
            ? Math.Max(0, LostPresses(ClickCounter.WheelAway, told > 0)) - Math.Max(0, LostPresses(ClickCounter.WheelNearer, told < 0))
            : 0;

    // Returns the presses of a button that the library has missed. It knows only the button's last state, so it misses a press and release
    // between two polls. The system counts every press. The two numbers may differ for one poll; a difference that lasts longer is a missed
    // click.
    private int LostPresses(int button, bool pressed)
    {
        if (_counter is null)
            return 0;
        var before = _unreported[button];
        var now = before + _counter.Take(button) - (pressed ? 1 : 0);
        var lasting = Math.Sign(before) == Math.Sign(now) ? Math.Sign(now) * Math.Min(Math.Abs(before), Math.Abs(now)) : 0;
        _unreported[button] = now - lasting;
        return Raylib.IsCursorOnScreen() && Raylib.IsWindowFocused() ? lasting : 0;
    }

    // Queues the keys. The library reports which keys went down, and which are down now, but not in which order they were released.
    private void ReadKeys(InputQueue queue)
    {
        for (var i = _down.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_down[i]))
                queue.Add(new RawInput(RawInputKind.KeyRepeat) { Key = (Key)_down[i] });
            if (Raylib.IsKeyDown(_down[i]))
                continue;
            LetGo(queue, (Key)_down[i]);
            _down.RemoveAt(i);
        }
        for (var code = Raylib.GetKeyPressed(); code != 0; code = Raylib.GetKeyPressed())
        {
            var key = (KeyboardKey)code;
            _isFullScreenAsked |= key == KeyboardKey.F11;
            // Keys and characters come in two queues. Reading them in turn keeps "a, delete" from becoming "delete, a".
            var character = code < 256 || (Key)code is >= Key.Pad0 and <= Key.PadEqual ? Raylib.GetCharPressed() : 0;
            // With Control held, this key would have written nothing. So Control was released before it.
            if (character > 0)
                ReleaseModifiers(queue);
            queue.Add(new RawInput(RawInputKind.KeyDown) { Key = (Key)code });
            if (character > 0)
                queue.Add(new RawInput(RawInputKind.Text) { Character = character });
            if (!Raylib.IsKeyDown(key))
                LetGo(queue, (Key)code);
            else if (!_down.Contains(key))
                _down.Add(key);
        }
        ReleaseModifiers(queue);
        for (var character = Raylib.GetCharPressed(); character > 0; character = Raylib.GetCharPressed())
            queue.Add(new RawInput(RawInputKind.Text) { Character = character });
    }

    // Queues a key's release. Control and Shift are released later, since they were probably held for the keys that follow in the same
    // poll.
    private void LetGo(InputQueue queue, Key key)
    {
        if (key is Key.LeftControl or Key.RightControl or Key.LeftShift or Key.RightShift)
            _releasedModifiers.Add(key);
        else
            queue.Add(new RawInput(RawInputKind.KeyUp) { Key = key });
    }

    private void ReleaseModifiers(InputQueue queue)
    {
        foreach (var key in _releasedModifiers)
            queue.Add(new RawInput(RawInputKind.KeyUp) { Key = key });
        _releasedModifiers.Clear();
    }

    public void Dispose() => _counter?.Dispose();
}
