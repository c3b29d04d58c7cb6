using System.Numerics;

namespace Engine;

/// <summary>
/// Keeps objects for their next use, where many are made over and over: map objects, effects, list rows. An object belongs to the code that
/// took it until that code calls `Keep`.
/// </summary>
public static class ObjectPool
{
    // How long a pool keeps its objects while none of them is used, unless `Keep` is told another time.
    public const double IdleSeconds = 1800;

    private static PoolStore Store => Runtime.Part<PoolStore>();

    /// <summary>
    /// Returns an object from the pool, or a new one. Without such a template it logs an error and returns null. `at` replaces the
    /// template's own position; without `shown` the object stays inactive.
    /// </summary>
    public static SceneObject? Take(string address, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Assets.Get<Template>(address).Value is { } template ? Store.Take(template, parent, at, shown) : null;

    public static SceneObject Take(Template template, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Store.Take(template, parent, at, shown);

    public static SceneObject? Take(AssetRef<Template> template, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Take(template.Address, parent, at, shown);

    /// <summary>
    /// Like `Take`, but the frame does not wait while the template is loaded. Null when the parent was destroyed meanwhile.
    /// </summary>
    public static async Task<SceneObject?> TakeAsync(string address, SceneObject? parent = null, Vector3? at = null, bool shown = true)
    {
        var template = await Assets.Load<Template>(address);
        return template is null || parent is { IsDead: true } ? null : Store.Take(template, parent, at, shown);
    }

    public static Task<SceneObject?> TakeAsync(
        AssetRef<Template> template,
        SceneObject? parent = null,
        Vector3? at = null,
        bool shown = true
    ) => TakeAsync(template.Address, parent, at, shown);

    /// <summary>
    /// Puts an object back into its pool. When no object of that template was taken or put back for `idleSeconds`, all in the pool are
    /// destroyed; a negative number keeps them for good.
    /// </summary>
    public static void Keep(SceneObject? instance, double idleSeconds = IdleSeconds)
    {
        if (instance.IsAlive())
            Store.Keep(instance, idleSeconds);
    }

    /// <summary>Whether an object of that template is in the pool.</summary>
    public static bool Has(string address) => Assets.Has<Template>(address) && Store.Has(address);

    public static bool Has(Template template) => Store.Has(template.Path);

    /// <summary>Destroys all objects in the pools at once.</summary>
    public static void Clear() => Store.Clear();
}
