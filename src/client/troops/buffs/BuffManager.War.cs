using DataCenter;

namespace Verdanth;

/// <summary>
/// The two buffs of war. The peace shield protects a city. Whoever attacks a player loses it, and has the war frenzy for a while, during
/// which no new shield can be raised.
/// </summary>
public sealed partial class BuffManager
{
    private bool _activeWarFrenzyPopup;

    /// <summary>Whether the peace shield keeps everybody from attacking the player's city.</summary>
    public bool HasPeaceShield => IsExistBuffType(EBuffType.PeaceShield);

    [Listed]
    public bool CanUsePeaceShield(long targetObjectId) => !NeedActiveWarFrenzyBuff(targetObjectId);

    /// <summary>
    /// Whether a march to this target is an act of war. For a target outside the loaded map that is known only if one of the player's
    /// troops marches there; otherwise this is false.
    /// </summary>
    public bool NeedActiveWarFrenzyBuff(long targetObjectId) =>
        MyTroopContextMananger.Instance.FindTarget(targetObjectId)?.IsWarFrenzyBuffRequired() ?? false;

    /// <summary>
    /// Runs `action`, an act of war. If that would end the shield or bring the war frenzy, the player must agree first. Calls while that
    /// question is open are ignored.
    /// </summary>
    public void ActiveWarFrenzy(Action action)
    {
        if (_activeWarFrenzyPopup)
            return;
        var hasShield = HasPeaceShield;
        var frenzy = GetWarFrenzyBuff();
        if (IsExistBuffType(EBuffType.WarFrenzy) || frenzy is null && !hasShield)
            action();
        else if (frenzy is null)
            Ask("PeaceShieldDisappearNotice", 0, action).Forget();
        else
            Ask(hasShield ? "WarFrenzyActivateAlertPopup" : "WarFrenzyActivatePopup", frenzy.ApplyTypeValue / 60, action).Forget();
    }

    // The time that the shield still protects the city, as text; empty without a shield.
    private string ShieldTime
    {
        get
        {
            var shields = _buffMap.Values.Where(static buff => RowOf(buff)?.BuffType == EBuffType.PeaceShield);
            var end = shields.Select(static buff => buff.startTime.AddSeconds(buff.buffApplyTypeValue)).DefaultIfEmpty().Max();
            return FieldObjectTimeUtil.GetCountDownText(end - TimeUtil.Now);
        }
    }

    // Returns the war frenzy that the temple's level gives; null when the level is too low for it.
    private static DataCenter.BuffInfo.DataNode? GetWarFrenzyBuff()
    {
        var temple = Array.Find(Tables.BuildingTemple.DataList, static row => row.Level == CharacterHelper.TempleLevel);
        return Tables.BuffInfo.GetDataNode(temple?.BuffId ?? "");
    }

    private async Task Ask([RowOf("UIPopup")] string popupId, int minutes, Action action)
    {
        _activeWarFrenzyPopup = true;
        try
        {
            await UIManager.UntilClosed(UIManager.Instance.Ask(popupId, action, minutes, ShieldTime));
        }
        finally
        {
            _activeWarFrenzyPopup = false;
        }
    }

    /// <summary>The toast that says why no shield may be raised now; null when one may.</summary>
    public string? GetShieldRefusal()
    {
        if (IsExistBuffType(EBuffType.WarFrenzy))
            return "Fail_DoNotUseByWarFrenzy";
        var troops = TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).ToArray();
        if (troops.Any(one => one.FieldObjectType == EFieldObjectType.Scout && NeedActiveWarFrenzyBuff(one.MoveTargetObjectId)))
            return "Fail_PeaceShieldScout";
        foreach (var troop in troops.Where(static one => one.FieldObjectType is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop))
        {
            if (troop.FieldObjectType == EFieldObjectType.RallyTroop)
                return "Fail_PeaceShieldRally";
            if (NeedActiveWarFrenzyBuff(troop.MoveTargetObjectId) || NeedActiveWarFrenzyBuff(troop.BattleTargetObjectId))
                return "Fail_PeaceShieldBattle";
            if (RallyManager.IsJoinedRally(troop.ObjectId))
                return "Fail_PeaceShieldRally";
        }
        return null;
    }
}
