using R3;

namespace Verdanth;

public enum EVisualState
{
    /// <summary>The object's full drawing is shown.</summary>
    ZoomInOut,

    /// <summary>An icon is shown instead of the full drawing.</summary>
    Minimalize,
}

/// <summary>Decides by the zoom level whether a map object is shown as an icon, and whether its tag is hidden.</summary>
public sealed class FieldObjectChangerByLOD : Component
{
    /// <summary>
    /// How the object is shown at the zoom levels from `MinLod` to `MaxLod`. If several of these settings hold for a level, the first is
    /// used.
    /// </summary>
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

    // The longest time for which an icon waits until the pictures of the object's full drawing are loaded, in seconds.
    private const double LongestWait = 1;

    private readonly Lifetime _lookComes = new();
    private List<VisualSettingsByLOD> _visualSettingByLOD = [];
    private List<ELevelOfDetail> _uiHideLOD = [];
    private MinimalizeFieldObjectBase? _minializeFieldObjectBase;
    private ELevelOfDetail? _zoomChangeUpdatedLOD;

    public EVisualState VisualState { get; private set; }

    /// <summary>True at zoom levels at which the object's tag is hidden.</summary>
    public ReactiveProperty<bool> UIHideState { get; } = new(false);

    /// <summary>
    /// Begins to load the pictures of the object's full drawing, and returns whether they are loaded. The icon stays until they are.
    /// </summary>
    public Func<bool>? IsLookThere { get; set; }

    public MinimalizeFieldObjectBase? MinimalizeInstance => _minializeFieldObjectBase;

    /// <summary>Raised when the object's full drawing has to replace its icon, or the icon the full drawing.</summary>
    public Signal<EVisualState> OnVisualStateChanged { get; } = new();

    /// <summary>
    /// Resets a component that comes from the pool, so that it begins with the full drawing, and not with the icon of its last use.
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
