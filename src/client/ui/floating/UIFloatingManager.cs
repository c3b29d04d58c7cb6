using R3;

namespace Verdanth;

/// <summary>
/// Keeps the interface that hangs over the world: at most one of each kind for a target. `FloatingEventControl` opens and closes it as the
/// rows of `UIFloatingResource` say.
/// </summary>
public sealed class UIFloatingManager : ComponentSingleton<UIFloatingManager>
{
    private readonly Dictionary<IFloatable, Dictionary<EFloatingId, UIFloatingBase>> _openedFloatingMap = new(
        ReferenceEqualityComparer.Instance
    );
    private readonly Dictionary<(EFloatingTargetCanvas Layer, int Order), Canvas> _sortingOrderCanvasMap = [];
    private long _zoomFrame = -1;
    private float _zoom;
    private ELevelOfDetail _level;

    public UIFloatingEventControl FloatingEventControl { get; private set; } = null!;

    /// <summary>The zoom as one number: 0 at the nearest, and 1 more for each zoom level.</summary>
    public float Zoom
    {
        get
        {
            if (_zoomFrame == GameClock.Frame)
                return _zoom;
            _zoomFrame = GameClock.Frame;
            var camera = CameraManager.Instance;
            _zoom = camera.GetRatioByDistance(camera.DistanceFromViewPoint) + (int)camera.CurrentLod;
            return _zoom;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        FloatingEventControl = new UIFloatingEventControl(this);
        // Updated at once, and not in spare time: when the camera quickly moves away, the names of the near map would all lie on one
        // another.
        CameraManager.Instance.OnZoomChanged.Listen(
            Life,
            change =>
            {
                if (change.Current == _level)
                    return;
                _level = change.Current;
                foreach (var floating in All())
                    floating.UpdateActive();
            }
        );
        UIManager.Instance.AreFloatingsEnabled.Subscribe(Life, SetEnableFloatings);
    }

    /// <summary>
    /// Opens interface of that kind over the target. Returns null when the target has it already, or when no row describes that kind.
    /// </summary>
    public UIFloatingBase? CreateFloating(EFloatingId id, IFloatable target, params object[]? list)
    {
        if (GetFloating(target, id) is not null || UIFloatingResource.Instance.GetFloatingResourceData(id) is not { } row)
            return null;
        var data = new ScriptableFloatingData(id, row, target, list ?? []);
        var layer = data.GetTargetCanvasType();
        using var template = Assets.Get<Template>(row.AssetAddress);
        if (
            UIManager.Instance.Create<UIFloatingBase>(template.Value, GetOrAddTargetCanvas(layer, row.SortingOrder).Owner)
            is not { } floating
        )
            return null;
        if (!_openedFloatingMap.TryGetValue(target, out var ofTarget))
            _openedFloatingMap[target] = ofTarget = [];
        ofTarget[id] = floating;
        floating.ClosedEvent.Subscribe(_ =>
        {
            if (ofTarget.Remove(id) && ofTarget.Count == 0)
                _openedFloatingMap.Remove(target);
        });
        floating.SetData(data, layer);
        return floating;
    }

    public UIFloatingBase? GetFloating(IFloatable target, EFloatingId id) =>
        _openedFloatingMap.GetValueOrDefault(target)?.GetValueOrDefault(id);

    public UIFloatingBase? GetFloating(EFloatingId id) => GetFloatings(id).FirstOrDefault();

    public IEnumerable<UIFloatingBase> GetFloatings(EFloatingId id) =>
        _openedFloatingMap.Values.Select(ofTarget => ofTarget.GetValueOrDefault(id)).OfType<UIFloatingBase>();

    public IEnumerable<UIFloatingBase> GetFloatings(IFloatable target) =>
        _openedFloatingMap.GetValueOrDefault(target)?.Values ?? Enumerable.Empty<UIFloatingBase>();

    [Listed]
    public void CloseFloating(IFloatable target, EFloatingId id) => GetFloating(target, id)?.Close();

    [Listed]
    public void CloseFloatings(IFloatable target) => Close(GetFloatings(target));

    public void CloseAll() => Close(All());

    /// <summary>
    /// Moves the interface to the canvas above or below the fog. Called when the fog over the target has gone or come back.
    /// </summary>
    internal void ChangeTargetCanvas(UIFloatingBase floating, EFloatingTargetCanvas layer) =>
        floating.Owner.SetParent(GetOrAddTargetCanvas(layer, floating.FloatingData!.Row.SortingOrder).Owner);

    /// <summary>Returns the canvas for that sorting order, which all interface of the order shares.</summary>
    public Canvas GetOrAddTargetCanvas(EFloatingTargetCanvas layer, int sortingOrder)
    {
        if (_sortingOrderCanvasMap.TryGetValue((layer, sortingOrder), out var canvas) && canvas.IsAlive())
            return canvas;
        var above = UIManager.Instance.GetFloatingCanvas(layer);
        var made = new SceneObject($"SortingOrder : {sortingOrder}", above.Owner);
        made.MakeRect().Fill();
        canvas = made.Add(new Canvas { SortingLayer = above.SortingLayer, SortingOrder = above.SortingOrder + sortingOrder });
        canvas.Enabled = UIManager.Instance.AreFloatingsEnabled.Value;
        _sortingOrderCanvasMap[(layer, sortingOrder)] = canvas;
        return canvas;
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        FloatingEventControl.Dispose();
        foreach (var floating in All())
            floating.CloseAtExit();
        _openedFloatingMap.Clear();
        foreach (var canvas in _sortingOrderCanvasMap.Values)
            canvas.OrNull()?.Owner.Destroy();
        _sortingOrderCanvasMap.Clear();
    }

    private void SetEnableFloatings(bool isEnable)
    {
        foreach (var canvas in _sortingOrderCanvasMap.Values)
            canvas.SetEnabledSafe(isEnable);
    }

    private UIFloatingBase[] All() => [.. _openedFloatingMap.Values.SelectMany(static ofTarget => ofTarget.Values)];

    private static void Close(IEnumerable<UIFloatingBase> floatings)
    {
        foreach (var floating in floatings.Reverse().ToArray())
            floating.OrNull()?.Close();
    }
}
