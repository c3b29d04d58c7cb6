using System.Numerics;

namespace Engine;

/// <summary>
/// Keeps objects that are made over and over: map objects, effects, list rows. An object belongs to whoever took it until it is kept again.
/// </summary>
public static class ObjectPool
{
    public const double IdleSeconds = 1800;

    private static PoolStore Store => Runtime.Part<PoolStore>();

    /// <summary>
    /// A parked object, or a new one. Null, and logged, when there is no such template. `at` replaces the template's own place; without
    /// `shown` the object stays off.
    /// </summary>
    public static SceneObject? Take(string address, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Assets.Get<Template>(address).Value is { } template ? Store.Take(template, parent, at, shown) : null;

    public static SceneObject Take(Template template, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Store.Take(template, parent, at, shown);

    public static SceneObject? Take(AssetRef<Template> template, SceneObject? parent = null, Vector3? at = null, bool shown = true) =>
        Take(template.Address, parent, at, shown);

    /// <summary>The same without holding up the frame while the template loads. Null when the parent has died meanwhile.</summary>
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
    /// Parks the object for the next taking of its template. All parked ones of a template go when none was taken or kept for that long; a
    /// negative number keeps them for good.
    /// </summary>
    public static void Keep(SceneObject? instance, double idleSeconds = IdleSeconds)
    {
        if (instance.IsAlive())
            Store.Keep(instance, idleSeconds);
    }

    /// <summary>True when an object of that template is parked.</summary>
    public static bool Has(string address) => Assets.Has<Template>(address) && Store.Has(address);

    public static bool Has(Template template) => Store.Has(template.Path);

    /// <summary>Destroys everything that is parked, at once.</summary>
    public static void Clear() => Store.Clear();
}
