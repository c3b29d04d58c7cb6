using System.Numerics;

namespace Engine;

/// <summary>What happens at the ends of a scroll view's content.</summary>
public enum ScrollEnds
{
    /// <summary>The content can be pulled beyond its end, and springs back.</summary>
    Elastic,

    /// <summary>The content stops at its end.</summary>
    Firm,

    /// <summary>The content can be moved without limit.</summary>
    Free,
}

/// <summary>Moves its content behind its viewport, by dragging, by the wheel and by code. The viewport needs a `Clipping`.</summary>
public class ScrollView : Component, ITakesDrag, ITakesWheel
{
    private const float SpeedLeftAfterSecond = 0.135f;

    // Content that was pulled beyond its end has sprung back more than half the way after this time.
    private const float SpringSeconds = 0.1f;

    // The share of a finger's movement that the content follows when it is pulled beyond its end. The further it is pulled, the less it
    // follows.
    private const float PullResistance = 0.55f;

    // The speed, in canvas units a second, below which the content stops.
    private const float LeastSpeed = 1;

    // The speed, in canvas units a second, above which a touch only stops the content and clicks nothing.
    private const float StoppingSpeed = 200;

    // The canvas units that the content moves with each notch of the wheel.
    private const float WheelStep = 90;

    // How fast the content follows the wheel; more is faster.
    private const float WheelPace = 16;

    private Vector2 _fingerStart,
        _velocity,
        _wheelLeft,
        _lastOffset;
    private Area _lastView,
        _lastContent;
    private SceneObject? _goTo;
    private Tween? _glide;

    /// <summary>The object through which the content is seen; null for the scroll view itself.</summary>
    public SceneObject? Viewport { get; set; }

    /// <summary>The object that is scrolled, a child of the viewport.</summary>
    public SceneObject? Content { get; set; }

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public ScrollEnds Ends { get; set; }

    /// <summary>Whether the content moves on for a while after the finger has left.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The content's speed in units a second.</summary>
    public Vector2 Velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    public bool IsDragging { get; private set; }

    /// <summary>The content's `Offset` when the drag began. Code that moves the content during a drag must change this, too.</summary>
    public Vector2 ContentStart { get; set; }

    /// <summary>Raised with the new `Place` when the content has moved, or when content or viewport have changed their size.</summary>
    public Signal<Vector2> Scrolled { get; } = new();

    internal LayoutRect View => (Viewport.OrNull() ?? Owner).MakeRect();

    /// <summary>The content's rectangle in the viewport's units.</summary>
    protected virtual Area ContentArea => AreaOf(Content!.MakeRect());

    /// <summary>How far the content is scrolled, from 0 at its lower left end to 1 at its upper right one.</summary>
    public virtual Vector2 Place
    {
        get
        {
            if (!Content.IsAlive())
                return Vector2.Zero;
            var (view, content) = (View.Local, ContentArea);
            return new Vector2(
                Part(view.X - content.X, content.Width - view.Width),
                Part(view.Y - content.Y, content.Height - view.Height)
            );

            static float Part(float hidden, float whole) => whole <= 0.01f ? 0 : Math.Clamp(hidden / whole, 0, 1);
        }
        set
        {
            if (!Content.IsAlive())
                return;
            _velocity = Vector2.Zero;
            var (view, content) = (View.Local, ContentArea);
            var hidden = content.Size - view.Size;
            var move = Allowed(view.Min - hidden * Vector2.Clamp(value, Vector2.Zero, Vector2.One) - content.Min);
            MoveBy(new Vector2(hidden.X > 0 ? move.X : 0, hidden.Y > 0 ? move.Y : 0));
        }
    }

    /// <summary>Which fraction of the content's width and height is in view, from 0 to 1.</summary>
    public Vector2 ShownPart =>
        Content.IsAlive()
            ? Vector2.Clamp(View.Local.Size / Vector2.Max(Vector2.One, ContentArea.Size), Vector2.Zero, Vector2.One)
            : Vector2.One;

    /// <summary>How much higher the viewport is than the content; negative when the content has to scroll.</summary>
    public float RoomLeft => Content.IsAlive() ? View.Height - ContentArea.Height : 0;

