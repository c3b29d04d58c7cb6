using Engine;

namespace Verdanth;

/// <summary>
/// Calls back again and again, in each frame or as rarely as the preset of a group says. For work of many objects of
/// one kind; a single component rather has a frame hook of its own.
/// </summary>
public sealed class UpdateManager : ComponentSingleton<UpdateManager>
{
    private readonly List<UpdateGroup> _updaterGroups = [];
    private readonly UpdateObserver _lateUpdate = new(UpdaterPreset.EUpdateType.None);
    private Action? _lateUpdateAction;

    // The clears that there had been when a late update was reserved: a clear drops what is reserved.
    private int? _lateUpdateReserved;

    public ComponentListenerHandleBase? Add(Action action, bool immediately = false) => Add(UpdaterPresetType.Update, action, immediately);

    /// <summary>Null when the group has no preset; then the action is not called either.</summary>
    public ComponentListenerHandleBase? Add(UpdaterPresetType presetType, Action action, bool immediately = false)
    {
        if ((FindGroup(presetType) ?? MakeGroup(presetType)) is not { } group)
            return null;
        if (immediately)
            action();
        return group.Observer.AddListener(action);
    }

    /// <summary>Called after the frame's updates, once a frame at most; later when there is much to do.</summary>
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
        // Groups that are made meanwhile begin in the next frame.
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

    /// <summary>A pass each time its preset's wait is over.</summary>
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
