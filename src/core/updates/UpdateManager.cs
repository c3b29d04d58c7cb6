namespace Verdanth;

/// <summary>
/// Calls listeners again and again: in each frame, or as rarely as the preset of their group says. For work on many objects of one kind; a
/// single component overrides `OnFrame` instead.
/// </summary>
public sealed class UpdateManager : ComponentSingleton<UpdateManager>
{
    private readonly List<UpdateGroup> _updaterGroups = [];
    private readonly UpdateObserver _lateUpdate = new(UpdaterPreset.EUpdateType.None);
    private Action? _lateUpdateAction;

    // The value of `TimeSliceController.Clears` when the late update was reserved; null when none is reserved. A different value now means
    // that the reserved update was dropped.
    private int? _lateUpdateReserved;

    public ComponentListenerHandleBase? Add(Action action, bool immediately = false) => Add(UpdaterPresetType.Update, action, immediately);

    /// <summary>
    /// Adds a listener to a group; with `immediately`, also calls it at once. Returns null, without a call, when the group has no preset.
    /// </summary>
    public ComponentListenerHandleBase? Add(UpdaterPresetType presetType, Action action, bool immediately = false)
    {
        if ((FindGroup(presetType) ?? MakeGroup(presetType)) is not { } group)
            return null;
        if (immediately)
            action();
        return group.Observer.AddListener(action);
    }

    /// <summary>Adds a listener that is called in each frame before the updates, or less often while the game is busy.</summary>
    public ComponentListenerHandleBase AddLateUpdateListener(Action listener)
    {
        _lateUpdateAction ??= () =>
        {
            _lateUpdateReserved = null;
            _lateUpdate.Invoke();
        };
        return _lateUpdate.AddListener(listener);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        foreach (var group in _updaterGroups)
            group.Observer.Clear();
        _updaterGroups.Clear();
        _lateUpdate.Clear();
        _lateUpdateAction = null;
        _lateUpdateReserved = null;
    }

    protected override void OnFrame()
    {
        // Groups that are added during this loop are first updated in the next frame.
        for (int i = 0, count = _updaterGroups.Count; i < count && i < _updaterGroups.Count; i++)
            _updaterGroups[i].Update();
    }

    protected override void OnLateFrame()
    {
        var clears = TimeSliceController.Instance.Clears;
        if (_lateUpdateReserved == clears || _lateUpdateAction is null)
            return;
        _lateUpdateReserved = clears;
        TimeSliceThrottler.Instance.ReserveAction(_lateUpdateAction);
    }

    private UpdateGroup? FindGroup(UpdaterPresetType type)
    {
        foreach (var group in _updaterGroups)
            if (group.Type == type)
                return group;
        return null;
    }

    private UpdateGroup? MakeGroup(UpdaterPresetType type)
    {
        if (!UpdateManagerResource.TryGetInstance(out var resource) || resource.GetUpdaterPreset(type) is not { } preset)
            return null;
        preset.Start(Life);
        var group = new UpdateGroup(type, preset);
        _updaterGroups.Add(group);
        return group;
    }

    /// <summary>Calls its listeners each time the wait of its preset is over.</summary>
    private sealed class UpdateGroup(UpdaterPresetType type, UpdaterPreset preset)
    {
        private float _deltaTime;

        public UpdaterPresetType Type => type;
        public UpdateObserver Observer { get; } = new(preset.UpdateType, preset.TimeOutMS);

        public void Update()
        {
            if (_deltaTime < preset.WaitSecond)
            {
                _deltaTime += TimeUtil.DeltaTime;
                return;
            }
            _deltaTime = 0;
            Observer.Invoke();
        }
    }
}
