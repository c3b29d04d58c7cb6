using R3;

namespace Verdanth;

/// <summary>The groups of listeners that `UpdateManager` calls.</summary>
public enum UpdaterPresetType
{
    Update = 0,
    CheckFPS = 1,
    FilterView = 3,
    UnitAnimation = 6,
    FieldObjectChanger = 11,
    BattleFloating = 12,
    RaidBossHpUIOnCheck = 100,
}

/// <summary>
/// How often a group's listeners are called, and for how long. The wait between two passes can grow with the camera's distance, a low frame
/// rate and the graphic quality. Each of them has a factor, and only the largest factor is used.
/// </summary>
[Inline]
public sealed class UpdaterPreset
{
    public enum EUpdateType
    {
        /// <summary>Calls all listeners in each pass.</summary>
        None,

        /// <summary>Begins with a random listener and stops when the time is over.</summary>
        TimeOut,

        /// <summary>Like `TimeOut`, but then removes all listeners, even those that were not called.</summary>
        TImeOut_Remove,

        /// <summary>Like `TImeOut_Remove`, but does not call listeners that were added longer ago than the time limit.</summary>
        DeadTimeOut,

        /// <summary>Stops when the time is over. The next pass goes on from there.</summary>
        DelayByMS,

        /// <summary>Calls each listener once and removes it. Those that were not reached are the first in the next pass.</summary>
        DelayByMS_Remove,
    }

    public enum EGraphicQualityType
    {
        Lower,
        Middle,
        Upper,
    }

    public EUpdateType UpdateType;
    public bool CheckLOD;
    public Map<ELevelOfDetail, float> UpdateSpeedPerLODDictionary = [];
    public bool CheckFPS;
    public Map<FPSUpdater.FPSState, float> UpdateSpeedPerFPSDictionary = [];
    public bool CheckGraphicQuality;
    public Map<EGraphicQualityType, float> UpdateSpeedPerGraphicQualityDictionary = [];

    /// <summary>Seconds between two passes through the listeners while all factors are 1.</summary>
    public float DefaultWaitSecond;

    /// <summary>Milliseconds that a pass through the listeners may take.</summary>
    public int TimeOutMS;

    private float _updateSpeedMultiplePerLOD = 1;
    private float _updateSpeedMultiplePerFPS = 1;
    private float _updateSpeedMultiplePerGraphicQuality = 1;

    public float WaitSecond { get; private set; }
    public int WaitMilliSecond { get; private set; }

    /// <summary>Updates `WaitSecond` whenever one of its factors changes.</summary>
    public void Start(Lifetime until)
    {
        if (CheckLOD)
            CoreGame.Current.LevelOfDetail.Subscribe(until, RefreshUpdateSpeedRatioPerLOD);
        if (CheckFPS)
            FPSUpdater.FPSStateReactive.Subscribe(until, RefreshUpdateSpeedRatioPerFPS);
        if (CheckGraphicQuality)
            CoreGame.Current.SubscribeGraphicQuality(RefreshUpdateSpeedRatioPerGraphicOption).EndWith(until);
        RefreshWaitSecond();
    }

    // When a new level of detail, frame rate or quality has no factor, the previous factor stays.

    public void RefreshUpdateSpeedRatioPerLOD(ELevelOfDetail level) =>
        Refresh(UpdateSpeedPerLODDictionary, level, ref _updateSpeedMultiplePerLOD);

    public void RefreshUpdateSpeedRatioPerFPS(FPSUpdater.FPSState state) =>
        Refresh(UpdateSpeedPerFPSDictionary, state, ref _updateSpeedMultiplePerFPS);

    public void RefreshUpdateSpeedRatioPerGraphicOption(int graphicQuality) =>
        Refresh(UpdateSpeedPerGraphicQualityDictionary, (EGraphicQualityType)graphicQuality, ref _updateSpeedMultiplePerGraphicQuality);

    public void RefreshWaitSecond()
    {
        var factor = Math.Max(_updateSpeedMultiplePerLOD, Math.Max(_updateSpeedMultiplePerFPS, _updateSpeedMultiplePerGraphicQuality));
        WaitSecond = factor * DefaultWaitSecond;
        WaitMilliSecond = (int)MathF.Round(WaitSecond * 1000);
    }

    private void Refresh<TKey>(Map<TKey, float> factors, TKey key, ref float factor)
        where TKey : notnull
    {
        if (!factors.TryGetValue(key, out var stored))
            return;
        factor = stored;
        RefreshWaitSecond();
    }
}

/// <summary>The settings with the preset of each update group.</summary>
public sealed class UpdateManagerResource : AssetSingleton<UpdateManagerResource>
{
    private Map<UpdaterPresetType, UpdaterPreset> _updaterPresetDictionary = [];

    public UpdaterPreset? GetUpdaterPreset(UpdaterPresetType type) => _updaterPresetDictionary.Get(type);
}
