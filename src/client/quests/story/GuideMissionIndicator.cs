using DataCenter;

namespace Verdanth;

/// <summary>Points a hand at the story's panel when a newcomer has done nothing for a while. Any touch removes the hand.</summary>
public sealed class GuideMissionIndicator : IDisposable
{
    private const string GuideEffectId = "GuideMissionIndicator";

    private readonly Lifetime _running = new();
    private DateTime _lastClickTime;

    /// <summary>
    /// Shows the hand from now on whenever the player does nothing for a while, until the temple's level is above the setting
    /// `GuideMissionIndicatorLevel`.
    /// </summary>
    public void Start()
    {
        _running.Clear();
        _lastClickTime = TimeUtil.Now;
        NewInputManager.Instance.OnInputHappened.Listen(_running, () => _lastClickTime = TimeUtil.Now);
        // Keys don't remove the hand as touches do. But Escape opens a window, which the hand must not cover.
        UIManager.Instance.OnPopupOpenSubject.Subscribe(
            _running,
            static _ => IndicatorManager.Instance.TurnOffFocusPosition(GuideEffectId, manualUpdate: false)
        );
        Util.PeriodicCall(Tick, 1).EndWith(_running);
    }

    public void Dispose() => _running.Dispose();

    // Whether something has the player's attention, or the story's panel can't be seen.
    private static bool IsBusy =>
        UIManager.Instance.GetLastOpenedPopup() is not null
        || UIManager.Instance.HasOpened<UILayerPopupBase>()
        || IndicatorManager.Instance.IsFocusing
        || TrailEffectManager.Instance.IsFlying
        || TutorialManager.HoldsInput
        || ConstructionManager.Instance.Tiler is { IsTemporaryConstructionMode: true }
        || !UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>()
        || !LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod);

    private void Tick()
    {
        if (MyCharacterContextManager.Instance.MyCityData?.TempleLevel > EGeneralSetting.GuideMissionIndicatorLevel.GetNodeValue())
        {
            _running.Clear();
            return;
        }
        var isIdle = (TimeUtil.Now - _lastClickTime).TotalMilliseconds >= EGeneralSetting.GuideMissionIndicatorTime.GetNodeValue();
        if (isIdle && !IsBusy && ShortcutManager.Instance.TryGetGuideEffect(GuideEffectId, out var guide))
            guide.PlayGuideEffect();
    }
}
