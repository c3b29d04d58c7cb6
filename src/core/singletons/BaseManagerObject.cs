using Engine;

namespace Verdanth;

/// <summary>Carries the scene references of one manager. It must be made before the manager is first used.</summary>
public abstract class BaseManagerObject : Component
{
    private static readonly Dictionary<Type, BaseManagerObject> _managerObjectDictionary = [];

    /// <summary>The manager's class.</summary>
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

    /// <summary>At once: what hangs below them must not see a frame without managers.</summary>
    public static void Clear()
    {
        foreach (var managerObject in _managerObjectDictionary.Values.ToArray())
            managerObject.OrNull()?.Owner.DestroyNow();
        _managerObjectDictionary.Clear();
    }
}

public static class PersistentSceneAccessor
{
    /// <summary>One component of that type from each persistent root that has it.</summary>
    public static List<T> FindRootObjectsOfType<T>()
        where T : class => Runtime.Current.Scenes.Persistent.Roots.Select(root => root.Find<T>()).OfType<T>().ToList();
}
