using System.Numerics;

namespace Engine;

/// <summary>
/// Follows the fingers on the screen, and tells components of presses, clicks and drags. `Pressed`, `Moved` and `Released` are raised for
/// every finger, even over the interface.
/// </summary>
public sealed class Fingers : RuntimePart
{
    // The longest time between the clicks of a double click.
    internal const double ClickPauseSeconds = 0.3;

    // How far a finger moves before that counts as a drag.
    private const float DragCentimetres = 0.3f;
    private const float CentimetresToInch = 2.54f;

    private static readonly Action<ITakesPress, Finger> TellDown = static (taker, finger) => taker.OnDown(finger);
    private static readonly Action<ITakesPress, Finger> TellUp = static (taker, finger) => taker.OnUp(finger);
    private static readonly Action<ITakesClick, Finger> TellClick = static (taker, finger) => taker.OnClick(finger);
    private static readonly Action<ITakesDrag, Finger> TellPossible = static (taker, finger) => taker.OnPossibleDrag(finger);
    private static readonly Action<ITakesDrag, Finger> TellBegin = static (taker, finger) => taker.OnBeginDrag(finger);
    private static readonly Action<ITakesDrag, Finger> TellDrag = static (taker, finger) => taker.OnDrag(finger);
    private static readonly Action<ITakesDrag, Finger> TellEnd = static (taker, finger) => taker.OnEndDrag(finger);

    private readonly List<Finger> _fingers = [];
    private readonly Hover _hover = new();
    private readonly Signal<Finger> _pressed = new(),
        _moved = new(),
        _released = new();
    private readonly Signal<WheelTurn> _turned = new();

    // This object while any finger is down, else null, so that `LetGo` can return at once.
    private static Fingers? _holding;

    private static Fingers Current => Runtime.Part<Fingers>();

    public static Signal<Finger> Pressed => Current._pressed;
    public static Signal<Finger> Moved => Current._moved;

    /// <summary>Raised when a finger goes up, or when the window loses the focus.</summary>
    public static Signal<Finger> Released => Current._released;

    /// <summary>Raised when the wheel turns over something that does not scroll.</summary>
    public static Signal<WheelTurn> WheelTurned => Current._turned;

    /// <summary>The mouse, or the finger that touched the screen first, even while it is up.</summary>
    public static Finger First => Current.Of(0);

    /// <summary>All fingers that are down.</summary>
    public static IEnumerable<Finger> AllDown => Current._fingers.Where(finger => finger.IsDown);

    /// <summary>Pixels that a finger may move before that counts as a drag.</summary>
    public static float DragDistance => DragCentimetres / CentimetresToInch * Screen.Density;

    /// <summary>Puts a finger down in the next frame, just as a player would. For tests, like `Move`, `Up` and `Tap`.</summary>
    public static void Down(Vector2 point, int finger = 0) =>
        InputQueue.Current.Add(new RawInput(RawInputKind.Down) { Point = point, Finger = finger });

    public static void Move(Vector2 point, int finger = 0) =>
        InputQueue.Current.Add(new RawInput(RawInputKind.Move) { Point = point, Finger = finger });

    public static void Up(int finger = 0) =>
        InputQueue.Current.Add(new RawInput(RawInputKind.Up) { Point = Current.LastPoint(finger), Finger = finger });

    public static void Tap(Vector2 point)
    {
        Down(point);
        InputQueue.Current.Add(new RawInput(RawInputKind.Up) { Point = point });
    }

    /// <summary>Taps the middle of an object on a canvas, or the point of the screen where an object of the world is seen.</summary>
    public static void Tap(SceneObject target) =>
        Tap(
            target.Rect?.OnScreen.Centre
                ?? Lens.Main?.ToScreen(target.Position)
                ?? throw new InvalidOperationException($"{target.Path} is not in view")
        );

    internal static void Listen() => _ = Current;

    protected internal override void Begin(Runtime runtime)
    {
        runtime.At(FrameStep.Input, Read);
        Screen.FocusChanged.Listen(focus =>
        {
            if (focus)
                return;
            foreach (var finger in _fingers)
                GoUp(finger, isLost: true);
        });
    }

    protected internal override void End() => _holding = null;

    private void Read()
    {
        var queue = InputQueue.Current;
        while (queue.TryPeek(out var input))
        {
            if (input.Kind is RawInputKind.Down or RawInputKind.Up && input.Button == 0)
            {
                // A finger goes down or up only once a frame, and the rest waits: code that looks at `IsDown` once a frame would miss it.
                var finger = Of(input.Finger);
                if (finger.ChangedIn == GameClock.Frame)
                    return;
                if (finger.IsDown != (input.Kind == RawInputKind.Down))
                    finger.ChangedIn = GameClock.Frame;
            }
            queue.TryTake(out _);
            Of(input.Finger).Time = input.Time ?? GameClock.RealTime;
            switch (input.Kind)
            {
                case RawInputKind.Move:
                    if (input.Finger == 0)
                        _hover.MoveTo(input.Point);
                    GoTo(Of(input.Finger), input.Point);
                    break;
                case RawInputKind.Down when input.Button == 0:
                    GoDown(Of(input.Finger), input.Point);
                    break;
                case RawInputKind.Up when input.Button == 0:
                    GoTo(Of(input.Finger), input.Point);
                    GoUp(Of(input.Finger), isLost: false);
                    break;
                case RawInputKind.Wheel:
                    Turn(input);
                    break;
                default:
                    Keys.Take(input);
                    break;
            }
        }
        _hover.Look(isPressing: _holding is not null);
    }

