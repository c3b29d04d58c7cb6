using DataCenter;

namespace Verdanth;

/// <summary>The view of a troop that belongs to nobody. Beaten, it freezes where it stands.</summary>
public class MonsterTroop : BattleTroop
{
    public override bool DoesOccludeDeco => true;

    /// <summary>Bosses are one large figure, their commander's.</summary>
    public override EAppearanceType GetAppearanceType() => EAppearanceType.SingleMonster;

    protected override void EndBattle(FieldObjectCommon.BattleEndResult result)
    {
        if (result == FieldObjectCommon.BattleEndResult.Lose)
            TroopAppearance?.EndBattle();
    }
}
