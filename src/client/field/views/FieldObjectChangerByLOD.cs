using Engine;
using R3;

namespace Verdanth;

public enum EVisualState
{
    /// <summary>The full look.</summary>
    ZoomInOut,

    /// <summary>An icon.</summary>
    Minimalize,
}

/// <summary>Tells a view at which zoom levels it is an icon, and at which its tag is hidden.</summary>
public sealed class FieldObjectChangerByLOD : Component
{
    /// <summary>What a range of levels shows; the first range that holds a level counts.</summary>
    [Inline]
    public sealed class VisualSettingsByLOD
    {
        [Required]
        public EVisualState State;

        [Required]
        public ELevelOfDetail MinLod;

        [Required]
        public ELevelOfDetail MaxLod;
    }

    private List<VisualSettingsByLOD> _visualSettingByLOD = [];
    private List<ELevelOfDetail> _uiHideLOD = [];
    private MinimalizeFieldObjectBase? _minializeFieldObjectBase;
    private ELevelOfDetail? _zoomChangeUpdatedLOD;

    public EVisualState VisualState { get; private set; }

    /// <summary>Nothing hangs over the view at this level.</summary>
    public ReactiveProperty<bool> UIHideState { get; } = new(false);

    /// <summary>The full look can be drawn; its icon stays as long as that takes.</summary>
    public Func<bool>? IsLookThere { get; set; }

    public MinimalizeFieldObjectBase? MinimalizeInstance => _minializeFieldObjectBase;

    /// <summary>Real changes only.</summary>
    public Signal<EVisualState> OnVisualStateChanged { get; } = new();

    /// <summary>For a view from its pool: it begins with its full look, as a new one does, and not with the icon of its last life.</summary>
    public void StartAnew()
    {
        _zoomChangeUpdatedLOD = null;
        VisualState = EVisualState.ZoomInOut;
        _minializeFieldObjectBase?.Show(false, fades: false);
    }

    public void OnUpdate(ELevelOfDetail level)
    {
        if (_zoomChangeUpdatedLOD == level)
            return;
        _zoomChangeUpdatedLOD = level;
        UIHideState.Value = _uiHideLOD.Contains(level);
        if (_visualSettingByLOD.Find(range => range.MinLod <= level && level <= range.MaxLod) is not { } setting)
            return;
        _minializeFieldObjectBase?.Show(setting.State == EVisualState.Minimalize, fades: setting.State != VisualState, IsLookThere);
        if (setting.State == VisualState)
            return;
        VisualState = setting.State;
        OnVisualStateChanged.Raise(VisualState);
    }
}
