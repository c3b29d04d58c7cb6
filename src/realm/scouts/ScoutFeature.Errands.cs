/*
 * Handles orders to uncover fog and to spy on targets, from the player's request to the scout's
 * work on arrival. Explore and Recon check the request, pack it into a ScoutOrder and pass it to
 * Send. SetOut later calls ExploreAt or SpyOn, which turn that order into the action that runs
 * when the walk ends. Both work from the saved order, so a scout that is resumed in a new run
 * takes the same path. Spying is paid for before the scout leaves.
 */
using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>What scouts are sent for: to uncover the fog, and to spy on cities, troops and other targets.</summary>
internal sealed partial class ScoutFeature
{
    private static readonly TimeSpan ReconTime = TimeSpan.FromSeconds(2);
    /// <summary>
    /// Memorials are not in this list because Uncover gives them a mail of their own.
    /// </summary>
    private static readonly EFieldObjectType[] Discoveries =
    [
        EFieldObjectType.Pass,
        EFieldObjectType.Crack,
        EFieldObjectType.LokiSanctuary,
    ];

    private FogFeature Fog => Realm.Feature<FogFeature>();

    private void Explore(Player player, CS_EXPLORE_FOG message)
    {
        var result = Ground.IsInWorld(message.position) ? Check(player, message.scoutIndex) : EResultCS.FailedFieldObjectInvalidPosition;
        // Fog is looked up only after the checks have passed. If the block has none, the answer is
        // Success with clearImmediately set, and no scout leaves.
        var isClear = result == EResultCS.Success && !Fog.HasFog(player, FogFeature.BlockAt(message.position, RangeOf(player)));
        if (result == EResultCS.Success && !isClear)
        {
            var order = new ScoutOrder
            {
                Way = EScoutState.MoveToTarget,
                Place = message.position,
                Waits = message.waitingFlag,
            };
            Send(player, message.scoutIndex, order);
        }
        player.Send(new SC_EXPLORE_FOG { result = result, clearImmediately = isClear });
    }

    private Action ExploreAt(Player player, Scout scout, ScoutOrder order)
    {
        // The list fixes the cells when the scout sets out, so the check on arrival and the
        // uncovering use the same block even if the player's range changes meanwhile.
        var block = FogFeature.BlockAt(order.Place, RangeOf(player)).ToList();
        return Arrive;

        // When another scout has uncovered the fog already, this one has nothing to do.
        void Arrive()
        {
            if (Fog.HasFog(player, block))
                Work(scout, EScoutState.InProgress, TimeSpan.FromMilliseconds(Rules.FogRemoveTime), () => End(isImmediate: false));
            else
                End(isImmediate: true);
        }

        void End(bool isImmediate)
        {
            Uncover(player, block);
            player.Send(new SC_EXPLORE_FOG_PROGRESS_FINISH { scoutIndex = scout.Record.index, isClearImmediatly = isImmediate });
            Finish(scout, order.Waits);
        }
    }

    /// <summary>Returns how many cells of fog a scout uncovers, across and up.</summary>
    public int RangeOf(Player player)
    {
        var range = Realm.Stats.OfBuilding(player, EBuildingType.ObservationPost, "ScoutRange");
        // The building's range is the formula's input. The cast drops the fraction, so 2.9 becomes
        // 2, and the result is at least 1.
        return Math.Max(1, (int)Realm.Stats.Formula(player, "ScoutRangeBonus").GetResult((EStatCalcArg.Arg0, range)));
    }

    private void Uncover(Player player, List<(int X, int Y)> block)
    {
        // This must be a finished list before the fog goes: a lazy query would run afterwards,
        // skip the places just uncovered and report nothing.
        var hidden = Discoveries
            .Append(EFieldObjectType.Memorial)
            .SelectMany(kind => Realm.Ground.Spots(kind).Select(spot => (Kind: kind, Spot: spot, Place: Ground.PlaceOf(spot))))
            .Where(one => !Fog.IsUncovered(player, one.Place))
            .ToList();
        // The uncovering itself happens in this argument, and its result goes along with the deed.
        Realm.Raise(player, DeedKind.FogCleared, Fog.Uncover(player, block, EFogClearReason.Scout));
        foreach (var (kind, spot, place) in hidden.Where(one => Fog.IsUncovered(player, one.Place)))
        {
            if (kind == EFieldObjectType.Memorial)
            {
                var memorial = new MemorialSchema
                {
                    spawnTemplateId = spot.TemplateId,
                    state = player.Part<Memorials>().StateOf(spot.TemplateId),
                    position = place,
                };
                // Only a memorial that a scout could work on now is worth a mail; the others are
                // passed over silently.
                if (memorial.state is EMemorialState.Excavatable or EMemorialState.Restorable)
                    Realm.Mail.Send(player, EMailCategory.Report, EMailContentsType.Memorial, memorial);
                continue;
            }
            var found = new FindOccupiedSchema
            {
                type = kind,
                objectId = Map.Objects.FirstOrDefault(one => one.type == kind && one.position == place)?.objectId ?? 0,
                templateId = spot.SpawnId,
                position = place,
            };
            Realm.Mail.Send(player, EMailCategory.Report, EMailContentsType.FindOccupied, found);
        }
    }

