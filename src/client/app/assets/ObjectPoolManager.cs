using System.Numerics;

namespace Verdanth;

/// <summary>
/// Takes objects from their template's pool and puts them back. The engine's `ObjectPool` does the same without a manager.
/// </summary>
public sealed class ObjectPoolManager : ComponentSingleton<ObjectPoolManager>
{
    /// <summary>Seconds without use after which a pool is emptied.</summary>
    public const float DefaultLifeTime = 1800;

    /// <summary>Takes an object of the template at this address; null when there is no such template.</summary>
    public Task<SceneObject?> Get(string address, SceneObject? parent) => ObjectPool.TakeAsync(address, parent);

    public SceneObject? Get(string address, SceneObject? parent, bool resetLocalTransform, bool worldPositionStays) =>
        AssetStorageManager.Instance.RequestForAssetSync<Template>(address) is { } template
            ? Get(template, parent, resetLocalTransform, worldPositionStays)
            : null;

    /// <summary>With `worldPositionStays` the template's position is one in the world, otherwise one relative to the parent.</summary>
    public SceneObject Get(Template template, SceneObject? parent, bool resetLocalTransform, bool worldPositionStays)
    {
        if (!worldPositionStays || parent is null)
            return ObjectPool.Take(template, parent, resetLocalTransform ? Vector3.Zero : null);
        var taken = ObjectPool.Take(template, shown: false);
        taken.SetParent(parent);
        if (resetLocalTransform)
            taken.LocalPosition = Vector3.Zero;
        taken.Active = true;
        return taken;
    }

    public T? Get<T>(Template template, SceneObject? parent)
        where T : class => Get(template, parent, true, false).Find<T>();

    /// <summary>
    /// Puts an object back into its pool. The pool is emptied when no object was taken or put back for `lifetime` seconds; a negative
    /// number keeps the objects.
    /// </summary>
    public void Keep(SceneObject? instance, float lifetime = DefaultLifeTime) => ObjectPool.Keep(instance, lifetime);

    [Listed]
    public bool HasPoolInstance(SceneObject instance) => instance.IsParked;

    [Listed]
    public void DestroyAllItems() => ObjectPool.Clear();
}
