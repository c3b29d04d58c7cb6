using System.Numerics;

namespace Engine;

/// <summary>A node in the tree of the game's objects. It has a name, components and children.</summary>
public sealed partial class SceneObject : ILiving
{
    private readonly List<SceneObject> _children = [];
    private readonly List<Component> _components = [];
    private bool _active = true;
    private bool _destroyAsked,
        _dying;
    private Lifetime? _life,
        _use,
        _shown;
    private Signal? _leaving;

    /// <summary>Makes an object below the parent, or as a root of the active scene.</summary>
    public SceneObject(string name, SceneObject? parent = null, bool active = true)
        : this(name, active)
    {
        if (parent is null)
            Attach(null, Runtime.Current.Scenes.Active);
        else
            Attach(parent, null);
    }

    private SceneObject(string name, bool active)
    {
        FrameLoop.CheckThread();
        Name = name;
        _active = active;
        Id = Ids.Next();
    }

    /// <summary>
    /// Makes an object that is not in the tree yet. Components and children are added first, and `Place` then activates all of them at
    /// once.
    /// </summary>
    public static SceneObject Detached(string name, bool active = true) => new(name, active);

    /// <summary>Unique among all objects and components.</summary>
    public int Id { get; }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>One of 32 layers, by which cameras and searches of `Areas` choose objects; see `Layers`.</summary>
    public int Layer { get; set; }

    public SceneObject? Parent { get; private set; }

    /// <summary>The scene of the tree's root; null while the tree is detached.</summary>
    public LoadedScene? Scene => Parent is null ? _scene : Parent.Scene;
    private LoadedScene? _scene;

    public IReadOnlyList<SceneObject> Children => _children;
    public IReadOnlyList<Component> Components => _components;

    public bool IsDead { get; private set; }

    /// <summary>The names from the root down, for logs.</summary>
    public string Path => Parent is null ? Name : Parent.Path + "/" + Name;

    /// <summary>Ends when the object is destroyed.</summary>
    public Lifetime Life => _life ??= new Lifetime(IsDead);

    /// <summary>Ends when the object goes back to its pool or is destroyed.</summary>
    public Lifetime Use => _use ??= new Lifetime(IsDead);

    /// <summary>Ends when the object is deactivated.</summary>
    public Lifetime Shown => _shown ??= new Lifetime(IsDead);

    /// <summary>Raised when the object is about to be destroyed, while its children can still be moved elsewhere.</summary>
    public Signal Leaving => _leaving ??= new Signal();

