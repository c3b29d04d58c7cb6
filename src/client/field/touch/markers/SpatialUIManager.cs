using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws on the map's ground: the lines along which troops march, rings around selected objects, and the circle that fills during a long
/// press.
/// </summary>
public sealed partial class SpatialUIManager : ComponentSingleton<SpatialUIManager>
{
    private readonly Dictionary<
        IInputVisualizableProxy,
        (IInputVisualizableProxy To, SpatialPathPreviewUI Preview)
    > _pathPreviewUIInstances = [];
    private readonly Dictionary<long, SpatialRingUI> _selectorUIInstances = [];
    private SpatialRingUI? _longPress,
        _fieldSelector;
    private SceneObject _target = null!;

    /// <summary>Map units that a pixel covers in the middle of the screen, if the screen is 720 pixels high.</summary>
    internal static float UnitsToPixel =>
        CameraManager.IsCreated && CameraManager.Instance is { DistanceFromViewPoint: > 0 } camera
            ? 2 * camera.DistanceFromViewPoint * MathF.Tan(camera.FOV * MathF.PI / 360) / 720
            : 0.05f;

    internal Texture Dashes { get; private set; } = Texture.White;

    /// <summary>
    /// Shows a dashed line from one object to another until `ClearPathPreview` is called. Only one such line can begin at an object.
    /// </summary>
    public void ShowPathPreview(IInputVisualizableProxy? from, IInputVisualizableProxy? to)
    {
        if (from is null || to is null)
            return;
        if (_pathPreviewUIInstances.TryGetValue(from, out var shown))
        {
            if (shown.To == to)
                return;
            ClearPathPreview(from);
        }
        if (Take<SpatialPathPreviewUI>(SpecialUIResource.Instance.SpatialPathPreviewUITemplate) is not { } preview)
            return;
        preview.Set(from, to);
        _pathPreviewUIInstances[from] = (to, preview);
    }

    public void ClearPathPreview(IInputVisualizableProxy? from)
    {
        if (from is not null && _pathPreviewUIInstances.Remove(from, out var shown))
            shown.Preview.Clear(isImmediate: true).Forget();
    }

    [Listed]
    public void ClearAllPathPreviews(bool clearImmediate)
    {
        foreach (var (_, preview) in _pathPreviewUIInstances.Values)
            preview.Clear(clearImmediate).Forget();
        _pathPreviewUIInstances.Clear();
    }

    /// <summary>
    /// Returns a line for a marching troop, in the colour of its side. The troop draws the line, and ends it with `ClearAndKeep`.
    /// </summary>
    public SpatialPathUI? GetPathRender(ERelationship relationship)
    {
        var path = Take<SpatialPathUI>(SpecialUIResource.Instance.SpatialPathUITemplate);
        path?.SetRelationship(relationship);
        return path;
    }

    /// <summary>Shows a ring around an object that is selected or held.</summary>
    public void ShowSelectorUI(IInputVisualizableProxy one)
    {
        if (
            _selectorUIInstances.ContainsKey(one.GetIdentification())
            || Take<SpatialRingUI>(SpecialUIResource.Instance.SelectorTemplate) is not { } ring
        )
            return;
        ring.Follow(one);
        _selectorUIInstances[one.GetIdentification()] = ring;
    }

    public void HideSelectorUI(IInputVisualizableProxy one)
    {
        if (_selectorUIInstances.Remove(one.GetIdentification(), out var ring))
            Keep(ref ring);
    }

    public bool HasSelectorUI(long id) => _selectorUIInstances.ContainsKey(id);

    private IInputVisualizableProxy? _longPressed;

    /// <summary>Shows the circle that fills under an object during a long press.</summary>
    public void ShowQuickSelector(IInputVisualizableProxy one) => ShowLongPress(one)?.Follow(one);

    /// <summary>Hides the circle that fills during a long press, if it is under this object.</summary>
    public void HideQuickSelector(IInputVisualizableProxy one)
    {
        if (_longPressed == one)
            Keep(ref _longPress);
    }

    /// <summary>Shows the circle that fills on open ground during a long press.</summary>
    public void ShowFieldPicker(Vector2 position, float radius) => ShowLongPress(null)?.Stay(position, radius);

    public void HideFieldPicker() => Keep(ref _longPress);

    /// <summary>Shows a ring around a position that the player has picked.</summary>
    public void ShowFieldSelectorUI(Vector2 position, float radius)
    {
        Keep(ref _fieldSelector);
        _fieldSelector = Take<SpatialRingUI>(SpecialUIResource.Instance.FieldSelectorTemplate);
        _fieldSelector?.Stay(position, radius);
    }

    public void HideFieldSelectorUI() => Keep(ref _fieldSelector);

    protected override void OnCreated()
    {
        base.OnCreated();
        _target = new SceneObject("SpatialUIObject", Owner);
        Dashes = DrawDash().EndWith(Life);
        // At the farthest zoom, the map shows neither the lines along which troops march nor the rings around selected objects.
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, level => _target.Active = !LODViewResource.IsFilterView(level));
    }

    private SpatialRingUI? ShowLongPress(IInputVisualizableProxy? one)
    {
        _longPressed = one;
        Keep(ref _longPress);
        _longPress = Take<SpatialRingUI>(SpecialUIResource.Instance.LongPressTemplate);
        var milliseconds = EGeneralSetting.LongPressTime.GetNodeValue();
        _longPress?.CountDown(milliseconds > 0 ? milliseconds / 1000f : InputStatics.TermOfLongpressFire);
        return _longPress;
    }

    private T? Take<T>(AssetRef<Template>? template)
        where T : class => template is { } address ? ObjectPool.Take(address, _target)?.Find<T>() : null;

    private static void Keep(ref SpatialRingUI? ring)
    {
        ObjectPool.Keep(ring.OrNull()?.Owner);
        ring = null;
    }

    // Draws the picture of a dash: a thin line with an arrowhead that points to the line's end, and a gap that takes half of the length.
    private static Texture DrawDash()
    {
        const int width = 160;
        const int height = 32;
        const float tail = width * 0.22f;
        const float neck = width * 0.58f;
        const float tip = width * 0.72f;
        const float middle = height / 2f;
        const float dash = height * 0.2f;
        const float head = middle - 1;
        var pixels = new byte[width * height];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            var (along, aside) = (x + 0.5f, MathF.Abs(y + 0.5f - middle));
            var onDash = dash - Vector2.Distance(new Vector2(along, aside), new Vector2(Math.Clamp(along, tail, neck), 0));
            var onHead = MathF.Min(along - neck, head * (tip - along) / (tip - neck) - aside);
            pixels[y * width + x] = (byte)(Math.Clamp(MathF.Max(onDash, onHead) + 0.5f, 0, 1) * 255);
        }
        var texture = new Texture(width, height, TextureFormat.Cover, TextureFilter.Mipmapped) { Repeats = true };
        texture.Set(pixels);
        return texture;
    }
}
