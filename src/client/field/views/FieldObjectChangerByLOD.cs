using Engine;
using R3;

namespace Verdanth;

public enum EVisualState
{
    /// <summary>The object itself is drawn: its full look.</summary>
    ZoomInOut,

    /// <summary>An icon stands for the object.</summary>
    Minimalize,
}

/// <summary>Decides by the zoom level whether an object's view is an icon, and whether its tag is hidden.</summary>
public sealed class FieldObjectChangerByLOD : Component
{
    /// <summary>How the view looks within a range of zoom levels. If a level is in several ranges, the first of them is used.</summary>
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

    // The most seconds for which an icon waits for the pictures of the full look.
    private const double LongestWait = 1;

    private readonly Lifetime _lookComes = new();
    private List<VisualSettingsByLOD> _visualSettingByLOD = [];
    private List<ELevelOfDetail> _uiHideLOD = [];
    private MinimalizeFieldObjectBase? _minializeFieldObjectBase;
    private ELevelOfDetail? _zoomChangeUpdatedLOD;

    public EVisualState VisualState { get; private set; }

    /// <summary>True at zoom levels at which the view's tag is hidden.</summary>
    public ReactiveProperty<bool> UIHideState { get; } = new(false);

    /// <summary>Begins to load the pictures of the full look, and returns whether they are loaded. The icon stays until they are.</summary>
    public Func<bool>? IsLookThere { get; set; }

    public MinimalizeFieldObjectBase? MinimalizeInstance => _minializeFieldObjectBase;

    /// <summary>Raised when the full look has replaced the icon, or the icon the full look.</summary>
    public Signal<EVisualState> OnVisualStateChanged { get; } = new();

    /// <summary>
    /// Resets a view from its pool, so that it begins with its full look, as a new one does, and not with the icon of its last use.
    /// </summary>
    public void StartAnew()
    {
        _lookComes.Clear();
        _zoomChangeUpdatedLOD = null;
        VisualState = EVisualState.ZoomInOut;
        _minializeFieldObjectBase?.Owner.Active = false;
    }

    protected override void OnCreated() => Life.Add(_lookComes);

    public void OnUpdate(ELevelOfDetail level)
    {
        if (_zoomChangeUpdatedLOD == level)
            return;
        _zoomChangeUpdatedLOD = level;
        UIHideState.Value = _uiHideLOD.Contains(level);
        if (_visualSettingByLOD.Find(range => range.MinLod <= level && level <= range.MaxLod) is not { } setting)
            return;
        _lookComes.Clear();
        if (setting.State == VisualState)
            return;
        if (setting.State == EVisualState.Minimalize || IsLookThere?.Invoke() != false)
        {
            Change(setting.State);
            return;
        }
        _lookComes.Run(async token =>
        {
            var latest = GameClock.RealTime + LongestWait;
            await Wait.Until(() => IsLookThere() || GameClock.RealTime > latest, token);
            Change(setting.State);
        });
    }

    private void Change(EVisualState state)
    {
        VisualState = state;
        OnVisualStateChanged.Raise(state);
    }
}
