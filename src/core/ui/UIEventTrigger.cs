namespace Verdanth;

/// <summary>
/// Raises signals when its object is touched, after the frame's updates. It can also pass touches on to what is beneath on the screen.
/// </summary>
[Listed]
public sealed class UIEventTrigger : Component, ITakesPress, ITakesClick, ITakesDrag
{
    private SceneObject? _passedDown,
        _passedDrag;

    /// <summary>Whether touches are passed on to the next object beneath on the screen, which may pass them on, too.</summary>
    public bool PassEvent;

    public Signal<Finger> PointerDownEvent { get; } = new();
    public Signal<Finger> PointerClickEvent { get; } = new();
    public Signal<Finger> PointerUpEvent { get; } = new();

    public void OnDown(Finger finger)
    {
        Defer(PointerDownEvent, finger);
        if (PassEvent)
            _passedDown = Deliver.Below<ITakesPress>(Owner, finger, static (taker, finger) => taker.OnDown(finger));
    }

    public void OnUp(Finger finger)
    {
        Defer(PointerUpEvent, finger);
        if (_passedDown.IsAlive())
            Deliver.To<ITakesPress>(_passedDown, finger, static (taker, finger) => taker.OnUp(finger));
        _passedDown = null;
    }

    public void OnClick(Finger finger)
    {
        Defer(PointerClickEvent, finger);
        if (PassEvent && _passedDrag is null)
            Deliver.Below<ITakesClick>(Owner, finger, static (taker, finger) => taker.OnClick(finger));
    }

    public void OnBeginDrag(Finger finger)
    {
        if (PassEvent)
            _passedDrag = Deliver.Below<ITakesDrag>(Owner, finger, static (taker, finger) => taker.OnBeginDrag(finger));
    }

    public void OnDrag(Finger finger) => ToDragged(finger, static (taker, finger) => taker.OnDrag(finger));

    public void OnEndDrag(Finger finger)
    {
        ToDragged(finger, static (taker, finger) => taker.OnEndDrag(finger));
        _passedDrag = null;
    }

    protected override void OnDeactivated() => _passedDown = _passedDrag = null;

    private void ToDragged(Finger finger, Action<ITakesDrag, Finger> tell)
    {
        if (_passedDrag.IsAlive())
            Deliver.To(_passedDrag, finger, tell);
    }

    private void Defer(Signal<Finger> signal, Finger finger)
    {
        if (signal.IsHeard)
            Run(async token =>
            {
                await Wait.NextFrame(token, FramePoint.Late);
                signal.Raise(finger);
            });
    }
}
