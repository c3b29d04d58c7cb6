using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The two buffs that rule war: who attacks a player loses the peace shield, and for a while cannot raise another.</summary>
public sealed partial class BuffManager
{
    private bool _activeWarFrenzyPopup;

    /// <summary>Nobody can attack the player's city.</summary>
    public bool HasPeaceShield => IsExistBuffType(EBuffType.PeaceShield);

    [Listed]
    public bool CanUsePeaceShield(long targetObjectId) => !NeedActiveWarFrenzyBuff(targetObjectId);

    /// <summary>Marching at it is an act of war. Of what lies too far away, only the targets of the player's troops are known.</summary>
    public bool NeedActiveWarFrenzyBuff(long targetObjectId) =>
        MyTroopContextMananger.Instance.FindTarget(targetObjectId)?.IsWarFrenzyBuffRequired() ?? false;

    /// <summary>Runs an act of war, after the player has agreed to what it brings. While that question is open, others are dropped.</summary>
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

    // How long the shield still protects the city; empty without one.
    private string ShieldTime
    {
        get
        {
            var shields = _buffMap.Values.Where(static buff => RowOf(buff)?.BuffType == EBuffType.PeaceShield);
            var end = shields.Select(static buff => buff.startTime.AddSeconds(buff.buffApplyTypeValue)).DefaultIfEmpty().Max();
            return FieldObjectTimeUtil.GetCountDownText(end - TimeUtil.Now);
        }
    }

    // Null while the temple is too low for it.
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