    /// <summary>Whether any part of the child is in view.</summary>
    public bool IsWithinView(SceneObject child) => child.Rect is { } rect && rect.OnScreen.Overlaps(View.OnScreen);

    /// <summary>
    /// Scrolls until the child is in the middle of the view, as far as the ends allow. Without `seconds`, that is done in the next
    /// `OnLateFrame`.
    /// </summary>
    public IDisposable ScrollToViewPosition(SceneObject child, double seconds = 0, Ease ease = Ease.OutQuad)
    {
        _glide?.Kill();
        _goTo = null;
        if (seconds <= 0)
        {
            _goTo = child;
            return R3.Disposable.Create(() => _goTo = null);
        }
        Content?.Rect?.LayoutNow();
        var target = PlaceOf(child);
        var glide = Tween.Vector(Use, () => Place, value => Place = value, target, seconds).Ease(ease);
        _glide = glide;
        return R3.Disposable.Create(() =>
        {
            if (!glide.IsOver)
                glide.Complete();
        });
    }

    /// <summary>Ends the drag, as if the finger had gone up.</summary>
    public void EndDrag() => IsDragging = false;

    public virtual void OnPossibleDrag(Finger finger)
    {
        // A touch on content that still moves fast only stops it, and clicks nothing.
        if (_velocity.Length() > StoppingSpeed)
            finger.DropClick();
        Stop();
    }

    public virtual void OnBeginDrag(Finger finger)
    {
        if (!Content.IsAlive())
            return;
        Stop();
        IsDragging = true;
        // The drag is measured from where the finger is now. Otherwise the content would jump by the distance that a finger must move
        // before that counts as a drag.
        _fingerStart = View.FromScreen(finger.Point);
        ContentStart = Content.MakeRect().Offset;
    }

    public virtual void OnDrag(Finger finger)
    {
        if (!IsDragging || !Content.IsAlive())
            return;
        var rect = Content.MakeRect();
        var move = Allowed(ContentStart + View.FromScreen(finger.Point) - _fingerStart - rect.Offset);
        var beyond = Beyond(move);
        move += beyond;
        if (Ends == ScrollEnds.Elastic)
            move -= new Vector2(Pulled(beyond.X, View.Width), Pulled(beyond.Y, View.Height));
        rect.Offset += move;
    }

    public virtual void OnEndDrag(Finger finger) => EndDrag();

    void ITakesWheel.OnWheel(Vector2 amount)
    {
        _goTo = null;
        _glide?.Kill();
        _velocity = Vector2.Zero;
        var step = Vertical ? -amount : new Vector2(amount.Y - amount.X, 0);
        _wheelLeft += step * WheelStep;
    }

    protected internal override void OnLateFrame()
    {
        if (!Content.IsAlive())
            return;
        if (_goTo is { } target)
        {
            _goTo = null;
            if (target.IsAlive())
            {
                Content.Rect?.LayoutNow();
                Place = PlaceOf(target);
            }
        }
        var seconds = (float)GameClock.RealDelta;
        if (seconds > 0)
            Advance(seconds);
        Tell();
    }

    private void Advance(float seconds)
    {
        var rect = Content!.MakeRect();
        if (IsDragging)
        {
            if (Inertia)
                _velocity = Vector2.Lerp(_velocity, (rect.Offset - _lastOffset) / seconds, Math.Min(1, seconds * 10));
            return;
        }
        if (_wheelLeft != Vector2.Zero)
        {
            var part = _wheelLeft.LengthSquared() < 0.25f ? _wheelLeft : _wheelLeft * (1 - MathF.Exp(-seconds * WheelPace));
            _wheelLeft -= part;
            var move = Allowed(part);
            MoveBy(move + Beyond(move));
        }
        var beyond = Beyond(Vector2.Zero);
        if (beyond == Vector2.Zero && _velocity == Vector2.Zero)
            return;
        var offset = rect.Offset;
        Axis(ref offset.X, ref _velocity.X, beyond.X, seconds);
        Axis(ref offset.Y, ref _velocity.Y, beyond.Y, seconds);
        var moved = offset - rect.Offset;
        if (Ends == ScrollEnds.Firm)
            moved += Beyond(moved);
        MoveBy(moved);
    }

