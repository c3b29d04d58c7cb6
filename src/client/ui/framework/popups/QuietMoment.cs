using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What opens by itself waits until the player has left the screen alone for so long: whoever has just closed a window or placed a building
/// is about to do the next thing.
/// </summary>
public sealed class QuietMoment(double seconds = QuietMoment.UsualSeconds)
{
    public const double UsualSeconds = 8;

    /// <summary>A window that the player has asked for may be on its way.</summary>
    public const double ShortSeconds = 2;

    private double _since;
    private long _lastFrame = -1;

    /// <summary>The main screen is shown, and no window over it.</summary>
    public static bool IsScreenFree =>
        UISceneManager.Instance.CurrentUIScene is UIHUD
        && UIManager.Instance.GetLastOpenedPopup() is null
        && !UIManager.Instance.HasOpened<UILayerPopupBase>();

    /// <summary>Nothing that the player has opened or selected would be covered.</summary>
    public static bool IsPlayerIdle =>
        IsScreenFree
        && VillageManager.Instance.Tiler?.SelectedVillageObject is null
        && !CameraManager.Instance.CameraLocked
        && !NewInputManager.Instance.PrimaryTouchDown
        && !TutorialManager.HoldsInput;

    /// <summary>Enemies march on the player's city or fight for it: nothing opens by itself over that.</summary>
    public static bool IsCityThreatened =>
        MyCharacterContextManager.Instance.MyCityData is { IsInBattle: true }
        || EarlyWarningManager.Instance.FullList.Any(static warning =>
            warning.Category is EEarlyWarningCategory.Attack or EEarlyWarningCategory.RallyAttack
            && warning.TargetOwnerData.FieldObjectType == EFieldObjectType.City
        );

    /// <summary>The city is threatened, or an army of the player's is about to fight: he may want to watch that.</summary>
    public static bool IsFightNear => IsCityThreatened || TroopManager.Instance.GetPlayerUserTroops().Any(IsOutToFight);

    /// <summary>To be asked in every frame. Where it was not, something else was in the way, and the time begins anew.</summary>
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
