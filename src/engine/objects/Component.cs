namespace Engine;

/// <summary>
/// A part of a scene object that gives it behaviour. Override the hooks that are needed: the frame loop leaves out those that are not
/// overridden.
/// </summary>
public abstract class Component : ILiving
{
    private SceneObject? _owner;
    private bool _enabled = true;

    internal readonly ComponentKind Kind;
    internal bool Created,
        Activated,
        HadFirstFrame;

    // Changes whenever the component is switched on or off. `FrameWalk` tells by it which of its entries are out of date.
    internal int FrameStamp;

    protected Component()
    {
        Kind = ComponentKind.Of(GetType());
        Id = Ids.Next();
    }

    /// <summary>Unique among all objects and components.</summary>
    public int Id { get; }

    /// <summary>The object that this component belongs to. It stays readable after it was destroyed, for log texts.</summary>
    public SceneObject Owner => _owner ?? throw new InvalidOperationException($"{GetType().Name} was not added to an object");

    public bool IsDead { get; internal set; }

    public string Name => _owner?.Name ?? GetType().Name;

    /// <summary>Switches this component alone on or off.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            _owner?.ComponentEnabledChanged(this);
        }
    }

    /// <summary>Whether the component is enabled and its object is active in the tree.</summary>
    public bool IsActive => Activated;

    /// <summary>Ends when the object is destroyed.</summary>
    public Lifetime Life => Owner.Life;

    /// <summary>Ends when the object goes back to its pool or is destroyed.</summary>
    public Lifetime Use => Owner.Use;

    /// <summary>Ends when the object is deactivated.</summary>
    public Lifetime Shown => Owner.Shown;

    /// <summary>
    /// Called once, before the component is first activated; in an object that a template makes with `shown: false`, already when the
    /// object is made.
    /// </summary>
    protected internal virtual void OnCreated() { }

    protected internal virtual void OnActivated() { }

    protected internal virtual void OnDeactivated() { }

    /// <summary>Called once, before the first frame hook.</summary>
    protected internal virtual void OnFirstFrame() { }

    protected internal virtual void OnFrame() { }

    protected internal virtual void OnLateFrame() { }

    /// <summary>Called once, when the component is removed or destroyed, if `OnCreated` was called.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>
    /// Called when the object or one of its ancestors was moved, turned or scaled, if `TracksMoves` is set. The next call comes only after
    /// the object's `Position` or `ToWorld` was read.
    /// </summary>
    protected internal virtual void OnMoved() { }

    /// <summary>Whether `OnMoved` is called. Set it in the constructor.</summary>
    protected internal bool TracksMoves { get; protected init; }

    /// <summary>Null until the component is added to an object. Its members may be set before.</summary>
    internal SceneObject? OwnerOrNull => _owner;

    internal void SetOwner(SceneObject owner)
    {
        _owner = owner;
        Join();
    }

    /// <summary>Called when the component is added to its object, active or not.</summary>
    internal virtual void Join() { }

    /// <summary>Called when the component is removed alone, not when its object is destroyed.</summary>
    internal virtual void Leave() { }

    /// <summary>The engine's own part of the activation. It is not in `OnActivated`, since an override could leave it out.</summary>
    internal virtual void Woken() { }

    /// <summary>Removes this component alone, at once.</summary>
    public void Remove()
    {
        if (!IsDead)
            _owner?.RemoveComponent(this);
    }

    public T? Find<T>()
        where T : class => Owner.Find<T>();

    public T? FindAbove<T>(bool includeSelf = true)
        where T : class => Owner.FindAbove<T>(includeSelf);

    public T? FindBelow<T>(bool includeSelf = true)
        where T : class => Owner.FindBelow<T>(includeSelf);

    public List<T> FindAllBelow<T>(bool includeSelf = true)
        where T : class => Owner.FindAllBelow<T>(includeSelf);

    /// <summary>Starts work that is cancelled when the object's `Use` ends or the result is disposed.</summary>
    public Running Run(Func<CancellationToken, Task> work) => Use.Run(work);

    public override string ToString() => $"{_owner?.Path ?? "(no object)"}:{GetType().Name}";
}
