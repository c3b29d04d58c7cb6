using Engine;
using R3;

namespace Verdanth;

public enum EVisualState
{
    /// The full look.
    ZoomInOut,
    /// An icon.
    Minimalize,
}

/// Tells a view at which zoom levels it is an icon, and at which its tag is hidden.
public sealed class FieldObjectChangerByLOD : Component
{
    /// What a range of levels shows; the first range that holds a level counts.
    [Inline]
    public sealed class VisualSettingsByLOD
    {
        [Required] public EVisualState State;
        [Required] public ELevelOfDetail MinLod;
        [Required] public ELevelOfDetail MaxLod;
    }

    private List<VisualSettingsByLOD> _visualSettingByLOD = [];
    private List<ELevelOfDetail> _uiHideLOD = [];
    private MinimalizeFieldObjectBase? _minializeFieldObjectBase;
    private ELevelOfDetail? _zoomChangeUpdatedLOD;

    public EVisualState VisualState { get; private set; }

    /// Nothing hangs over the view at this level.
    public ReactiveProperty<bool> UIHideState { get; } = new(false);

    public MinimalizeFieldObjectBase? MinimalizeInstance => _minializeFieldObjectBase;

    /// Real changes only.
    public Signal<EVisualState> OnVisualStateChanged { get; } = new();

    public void OnUpdate(ELevelOfDetail level)
    {
        if (_zoomChangeUpdatedLOD == level) return;
        _zoomChangeUpdatedLOD = level;
        UIHideState.Value = _uiHideLOD.Contains(level);
        if (_visualSettingByLOD.Find(range => range.MinLod <= level && level <= range.MaxLod) is not { } setting) return;
        if (_minializeFieldObjectBase is { } icon) icon.Owner.Active = setting.State == EVisualState.Minimalize;
        if (setting.State == VisualState) return;
        VisualState = setting.State;
        OnVisualStateChanged.Raise(VisualState);
    }
}