    private void Axis(ref float offset, ref float velocity, float beyond, float seconds)
    {
        if (beyond != 0 && Ends == ScrollEnds.Elastic)
        {
            // A spring that does not overshoot, exact for steps of any length.
            const float Stiffness = 2 / SpringSeconds;
            var target = offset + beyond;
            var pull = (velocity - Stiffness * beyond) * seconds;
            var fade = MathF.Exp(-Stiffness * seconds);
            velocity = (velocity - Stiffness * pull) * fade;
            offset = target + (pull - beyond) * fade;
            if (Math.Abs(offset - target) < 0.1f && Math.Abs(velocity) < LeastSpeed)
                (offset, velocity) = (target, 0);
        }
        else if (Inertia)
        {
            velocity *= MathF.Pow(SpeedLeftAfterSecond, seconds);
            if (Math.Abs(velocity) < LeastSpeed)
                velocity = 0;
            offset += velocity * seconds;
        }
        else
            velocity = 0;
    }

    private void Tell()
    {
        var (view, content, offset) = (View.Local, ContentArea, Content!.Rect!.Offset);
        if (view == _lastView && content == _lastContent && offset == _lastOffset)
            return;
        (_lastView, _lastContent, _lastOffset) = (view, content, offset);
        OnScrolled();
        _lastOffset = Content.Rect.Offset;
        if (Scrolled.IsHeard)
            Scrolled.Raise(Place);
    }

    /// <summary>Called once a frame when the content has moved, or when content or viewport have changed their size.</summary>
    protected virtual void OnScrolled() { }

    protected void MoveBy(Vector2 move)
    {
        if (move != Vector2.Zero)
            Content!.MakeRect().Offset += move;
    }

    private void Stop()
    {
        _velocity = _wheelLeft = Vector2.Zero;
        _goTo = null;
        _glide?.Kill();
    }

    private Vector2 Allowed(Vector2 move) => new(Horizontal ? move.X : 0, Vertical ? move.Y : 0);

    // Returns how far the content would have to come back to its end if it were moved by `move`.
    private Vector2 Beyond(Vector2 move)
    {
        if (Ends == ScrollEnds.Free)
            return Vector2.Zero;
        var (view, content) = (View.Local, ContentArea);
        var pivot = Content!.Rect!.Pivot;
        return new Vector2(
            Horizontal ? Back(view.X, view.Right, content.X + move.X, content.Right + move.X, pivot.X) : 0,
            Vertical ? Back(view.Y, view.Top, content.Y + move.Y, content.Top + move.Y, pivot.Y) : 0
        );

        static float Back(float viewFrom, float viewTo, float from, float to, float pivot)
        {
            // Content that is smaller than the view stays at the end that its pivot names.
            var room = viewTo - viewFrom - (to - from);
            if (room > 0)
                (from, to) = (from - room * pivot, to + room * (1 - pivot));
            var back = from > viewFrom ? viewFrom - from : Math.Max(0, viewTo - to);
            return Math.Abs(back) < 0.01f ? 0 : back;
        }
    }

    private static float Pulled(float beyond, float size) =>
        size <= 0 ? 0 : (1 - 1 / (Math.Abs(beyond) * PullResistance / size + 1)) * size * Math.Sign(beyond);

    /// <summary>Returns the `Place` at which the child is in the middle of the view.</summary>
    private protected virtual Vector2 PlaceOf(SceneObject child)
    {
        var (view, content) = (View.Local, ContentArea);
        var centre = View.FromScreen(child.MakeRect().OnScreen.Centre);
        var hidden = content.Size - view.Size;
        var wanted = centre - content.Min - view.Size / 2;
        var place = Place;
        return new Vector2(
            hidden.X > 0.01f ? Math.Clamp(wanted.X / hidden.X, 0, 1) : place.X,
            hidden.Y > 0.01f ? Math.Clamp(wanted.Y / hidden.Y, 0, 1) : place.Y
        );
    }

    private Area AreaOf(LayoutRect content)
    {
        var local = content.Local;
        var place = content.Owner.LocalPosition;
        var scale = content.Owner.LocalScale;
        return new Area(place.X + local.X * scale.X, place.Y + local.Y * scale.Y, local.Width * scale.X, local.Height * scale.Y);
    }
}
