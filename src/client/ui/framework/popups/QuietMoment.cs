namespace Verdanth;

/// <summary>
/// Tells when a window may open by itself: once the player has left the screen alone for the given seconds. A player who has just closed a
/// window or placed a building is about to do the next thing.
/// </summary>
public sealed class QuietMoment(double seconds = QuietMoment.UsualSeconds)
{
    public const double UsualSeconds = 8;

    /// <summary>A short wait, but long enough for a window to open that the player has just asked for.</summary>
    public const double ShortSeconds = 2;

    private double _since;
    private long _lastFrame = -1;

    /// <summary>Whether the main screen is shown without any window over it.</summary>
    public static bool IsScreenFree =>
        UISceneManager.Instance.CurrentUIScene is UIHUD
        && UIManager.Instance.GetLastOpenedPopup() is null
        && !UIManager.Instance.HasOpened<UILayerPopupBase>();

    /// <summary>Whether a new window would cover nothing that the player has opened or selected.</summary>
    public static bool IsPlayerIdle =>
        IsScreenFree
        && VillageManager.Instance.Tiler?.SelectedVillageObject is null
        && !CameraManager.Instance.CameraLocked
        && !NewInputManager.Instance.PrimaryTouchDown
        && !TutorialManager.HoldsInput;

    /// <summary>Whether enemies march on the player's city or fight for it. Nothing opens by itself then.</summary>
    public static bool IsCityThreatened =>
        MyCharacterContextManager.Instance.MyCityData is { IsInBattle: true }
        || EarlyWarningManager.Instance.FullList.Any(static warning =>
            warning.Category is EEarlyWarningCategory.Attack or EEarlyWarningCategory.RallyAttack
            && warning.TargetOwnerData.FieldObjectType == EFieldObjectType.City
        );

    /// <summary>
    /// Whether the player's city is threatened, or one of the player's armies fights or is about to: the player may want to watch.
    /// </summary>
    public static bool IsFightNear => IsCityThreatened || TroopManager.Instance.GetPlayerUserTroops().Any(IsOutToFight);

    /// <summary>
    /// Returns whether the player has left the screen alone for long enough. To be called in each frame: a frame without a call starts the
    /// time anew, since something else was in the way then.
    /// </summary>
    public bool HasCome()
    {
        if (!IsPlayerIdle || IsFightNear)
            return false;
        if (GameClock.Frame != _lastFrame + 1)
            _since = GameClock.Time;
        _lastFrame = GameClock.Frame;
        return GameClock.Time - _since >= seconds;
    }

    private static bool IsOutToFight(FieldObjectUserTroop troop) =>
        troop.IsInBattle
        || troop.CurrentTroopState == TroopState.Moving && IsFoe(troop.UserTroopTarget)
        || RallyManager.Instance.GetRallyInfoFromTroopObjectId(troop.ObjectId) is { IsGathering: false };

    private static bool IsFoe(IFieldObject? target) =>
        target is not null && target.GetObjectType() != EFieldObjectType.GatherObject && !target.IsMineOrAlly();
}