    private Finger Of(int index)
    {
        while (_fingers.Count <= index)
            _fingers.Add(new Finger(_fingers.Count));
        return _fingers[index];
    }

    // Returns where the finger will be once all waiting input was read.
    private Vector2 LastPoint(int finger)
    {
        var point = Of(finger).Point;
        foreach (var input in InputQueue.Current.Waiting)
            if (input.Finger == finger && input.Kind is RawInputKind.Move or RawInputKind.Down)
                point = input.Point;
        return point;
    }

    private void GoDown(Finger finger, Vector2 point)
    {
        if (finger.IsDown)
            return;
        finger.IsDown = true;
        _holding = this;
        finger.Point = finger.Start = point;
        finger.Delta = Vector2.Zero;
        var hit = Hits.First(point)?.Object;
        finger.BeganOverUi = hit is not null;
        Keys.LeaveField(hit);

        var clicked = Deliver.TakerOf<ITakesClick>(hit);
        finger.ClickCount =
            clicked is not null && clicked.Id == finger.LastClicked && GameClock.RealTime - finger.LastClick <= ClickPauseSeconds
                ? finger.ClickCount + 1
                : 1;
        finger.Press = (Deliver.TakerOf<ITakesPress>(hit), clicked, clicked is not null);
        finger.Drag = (Deliver.TakerOf<ITakesDrag>(hit), false);
        if (finger.Press.Taker is { } pressed)
            Deliver.Tell(pressed, finger, TellDown);
        if (finger.Drag.Taker is { } dragged)
            Deliver.Tell(dragged, finger, TellPossible);
        _pressed.Raise(finger);
    }

    private void GoTo(Finger finger, Vector2 point)
    {
        if (point == finger.Point)
            return;
        finger.Delta = finger.IsDown ? point - finger.Point : Vector2.Zero;
        finger.Point = point;
        if (!finger.IsDown)
            return;
        if (finger.Drag.Taker is { } dragged)
        {
            if (!finger.IsDragging && Vector2.Distance(point, finger.Start) >= DragDistance)
            {
                finger.Press.MayClick = false;
                if (finger.Press.Taker != dragged)
                    EndPress(finger);
                finger.Drag.IsDragging = true;
                Deliver.Tell(dragged, finger, TellBegin);
            }
            if (finger.IsDragging)
                Deliver.Tell(dragged, finger, TellDrag);
        }
        _moved.Raise(finger);
    }

    private void GoUp(Finger finger, bool isLost)
    {
        if (!finger.IsDown)
            return;
        finger.IsDown = false;
        finger.Delta = Vector2.Zero;
        var (_, clicked, mayClick) = finger.Press;
        EndPress(finger);
        if (mayClick && !isLost && clicked.IsAlive() && Deliver.TakerOf<ITakesClick>(Hits.First(finger.Point)?.Object) == clicked)
        {
            (finger.LastClicked, finger.LastClick) = (clicked!.Id, GameClock.RealTime);
            Deliver.Tell(clicked, finger, TellClick);
        }
        EndDrag(finger);
        finger.Press = default;
        if (!_fingers.Exists(static one => one.IsDown))
            _holding = null;
        _released.Raise(finger);
    }

    private static void EndPress(Finger finger)
    {
        var taker = finger.Press.Taker;
        finger.Press.Taker = null;
        if (taker is not null)
            Deliver.Tell(taker, finger, TellUp);
    }

    private static void EndDrag(Finger finger)
    {
        var (taker, isDragging) = finger.Drag;
        finger.Drag = default;
        if (taker is not null && isDragging)
            Deliver.Tell(taker, finger, TellEnd);
    }

    /// <summary>
    /// Ends press and drag at and below an object, without a click. To be called before the object is switched off, destroyed or used for
    /// something else.
    /// </summary>
    public static void LetGo(SceneObject leaving)
    {
        if (_holding is null)
            return;
        foreach (var finger in _holding._fingers)
        {
            if (IsBelow(finger.Press.Clicked))
                finger.Press.MayClick = false;
            if (IsBelow(finger.Press.Taker))
                EndPress(finger);
            if (IsBelow(finger.Drag.Taker))
                EndDrag(finger);
        }

        bool IsBelow(SceneObject? one)
        {
            while (one is not null && one != leaving)
                one = one.Parent;
            return one is not null;
        }
    }

    private void Turn(in RawInput input)
    {
        var hit = Hits.First(input.Point)?.Object;
        if (Deliver.TakerOf<ITakesWheel>(hit) is not { } taker)
        {
            _turned.Raise(new WheelTurn(input.Point, input.Amount, hit is not null));
            return;
        }
        for (var i = 0; i < taker.Components.Count; i++)
        {
            if (taker.Components[i] is not ITakesWheel turned)
                continue;
            try
            {
                turned.OnWheel(input.Amount);
            }
            catch (Exception e)
            {
                Log.Exception(e, taker.Path);
            }
        }
    }
}
