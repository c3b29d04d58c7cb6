using Engine;
using R3;

namespace Verdanth;

/// <summary>The update groups.</summary>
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
/// How often and how long the listeners of a group run. The wait can grow with the distance of the camera, with a low
/// frame rate and with the graphic quality; of these factors the largest counts.
/// </summary>
[Inline]
public sealed class UpdaterPreset
{
    public enum EUpdateType
    {
        /// <summary>Everybody, each time.</summary>
        None,

        /// <summary>From a random one on, until the time is over.</summary>
        TimeOut,

        /// <summary>The same; then all are dropped, also those that were not reached.</summary>
        TImeOut_Remove,

        /// <summary>The same, and those that have waited longer than the time allows are not called.</summary>
        DeadTimeOut,

        /// <summary>In turns: the next pass goes on where this one stopped.</summary>
        DelayByMS,

        /// <summary>Once each; who was not reached goes first in the next pass.</summary>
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

    /// <summary>Seconds between passes, before the factors.</summary>
    public float DefaultWaitSecond;

    /// <summary>Milliseconds that a pass may take.</summary>
    public int TimeOutMS;

    private float _updateSpeedMultiplePerLOD = 1;
    private float _updateSpeedMultiplePerFPS = 1;
    private float _updateSpeedMultiplePerGraphicQuality = 1;

    public float WaitSecond { get; private set; }
    public int WaitMilliSecond { get; private set; }

    /// <summary>Keeps the wait true until the lifetime ends.</summary>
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

    // What has no factor leaves the last one.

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

/// <summary>The update groups' presets.</summary>
public sealed class UpdateManagerResource : AssetSingleton<UpdateManagerResource>
{
    private Map<UpdaterPresetType, UpdaterPreset> _updaterPresetDictionary = [];

    public UpdaterPreset? GetUpdaterPreset(UpdaterPresetType type) => _updaterPresetDictionary.Get(type);
}
