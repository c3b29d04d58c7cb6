namespace Engine;

/// <summary>
/// A part of a scene object that gives it behaviour. Override the hooks that are needed: one that is not overridden is never visited.
/// </summary>
public abstract class Component : ILiving
{
    private SceneObject? _owner;
    private bool _enabled = true;

    internal readonly ComponentKind Kind;
    internal bool Created,
        Activated,
        HadFirstFrame;

    // Tells an entry of a frame walk from one that an earlier activation left there.
    internal int FrameStamp;

    protected Component()
    {
        Kind = ComponentKind.Of(GetType());
        Id = Ids.Next();
    }

    /// <summary>No other object or component gets the same number in this run.</summary>
    public int Id { get; }

    /// <summary>The object that this is a part of. It stays readable after death, for log texts.</summary>
    public SceneObject Owner => _owner ?? throw new InvalidOperationException($"{GetType().Name} was not added to an object");

    public bool IsDead { get; internal set; }

    public string Name => _owner?.Name ?? GetType().Name;

    /// <summary>Switches the activation and frame hooks of this component alone.</summary>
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

    /// <summary>Enabled, and its object is active in the tree.</summary>
    public bool IsActive => Activated;

    /// <summary>Until the object is destroyed.</summary>
    public Lifetime Life => Owner.Life;

    /// <summary>Until the object goes back to its pool.</summary>
    public Lifetime Use => Owner.Use;

    /// <summary>Until the object is deactivated.</summary>
    public Lifetime Shown => Owner.Shown;

    /// <summary>Once, as soon as the object is active in the tree.</summary>
    protected internal virtual void OnCreated() { }

    protected internal virtual void OnActivated() { }

    protected internal virtual void OnDeactivated() { }

    /// <summary>Once, before the first frame hook.</summary>
    protected internal virtual void OnFirstFrame() { }

    protected internal virtual void OnFrame() { }

    protected internal virtual void OnLateFrame() { }

    /// <summary>Once, if `OnCreated` ran.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>
    /// The object or one of its ancestors moved, turned or was scaled. Only called when `TracksMoves` is set; must read a world value
    /// before the next call is due.
    /// </summary>
    protected internal virtual void OnMoved() { }

    /// <summary>Set in the constructor by components that follow their object's place.</summary>
    protected internal bool TracksMoves { get; protected init; }

    /// <summary>Null until the component is added: fields may be set before.</summary>
    internal SceneObject? OwnerOrNull => _owner;

    internal void SetOwner(SceneObject owner)
    {
        _owner = owner;
        Join();
    }

    /// <summary>The component is part of its object from now on, awake or not; `Leave` when it is removed alone.</summary>
    internal virtual void Join() { }

    internal virtual void Leave() { }

    /// <summary>The engine's own part of `OnActivated`, so that overriding that one cannot leave it out.</summary>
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

    /// <summary>Starts work that ends with the object's use, or by the handle.</summary>
    public Running Run(Func<CancellationToken, Task> work) => Use.Run(work);

    public override string ToString() => $"{_owner?.Path ?? "(no object)"}:{GetType().Name}";
}
