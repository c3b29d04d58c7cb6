/*
 * Keeps one pooled tag for each city, gather point and troop in view. A spawn event takes a tag
 * from the pool, stores it under its view and binds it; the despawn event takes it out again. In
 * between, each late frame lets the stored tags follow the main camera, and a change of zoom level
 * makes them check again whether they show.
 */
using Engine;

namespace Verdanth;

/// Gives each map object in view its tag, and keeps the tags below their objects.
[FrameOrder(100)]
public sealed class FieldTagManager : ComponentSingleton<FieldTagManager>
{
    private readonly Dictionary<FieldObjectBase, NameTag> _tags = [];
    private SceneObject? _canvas;

    protected override void OnCreated()
    {
        base.OnCreated();
        var views = FieldObjectManager.Instance;
        var settings = FieldObjectResource.Instance;
        views.OnSpawnCity.Listen(Life, view => Show(view, settings.CityNameTag));
        views.OnSpawnGatherObject.Listen(Life, view => Show(view, settings.ObjectNameTag));
        views.OnSpawnTroop.Listen(Life, view => Show(view, settings.ObjectNameTag));
        foreach (var leaving in new[] { views.OnDespawnCity, views.OnDespawnGatherObject, views.OnDespawnTroop }) leaving.Listen(Life, Hide);
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, _ =>
        {
            foreach (var tag in _tags.Values) tag.UpdateActive();
        });
    }

    protected override void OnDestroyed()
    {
        _canvas.OrNull()?.Destroy();
        base.OnDestroyed();
    }

    protected override void OnLateFrame()
    {
        if (CameraManager.Instance?.MainCamera.OrNull() is not { } lens) return;
        var hasMoved = lens.Moved;
        foreach (var tag in _tags.Values) tag.Follow(lens, hasMoved);
    }

    private void Show(FieldObjectBase view, AssetRef<Template> template)
    {
        // The canvas is made for the first tag, and again if it is no longer alive.
        if (!_canvas.IsAlive())
        {
            _canvas = Assets.Make(FieldObjectResource.Instance.TagCanvas.Address);
            _canvas?.MakePersistent();
        }
        if (ObjectPool.Take(template, _canvas)?.Find<NameTag>() is not { } tag) return;
        _tags[view] = tag;
        tag.Bind(view);
    }

    private void Hide(FieldObjectBase view)
    {
        // A view that got no tag has no entry here, so nothing goes back to the pool.
        if (_tags.Remove(view, out var tag)) ObjectPool.Keep(tag.Owner);
    }
}
