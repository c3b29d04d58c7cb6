namespace Verdanth;

/// <summary>
/// A component that holds the references of one manager to objects of the scene. It must be created before the manager is first used.
/// </summary>
public abstract class BaseManagerObject : Component
{
    private static readonly Dictionary<Type, BaseManagerObject> _managerObjectDictionary = [];

    /// <summary>Returns the class of the manager that this object belongs to.</summary>
    public abstract Type GetSingletonType();

    public virtual void Initialize() { }

    protected override void OnCreated()
    {
        var type = GetSingletonType();
        if (GetManagerObject(type) is null)
            _managerObjectDictionary[type] = this;
        Initialize();
    }

    public static BaseManagerObject? GetManagerObject(Type managerType) => _managerObjectDictionary.GetValueOrDefault(managerType).OrNull();

    /// <summary>
    /// Destroys all manager objects at once rather than at the frame's end: the objects below them must not run for a frame without
    /// managers.
    /// </summary>
    public static void Clear()
    {
        foreach (var managerObject in _managerObjectDictionary.Values.ToArray())
            managerObject.OrNull()?.Owner.DestroyNow();
        _managerObjectDictionary.Clear();
    }
}

[Listed]
public static class PersistentSceneAccessor
{
    /// <summary>Searches the root objects of the persistent scene, and returns the component of type `T` of each that has one.</summary>
    public static List<T> FindRootObjectsOfType<T>()
        where T : class => Runtime.Current.Scenes.Persistent.Roots.Select(root => root.Find<T>()).OfType<T>().ToList();
}
