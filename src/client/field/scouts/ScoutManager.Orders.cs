using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Checks what scouts may spy on and what that costs, and sends the orders to scouts.</summary>
public sealed partial class ScoutManager
{
    /// <summary>
    /// Returns why a target cannot be spied on; null when it can. If `prevCheckPosition` is given, a city that has left that position is
    /// refused.
    /// </summary>
    public static Refusal? GetScoutRefusal(FieldObjectCommon target, Vector2? prevCheckPosition = null, bool checkEnoughCurrency = false)
    {
        if (target.IsAlly())
            return new Refusal("FailedScoutAlly");
        if (target is FieldObjectUserTroop { IsStay: true })
            return new Refusal("FailedScoutTroop");
        if (target is FieldObjectUserTroop { CurrentTroopState: TroopState.Defeating })
            return new Refusal("FailedScoutDeathTroop");
        if (target is IOccupiedBuilding building && IsProtected(building.GetBuildingState()))
            return new Refusal("FailedScoutShield");
        if (target is FieldObjectCity { ShieldState: true } city)
            return city.GetAttackRefusal(isRally: false);
        var hasMoved = target is FieldObjectCity && prevCheckPosition is { } before && !Engine.Geometry.Same(before, target.Position);
        if (hasMoved || !target.IsAlive)
            return new Refusal("FailedScoutDelete");
        if (GetScoutCost(target) is not { } cost)
            return new Refusal("FailedScoutCityLevel", ScoutRules.GetMostLevelGap(DataContext.Tables));
        if (ObservationPost is null)
            return new Refusal("FailedScoutBuilding");
        var canPay = !checkEnoughCurrency || StuffUtil.IsEnoughStuff(cost.Type, cost.Id, cost.Amount);
        return canPay ? null : new Refusal("FailedScoutResource");
    }

    /// <summary>Returns the cost of spying on the target; null when the target's city has too high a level for the player.</summary>
    public static UIStuffIcon.DataParam? GetScoutCost(FieldObjectCommon target)
    {
        var gap = target.OwnerCityLevel - VillageManager.MyVillageData.TempleLevel ?? 0;
        var currency = StatManager.Instance.IsStatOpen(ScoutRules.GoldStat) ? ECurrencyType.Gold : ECurrencyType.Food;
        return ScoutRules.GetCost(DataContext.Tables, gap) is { } amount ? new(EStuffType.Currency, currency.ToString(), amount) : null;
    }

    /// <summary>Closes the open panel, and lets the player choose the scout that goes to an enemy or a memorial.</summary>
    public void OpenDispatch(FieldObjectCommon target) => UIScoutProcessionLayerPopup.Open(target.GetWorldPosition(), target);

    public static void RequestExplore(ScoutData scout, Vector2 position) =>
        scout
            .Order<SC_EXPLORE_FOG>(
                new CS_EXPLORE_FOG
                {
                    scoutIndex = scout.Index,
                    position = position,
                    waitingFlag = WillBeWaitAfterScout,
                }
            )
            .Forget();

    /// <summary>
    /// Sends a scout to spy on a target. If that is an act of war, the player may first be asked to agree to lose the peace shield or to
    /// get the war frenzy. After the answer, the target is checked again.
    /// </summary>
    public void RequestRecon(ScoutData scout, long targetId, Vector2 position)
    {
        if (BuffManager.Instance.NeedActiveWarFrenzyBuff(targetId))
            BuffManager.Instance.ActiveWarFrenzy(Send);
        else
            Send();

        void Send()
        {
            if (FieldObjectContextManager.Instance.GetFieldObject(targetId) is not { } target)
                UIToastManager.Instance.ShowToast("FailedScoutDelete");
            else if (GetScoutRefusal(target, position, checkEnoughCurrency: true) is { } refusal)
                refusal.Show();
            else
                scout.Order<SC_SCOUT_RECON>(new CS_SCOUT_RECON { scoutIndex = scout.Index, targetObjectId = targetId }).Forget();
        }
    }

    /// <summary>Returns the toast that tells why a memorial needs no scout; null when it needs one.</summary>
    public static string? GetMemorialRefusal(FieldObjectMemorial memorial) =>
        memorial.State switch
        {
            EMemorialState.Activating => "FailedMemorialAlreadyActivating",
            EMemorialState.Restoring => "FailedMemorialAlreadyRestoring",
            EMemorialState.Active => "FailedMemorialAlreadyActive",
            _ => null,
        };

    /// <summary>Sends a scout to a memorial, to restore it or to wake it.</summary>
    public static void RequestMemorialWork(ScoutData scout, FieldObjectMemorial memorial)
    {
        var (index, spot, waits) = (scout.Index, memorial.SpawnTemplateId, WillBeWaitAfterScout);
        if (memorial.State == EMemorialState.Restorable)
            scout
                .Order<SC_MEMORIAL_RESTORE>(
                    new CS_MEMORIAL_RESTORE
                    {
                        scoutIndex = index,
                        spawnTemplateId = spot,
                        waitingFlag = waits,
                    }
                )
                .Forget();
        else if (memorial.State == EMemorialState.Deactive)
            scout
                .Order<SC_MEMORIAL_ACTIVATE>(
                    new CS_MEMORIAL_ACTIVATE
                    {
                        scoutIndex = index,
                        spawnTemplateId = spot,
                        waitingFlag = waits,
                    }
                )
                .Forget();
    }

    private static bool IsProtected(EOccupiedBuildingState state) =>
        state is EOccupiedBuildingState.Locked or EOccupiedBuildingState.OpenWait or EOccupiedBuildingState.Closed;
}