    private void Recon(Player player, CS_SCOUT_RECON message)
    {
        var target = Map.Find(message.targetObjectId);
        var result = Check(player, message.scoutIndex);
        // Payment comes after the scout check, so a refused scout costs nothing. PayRecon also
        // rejects a missing target, which is why the code below can rely on one.
        if (result == EResultCS.Success)
            result = PayRecon(player, target);
        if (result == EResultCS.Success)
        {
            if (Realm.Feature<MarchFeature>().IsHostile(player, target!))
                Realm.Feature<BuffFeature>().BeginWar(player);
            // Place is where the target is at this moment. The scout walks there even if the
            // target moves on.
            var order = new ScoutOrder
            {
                Way = EScoutState.MoveToRecon,
                Place = Map.Marches.Present(target!).position,
                TargetType = target!.type,
                TargetId = target.objectId,
            };
            Send(player, message.scoutIndex, order);
        }
        player.Send(new SC_SCOUT_RECON { result = result });
    }

    private Action SpyOn(Player player, Scout scout, FieldObjectData target, ScoutOrder order)
    {
        // The errand takes the order's place, so that it names the spot the scout really walks to,
        // even when the target has moved before a resume.
        var errand = Map.Marches.Plan(scout.Home, target)!;
        errand.Place = order.Place;
        return Arrive;

        void Arrive()
        {
            Report(player, target, isThere: IsThere(errand));
            Warn(errand);
            // With the order cleared, a scout saved during the short stay goes home after a
            // restart instead of spying and reporting twice.
            scout.Order = null;
            Work(scout, EScoutState.Recon, ReconTime, () => Finish(scout, waits: false));
        }
    }

    /// <summary>
    /// Other reasons still count as being there; Report and Warn look at the peace shield
    /// themselves.
    /// </summary>
    private bool IsThere(Errand errand) =>
        Map.Marches.WhyInVain(errand) is not (ERallyDisperseReason.NoneTarget or ERallyDisperseReason.TargetTeleport);

    /// <summary>
    /// Payment is the last step, so no refusal before it takes anything from the player.
    /// </summary>
    private EResultCS PayRecon(Player player, FieldObjectData? target)
    {
        if (target is null or ScoutObjectData)
            return EResultCS.FailedScoutDelete;
        if (!Realm.Feature<SeasonFeature>().ShareGround(Map.CityOf(player), target))
            return EResultCS.FailedActionNoPass;
        if (target is CityData { usingPeaceShield: true })
            return EResultCS.FailedScoutProtectionByPeaceShield;
        var owner = OwnerOf(target);
        if (owner?.CharacterId == player.CharacterId)
            return EResultCS.FailedScoutAlly;
        // An owner at temple level 12 and a player at 10 give 2, the reverse gives -2, and a
        // target without an owner counts as 0. No cost for the gap means that the order is
        // refused.
        var gap = owner is null ? 0 : owner.TempleLevel - Realm.People.Describe(player).TempleLevel;
        if (ScoutRules.GetCost(Realm.Tables, gap) is not { } amount)
            return EResultCS.FailedScoutCityLevel;
        var currency = Realm.Stats.Of(player).GetTotal(ScoutRules.GoldStat) > 0 ? ECurrencyType.Gold : ECurrencyType.Food;
        var isPaid = Realm.Wallet.Pay(player, [StuffData.Of(currency, amount)]) == EResultCS.Success;
        return isPaid ? EResultCS.Success : EResultCS.FailedScoutResource;
    }
}
