using static NetworkMessage.EAllianceBuildingState;
using static NetworkMessage.EResultCS;

namespace Realm;

// Fires and repairs of alliances' buildings. A building whose defenders are beaten burns until its burning time is over, allies put the
// fire out or it is destroyed. Then it repairs itself.
internal sealed partial class HoldingFeature
{
    // The alliance that set each burning building on fire, by the building's object id.
    private Dictionary<long, long> Arsonists => Realm.Part<Sites>().Arsonists;

    /// <summary>Sets a building on fire whose defenders were beaten. One that is still being built is destroyed at once.</summary>
    public void Ignite(AllianceBuildingData building, Person attacker)
    {
        if (Alliances.Find(building.allianceId) is not { } alliance)
            return;
        var rival = Alliances.Of(attacker.CharacterId);
        if (rival is not null)
            Arsonists[building.objectId] = rival.Id;
        if (building.constructState != EConstructState.Complete)
        {
            Fall(alliance, building);
            return;
        }
        OnBeat();
        SetState(building, Burning);
        AwaitNextEnd();
        Ignited?.Invoke(alliance, building);
        TellList(alliance);
        var culprit = new AllianceBuildingAttackerData
        {
            allianceName = rival?.Name ?? "",
            characterId = attacker.CharacterId,
            characterName = attacker.Name,
            characterImage = attacker.Image,
        };
        Mail(
            alliance,
            EMailContentsType.AllianceBuildingAttacked,
            new AllianceBuildingAttackedSchema
            {
                allianceBuildingTemplateId = building.templateId,
                position = building.position,
                allianceBuildingAttackers = [culprit],
            }
        );
    }

    // Returns the state of a finished building that doesn't burn.
    private static EAllianceBuildingState RestingStateOf(AllianceBuildingData building) =>
        (building.state == ETerritoryState.Activate, building.hp < building.maxHp) switch
        {
            (true, true) => Repair,
            (true, false) => Activate,
            (false, true) => RepairStop,
            _ => Deactivate,
        };

    private void Weather(Alliance alliance, AllianceBuildingData building, double seconds)
    {
        var rules = RowOf(building).IntegrityNode;
        if (building.buildingState == Burning)
        {
            building.hp = Math.Max(0, building.hp - rules.AllianceBuildingBurningSpeed * seconds);
            if (building.hp == 0)
                Fall(alliance, building);
            else if (Now >= building.buildingStateUpdatetime.AddSeconds(rules.BurningTime))
                Calm(alliance, building);
        }
        else if (building.buildingState == Repair)
        {
            building.hp = Math.Min(building.maxHp, building.hp + rules.AllianceBuildingRepairSpeed * seconds);
            if (building.hp == building.maxHp)
                Calm(alliance, building);
        }
    }

    // Sets a timer for the next fire or repair that ends. The timer may ring too early, when that fire or repair has ended in another way.
    private void AwaitNextEnd()
    {
        if (Alliances.All.SelectMany(static one => one.Buildings).Min(SecondsLeftOf) is not { } left)
            return;
        // At least a second, since `OnBeat` does nothing when no time has passed.
        var time = TimeSpan.FromSeconds(Math.Ceiling(Math.Max(0, left)) + 1);
        if (_nextEnd?.End <= Realm.Now + time)
            return;
        _nextEnd?.Dispose();
        _nextEnd = Realm.After(
            time,
            () =>
            {
                _nextEnd = null;
                OnBeat();
                AwaitNextEnd();
            }
        );
    }

    // Returns the seconds until the building is destroyed, stops burning or is repaired; null for a building that neither burns nor repairs
    // itself.
    private double? SecondsLeftOf(AllianceBuildingData building)
    {
        var rules = RowOf(building).IntegrityNode;
        return building.buildingState switch
        {
            Burning => Math.Min(
                building.hp / rules.AllianceBuildingBurningSpeed,
                (building.buildingStateUpdatetime.AddSeconds(rules.BurningTime) - Now).TotalSeconds
            ),
            Repair => (building.maxHp - building.hp) / rules.AllianceBuildingRepairSpeed,
            _ => null,
        };
    }

    /// <summary>Ends the building's fire or its repair.</summary>
    public void Calm(Alliance alliance, AllianceBuildingData building)
    {
        Arsonists.Remove(building.objectId);
        SetState(building, RestingStateOf(building));
        TellList(alliance);
    }

    private void Fall(Alliance alliance, AllianceBuildingData building)
    {
        var rival = Alliances.Find(Arsonists.GetValueOrDefault(building.objectId));
        Remove(alliance, building);
        var notice = new NotificationAllianceBuildingBreak
        {
            type = ENotificationType.AllianceBuildingBreak,
            attackAllianceInitial = rival?.Initial ?? "",
            attackAllianceName = rival?.Name ?? "",
            breakAllianceInitial = alliance.Initial,
            breakAllianceName = alliance.Name,
            templateId = building.templateId,
            position = building.position,
        };
        foreach (var side in new[] { alliance, rival }.OfType<Alliance>())
            Alliances.Tell(side, new SC_NOTIFICATION_MESSAGE { data = notice });
        var letter = new AllianceBuildingDestroyedSchema
        {
            allianceBuildingTemplateId = building.templateId,
            lastAttackedAllianceName = notice.attackAllianceName,
            lastAttackedAllianceInitial = notice.attackAllianceInitial,
            position = building.position,
        };
        Mail(alliance, EMailContentsType.AllianceBuildingDestroyed, letter);
    }

    private EResultCS Extinguish(Player player, CS_ALLIANCE_BUILDING_EXTINGUISH message)
    {
        var alliance = Alliances.Of(player);
        if (alliance?.Buildings.Find(one => one.objectId == message.objectId) is not { buildingState: Burning } building)
            return FailedAllianceBuildingNotExists;
        var rules = RowOf(building).IntegrityNode;
        if (!Alliances.May(player, EAllianceAuthority.AllianceExtinguish))
            return FailedAllianceAuthorityCheckAllianceExtinguish;
        if (Realm.Feature<BattleFeature>().IsFighting(building))
            return FailedAllianceBuildingExtinguish_UnderAttack;
        if (building.state != ETerritoryState.Activate)
            return FailedAllianceBuildingExtinguish_TerritoryInactive;
        if (Now < building.extinguishDate.AddSeconds(rules.ExtinguishCooltime))
            return FailedAllianceBuildingExtinguish_Cooltime;
        var paid = message.extinguishSpecial
            ? Realm.Wallet.Pay(player, Realm.Wallet.Price(rules.ExtinguishSpecialCostList))
            : Treasury.Pay(
                alliance,
                player.CharacterId,
                TreasuryFeature.Price(rules.ExtinguishCostList),
                EAllianceCurrencyUseReason.None,
                0
            );
        if (paid != Success)
            return paid;
        if (message.extinguishSpecial)
            building.hp = Math.Min(building.maxHp, building.hp + building.maxHp * rules.ExtinguishSpecialHPBonusRatio / 100);
        building.extinguishDate = Now;
        Calm(alliance, building);
        return Success;
    }
}