    /// <summary>The object's own flag. It keeps its value while an ancestor is inactive.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            FrameLoop.CheckThread();
            if (_active == value || IsDead)
                return;
            _active = value;
            Refresh();
        }
    }

    public bool ActiveInTree { get; private set; }

    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Runtime.Current.TreeChanged(Parent);
        }
    }

    private List<SceneObject>? Siblings => Parent?._children ?? _scene?.RootList;

    public T Add<T>()
        where T : Component, new() => Add(new T());

    public T Add<T>(T component)
        where T : Component
    {
        FrameLoop.CheckThread();
        if (IsDead)
            throw new InvalidOperationException($"{Path} is dead");
        _components.Add(component);
        component.SetOwner(this);
        if (component.TracksMoves)
            _moveTrackers = [.. _moveTrackers, component];
        if (!ActiveInTree)
            return component;
        Wake([component]);
        Runtime.Current.TreeChanged(this);
        return component;
    }

    internal void RemoveComponent(Component component)
    {
        if (!_components.Contains(component))
            return;
        if (component is ITakesPress or ITakesClick or ITakesDrag)
            Fingers.LetGo(this);
        Sleep([component]);
        End([component]);
        _components.Remove(component);
        if (component.TracksMoves)
            _moveTrackers = [.. _moveTrackers.Except([component])];
        component.Leave();
        if (ActiveInTree)
            Runtime.Current.TreeChanged(this);
    }

    /// <summary>
    /// Moves the object below another parent, as its last child. With `keepWorld` it stays where it is in the world, else its local values
    /// stay.
    /// </summary>
    public void SetParent(SceneObject? parent, bool keepWorld = true)
    {
        FrameLoop.CheckThread();
        if (IsDead || parent is { IsDead: true })
            return;
        if (parent == Parent && (parent is not null || _scene is not null))
        {
            SiblingIndex = int.MaxValue;
            return;
        }
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{Path} cannot move below itself");

        var scene = parent is null ? Scene ?? Runtime.Current.Scenes.Active : null;
        var (position, rotation, scale) = keepWorld ? (Position, Rotation, Scale) : default;
        Detach();
        Attach(parent, scene);
        if (keepWorld)
        {
            Rotation = rotation;
            Scale = scale;
            Position = position;
        }
    }

    /// <summary>Puts a detached object into the tree and activates it.</summary>
    public void Place(SceneObject? parent, LoadedScene? scene = null) =>
        Attach(parent, parent is null ? scene ?? Runtime.Current.Scenes.Active : null);

    /// <summary>Moves the object to the scene that is never unloaded.</summary>
    public void MakePersistent() => MoveTo(Runtime.Current.Scenes.Persistent);

    internal void MoveTo(LoadedScene scene)
    {
        Detach();
        Attach(null, scene);
    }

    private void Attach(SceneObject? parent, LoadedScene? scene)
    {
        Parent = parent;
        _scene = scene;
        Siblings?.Add(this);
        JoinRects();
        MarkMoved();
        Runtime.Current.TreeChanged(parent);
        Refresh();
    }

    private void Detach()
    {
        Siblings?.Remove(this);
        Runtime.Current.TreeChanged(Parent);
        Parent = null;
        _scene = null;
    }

    /// <summary>Destroys the object at the end of the frame. Until then it can still be found and used.</summary>
    public void Destroy()
    {
        FrameLoop.CheckThread();
        if (IsDead || _destroyAsked)
            return;
        _destroyAsked = true;
        Runtime.Current.Dying.Enqueue(this);
    }

    /// <summary>Destroys the object inside this call, even while hooks are being called.</summary>
    public void DestroyNow()
    {
        FrameLoop.CheckThread();
        if (IsDead || _dying)
            return;
        _dying = true;
        Fingers.LetGo(this);
        foreach (var one in Subtree())
            one._leaving?.Raise();

        var all = Subtree();
        var components = ComponentsOf(all);
        foreach (var one in all)
            one.ActiveInTree = false;
        Sleep(components);
        for (var i = all.Count - 1; i >= 0; i--)
            all[i]._shown?.Dispose();
        End(components);
        for (var i = all.Count - 1; i >= 0; i--)
        {
            all[i]._use?.Dispose();
            all[i]._life?.Dispose();
        }
        Detach();
        foreach (var one in all)
        {
            one.IsDead = true;
            // Code that still refers to a destroyed object must not keep its former parents in memory.
            one.Parent = null;
        }
    }

    /// <summary>Calls the creation hooks of an object that stays inactive, as if it had been shown once.</summary>
    internal void CreateHidden()
    {
        foreach (var component in ComponentsOf(Subtree(visibleOnly: true)))
            Create(component);
    }

    internal void ComponentEnabledChanged(Component component)
    {
        if (!ActiveInTree)
            return;
        if (!component.Enabled && component is ITakesPress or ITakesClick or ITakesDrag)
            Fingers.LetGo(this);
        if (component.Enabled)
            Wake([component]);
        else
            Sleep([component]);
        Runtime.Current.TreeChanged(this);
    }

    /// <summary>Updates `ActiveInTree` of this object and all below it, and calls the hooks that follow from the change.</summary>
    internal void Refresh()
    {
        var active = _active && (Parent?.ActiveInTree ?? _scene?.IsLoaded ?? false);
        if (active == ActiveInTree)
            return;
        using var objects = new BorrowedList<SceneObject>();
        using var components = new BorrowedList<Component>();
        if (active)
            WakeTree(objects.Items, components.Items);
        else
            SleepTree(objects.Items, components.Items);
        Runtime.Current.TreeChanged(this);
    }

    private void WakeTree(List<SceneObject> woken, List<Component> components)
    {
        CollectSubtree(woken, visibleOnly: true);
        foreach (var one in woken)
        {
            one.ActiveInTree = true;
            components.AddRange(one._components);
        }
        Wake(components);
    }

    private void SleepTree(List<SceneObject> awake, List<Component> components)
    {
        Fingers.LetGo(this);
        CollectSubtree(awake, visibleOnly: false);
        awake.RemoveAll(static one => !one.ActiveInTree);
        foreach (var one in awake)
        {
            one.ActiveInTree = false;
            components.AddRange(one._components);
        }
        Sleep(components);
        for (var i = awake.Count - 1; i >= 0; i--)
            if (!awake[i].ActiveInTree)
                awake[i]._shown?.Clear();
    }

    /// <summary>Activates objects together: `OnCreated` is called for all their components before `OnActivated` for any.</summary>
    internal static void Wake(IReadOnlyList<SceneObject> roots)
    {
        var woken = new List<SceneObject>();
        foreach (var root in roots)
            if (root._active && !root.ActiveInTree)
                woken.AddRange(root.Subtree(visibleOnly: true));
        foreach (var one in woken)
            one.ActiveInTree = true;
        Wake(ComponentsOf(woken));
        foreach (var one in woken)
            if (one.Parent is null)
                Runtime.Current.TreeChanged(one);
    }

    // Calls all creation hooks before the first activation hook. What a hook has switched off meanwhile is left out.
    private static void Wake(List<Component> components)
    {
        foreach (var component in components)
            if (component.Owner.ActiveInTree)
                Create(component);
        foreach (var component in components)
        {
            if (component.IsDead || component.Activated || !component.Enabled || !component.Owner.ActiveInTree)
                continue;
            component.Activated = true;
            Runtime.Current.Loop.Join(component);
            component.Woken();
            try
            {
                component.OnActivated();
            }
            catch (Exception e)
            {
                Log.Failure(component, e);
            }
        }
    }

    private static void Create(Component component)
    {
        if (component.IsDead || component.Created)
            return;
        component.Created = true;
        try
        {
            component.OnCreated();
        }
        catch (Exception e)
        {
            Log.Failure(component, e);
        }
    }

    private static void Sleep(List<Component> components)
    {
        for (var i = components.Count - 1; i >= 0; i--)
        {
            var component = components[i];
            if (!component.Activated)
                continue;
            component.Activated = false;
            Runtime.Current.Loop.Leave(component);
            try
            {
                component.OnDeactivated();
            }
            catch (Exception e)
            {
                Log.Failure(component, e);
            }
        }
    }

    private static void End(List<Component> components)
    {
        for (var i = components.Count - 1; i >= 0; i--)
        {
            var component = components[i];
            if (component.IsDead)
                continue;
            if (component.Created)
            {
                try
                {
                    component.OnDestroyed();
                }
                catch (Exception e)
                {
                    Log.Failure(component, e);
                }
            }
            component.IsDead = true;
        }
    }

    private List<SceneObject> Subtree(bool visibleOnly = false)
    {
        var all = new List<SceneObject>();
        CollectSubtree(all, visibleOnly);
        return all;
    }

    private void CollectSubtree(List<SceneObject> into, bool visibleOnly)
    {
        into.Add(this);
        foreach (var child in _children)
            if (!visibleOnly || child._active)
                child.CollectSubtree(into, visibleOnly);
    }

    private static List<Component> ComponentsOf(List<SceneObject> objects)
    {
        var all = new List<Component>();
        foreach (var one in objects)
            all.AddRange(one._components);
        return all;
    }

    public T? Find<T>()
        where T : class
    {
        foreach (var component in _components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>Returns the nearest `T` at or above this object.</summary>
    public T? FindAbove<T>(bool includeSelf = true)
        where T : class
    {
        for (var one = includeSelf ? this : Parent; one is not null; one = one.Parent)
            if (one.Find<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Returns the first `T` at or below this object, depth first. Inactive objects count, too.</summary>
    public T? FindBelow<T>(bool includeSelf = true)
        where T : class
    {
        if (includeSelf && Find<T>() is { } own)
            return own;
        foreach (var child in _children)
            if (child.FindBelow<T>() is { } found)
                return found;
        return null;
    }

    public List<T> FindAllBelow<T>(bool includeSelf = true)
        where T : class
    {
        var found = new List<T>();
        FindAllBelow(found, includeSelf);
        return found;
    }

    public void FindAllBelow<T>(List<T> into, bool includeSelf = true)
        where T : class
    {
        if (includeSelf)
            foreach (var component in _components)
                if (component is T hit)
                    into.Add(hit);
        foreach (var child in _children)
            child.FindAllBelow(into);
    }

    public SceneObject? Child(string name)
    {
        foreach (var child in _children)
            if (child.Name == name)
                return child;
        return null;
    }

    /// <summary>Returns the object at a path below this one, such as "body/title"; null when there is none.</summary>
    public SceneObject? ChildAt(string path)
    {
        var one = this;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            if (one.Child(name) is not { } next)
                return null;
            one = next;
        }
        return one;
    }

    /// <summary>Starts work that is cancelled when the object's `Use` ends or the result is disposed.</summary>
    public Running Run(Func<CancellationToken, Task> work) => Use.Run(work);

    public override string ToString() => Path;
}
