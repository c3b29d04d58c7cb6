/*
 * Runs the life of alliance buildings: it answers the clients' requests to list, inspect, build,
 * tear down and extinguish them, and keeps their hit points up to date. Begin connects the
 * requests and alliance events, then starts the clock. Create passes a request through the
 * alliance's limits, the place and the payment before a site begins; TearDown and the disbanding
 * of an alliance both end in Remove. OnBeat moves the state forward by the time since
 * `_updatedTo`, so it has to run before anything that must show present hit points. Changes go to
 * those who see the building through Map.Sight, and to members through Alliances.Tell or mail.
 */
using System.Numerics;
using DataCenter;
using static NetworkMessage.EResultCS;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Realm;

/// <summary>The forts and flags of alliances: checks where members may build them, and tells players about them.</summary>
internal sealed partial class HoldingFeature : Feature
{
    // How often work, fires and repairs are updated.
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(5);

    // The time up to which fires and repairs have been worked out.
    private DateTime _updatedTo;

    // Calls `OnBeat` when the next fire or repair ends. `Realm.Every` doesn't run while the realm catches up with time in which it was
    // closed.
    private RealmTimer? _nextEnd;

    /// <summary>Raised when the land of any alliance may have changed, and when an alliance's name or symbol has.</summary>
    public event Action? LandChanged;

    /// <summary>Raised when a building of the alliance has caught fire.</summary>
    public event Action<Alliance, AllianceBuildingData>? Ignited;

    private MapFeature Map => Realm.Feature<MapFeature>();
    private TerritoryFeature Territory => Realm.Feature<TerritoryFeature>();
    private StationFeature Stations => Realm.Feature<StationFeature>();
    private TreasuryFeature Treasury => Realm.Feature<TreasuryFeature>();
    private AllianceFeature Alliances => Realm.Alliances;
    /// <summary>
    /// In UTC. Fires and repairs are worked out from differences between these values, so a local
    /// time mixed in would shift them by the zone's offset.
    /// </summary>
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        // A player without an alliance gets an empty list, since DescribeAll accepts null.
        On<CS_ALLIANCE_BUILDING_LIST_REQUEST>((player, _) => player.Send(DescribeAll(Alliances.Of(player))));
        On<CS_GET_ALLIANCE_BUILDING_OBJECT_DATA>((player, message) => player.Send(DescribeDetail(message.objectId)));
        On<CS_ALLIANCE_BUILDING_CREATE_REQUEST>(
            (player, message) => player.Send(new SC_ALLIANCE_BUILDING_CREATE_REQUEST { result = Create(player, message) })
        );
        On<CS_ALLIANCE_BUILDING_DESTROY_REQUEST>(
            (player, message) => player.Send(new SC_ALLIANCE_BUILDING_DESTROY_REQUEST { result = TearDown(player, message.objectId) })
        );
        On<CS_ALLIANCE_BUILDING_EXTINGUISH>(
            (player, message) => player.Send(new SC_ALLIANCE_BUILDING_EXTINGUISH { result = Extinguish(player, message) })
        );
        Alliances.Welcoming += (player, alliance) =>
        {
            // Brings hit points to the present first, and lets burnt-down buildings go, so that
            // the two lists below don't show the newcomer an outdated state.
            OnBeat();
            player.Send(new SC_INIT_ALLIANCE_FORT { data = [.. alliance.Buildings.Where(IsStandingFort).Select(ToFort)] });
            player.Send(DescribeAll(alliance));
        };
        Alliances.Changed += Repaint;
        // Works on a copy, because Remove takes each building out of `alliance.Buildings`, and
        // changing a list while looping over it throws.
        Alliances.Disbanded += alliance => alliance.Buildings.ToList().ForEach(building => Remove(alliance, building));
        ResumeWork();
        // The field begins as the default DateTime in year 1. Without this line the first beat
        // would apply some two thousand years of fire and repair at once.
        _updatedTo = Now;
        AwaitNextEnd();
        // Saves the repairs of the time in which the realm was closed, even if it ends again right away.
        Realm.Post(OnBeat);
        Realm.Every(Beat, OnBeat);
    }

    /// <summary>
    /// Relies on each building having a row for its `templateId`. Otherwise this returns null
    /// despite the `!`, and callers such as IsStandingFort throw when they read a member. Create
    /// turns down unknown ids before anything is built.
    /// </summary>
    public BuildingRow RowOf(AllianceBuildingData building) => Realm.Tables.AllianceBuilding.GetDataNodeByIndex(building.templateId)!;

    /// <summary>
    /// Removes a building from the map. Other buildings take over its land, and flags beyond it may lose their connection.
    /// </summary>
    public void Remove(Alliance alliance, AllianceBuildingData building)
    {
        // Brings the work on the building up to the present, as OnBeat does for unfinished ones,
        // so it comes before EndSite closes the site.
        Reckon(building.objectId);
        EndSite(building.objectId);
        Stations.Dismiss(building.objectId);
        Arsonists.Remove(building.objectId);
        // The building leaves the alliance's list and the map before land and connections are
        // worked out below, so that only the remaining buildings count there.
        alliance.Buildings.Remove(building);
        Map.Remove(building.objectId);
        // Still gives the right answer after the removal, because it reads only the building's own
        // state and its table row. Unfinished forts are left out, as they are in the fort list
        // that a newcomer gets.
        if (IsStandingFort(building))
            Alliances.Tell(alliance, new SC_CHANGE_ALLIANCE_FORT { deleted = [building.objectId] });
        // One removal can change the land of several neighbours, and each of them needs its own
        // message with its new `occupationFlags`.
        foreach (var grown in Territory.Regrow(building.position))
            Map.Sight.Tell(new UpdateAllianceBuildingTerritoryData { objectId = grown.objectId, occupationFlags = grown.occupationFlags });
        Connect(alliance);
    }

    /// <summary>Whether the building is a finished fort. Only those uncover the fog for their alliance.</summary>
    public bool IsStandingFort(AllianceBuildingData building) =>
        building.constructState == EConstructState.Complete && RowOf(building).BuildingType == EAllianceBuildingType.AllianceFort;

    private static AllianceFortData ToFort(AllianceBuildingData fort) =>
        new()
        {
            objectId = fort.objectId,
            templateId = fort.templateId,
            position = fort.position,
        };

    /// <summary>Updates work, fires and repairs to the present time.</summary>
    public void OnBeat()
    {
        var seconds = (Now - _updatedTo).TotalSeconds;
        // No time has passed when a building that is destroyed below calls this method again.
        if (seconds == 0)
            return;
        // Has to be set before the loop. A building destroyed in the loop leads back into this
        // method, which would otherwise see the same span again and apply it twice.
        _updatedTo = Now;
        // Undamaged buildings that don't burn are skipped, as nothing about them changes with
        // time. ToArray is needed because a building that burns down is removed from
        // `alliance.Buildings` during the loop.
        foreach (var alliance in Alliances.All)
        foreach (
            var building in alliance
                .Buildings.Where(static one => one.hp < one.maxHp || one.buildingState == EAllianceBuildingState.Burning)
                .ToArray()
        )
        {
            var before = building.hp;
            // Only finished buildings burn or recover by the elapsed `seconds`. The progress of a
            // site is kept by Reckon, which needs just the object id and not this method's span.
            if (building.constructState == EConstructState.Complete)
                Weather(alliance, building, seconds);
            else
                Reckon(building.objectId);
            // Compares with the value from before the update, so that a beat without effect on a
            // building sends nothing.
            if (building.hp != before)
                Map.Sight.Tell(new UpdateObjectHpData { objectId = building.objectId, hp = building.hp });
        }
        AwaitNextEnd();
    }

    /// <summary>
    /// Returns the first failure it meets, and that code is the whole reply to the client. Nothing
    /// is paid or built until each check has passed.
    /// </summary>
    private EResultCS Create(Player player, CS_ALLIANCE_BUILDING_CREATE_REQUEST message)
    {
        if (Alliances.Of(player) is not { } alliance)
            return FailedAllianceNotJoined;
        if (!Alliances.May(player, EAllianceAuthority.AllianceBuildingConstruct))
            return FailedAllianceAuthorityCheckAllianceBuildingConstruct;
        if (Realm.Tables.AllianceBuilding.GetDataNodeByIndex(message.templateId) is not { } row)
            return FailedAllianceBuildingNotExists;
        // Has to be worked out before Territory.Build, since the price depends on how many such
        // buildings the alliance already has, and the new one would count itself.
        var price = PriceOf(alliance, row);
        var result = CheckAlliance(player, alliance, row);
        if (result == Success)
            result = CheckPlace(player, alliance, row, message.position);
        // Paying comes last among the steps that can fail, so a refused place or limit costs the
        // alliance nothing, and a failed payment leaves no building behind.
        if (result == Success)
            result = Treasury.Pay(alliance, player.CharacterId, price, EAllianceCurrencyUseReason.Building, row.TemplateId);
        if (result != Success)
            return result;

        // The site keeps the founder and the price really paid, after discounts, and not the list
        // price.
        BeginSite(alliance, Territory.Build(alliance, row, message.position), new Site { FounderId = player.CharacterId, Price = price });
        var notice = new NotificationAllianceBuildingStart
        {
            type = ENotificationType.AllianceBuildingStart,
            memberName = player.Name,
            templateId = row.TemplateId,
        };
        Alliances.Tell(alliance, new SC_NOTIFICATION_MESSAGE { data = notice });
        return Success;
    }

    // `AllianceUtil.GetConstructionAllianceBuildingCost` in the client chooses the section of the price list by the same number.
    private List<AllianceCurrencyData> PriceOf(Alliance alliance, BuildingRow row)
    {
        // The number that the new building will have among those of its template, with unfinished
        // ones counted. With two already there it is 3, so a section for 1 to 2 is passed over and
        // one for 3 to 5 is chosen.
        var number = alliance.Buildings.Count(one => one.templateId == row.TemplateId) + 1;
        // Both bounds are inclusive. Without a cost group, or when no section covers the number,
        // `section` is null and the cost list is empty.
        var section = row.RefNodeBy_CostGroupId()
            ?.SectionList.FirstOrDefault(one => one.MinBuildingCount <= number && number <= one.MaxBuildingCount);
        var price = TreasuryFeature.Price(section?.CostList ?? []);
        // The discount is looked up for each currency. DiscountOn forms the stat id from the
        // enum's name without "Alliance", so renaming an enum value would change which stat is
        // read.
        foreach (var part in price)
            part.amount = TerritoryRules.PriceOf(Realm.Stats.Of(null), part.amount, DiscountOn(alliance, part.type));
        // Drops currencies whose amount has come down to zero, so they appear neither in the
        // payment nor in the price that the site keeps.
        return price.FindAll(static part => part.amount > 0);
    }

    // Returns by how many per cent the alliance's research lowers the price of buildings in this currency.
    private float DiscountOn(Alliance alliance, EAllianceCurrencyType currency) =>
        Alliances.StatOf(alliance, "AllianceBuildingCostDown_" + currency.ToString().Replace("Alliance", ""));

    /// <summary>
    /// The order of the checks decides which reason the player sees when several apply.
    /// </summary>
    private EResultCS CheckAlliance(Player player, Alliance alliance, BuildingRow row)
    {
        var condition = row.ConditionNode;
        var type = row.RefNodeBy_BuildingType()!;
        var limitUp = Realm.Tables.Stat.GetDataNode("AllianceBuildingLimitUp")!;
        // The stat raises the limit only for the building type it targets; for other types `more`
        // is 0. The cast cuts off fractions. With a type limit of 10 and a stat of 2, a twelfth
        // building is allowed and a thirteenth refused.
        var more = limitUp.TargetDataNode?.TargetId == type.Id.ToString() ? (int)Alliances.StatOf(alliance, limitUp.Id) : 0;
        // Counts a single template, while the next check counts the whole type, which several
        // templates may share. Both use `>=` because the new building isn't in the list yet.
        if (alliance.Buildings.Count(one => one.templateId == row.TemplateId) >= condition.BuildingLimit)
            return FailedAllianceBuildingMaxCount;
        if (CountOf(type.Id) >= type.BuildingTypeLimit + more)
            return FailedAllianceBuildingTypeMaxCount;
        // Each required type must be present in the required number. An empty list of requirements
        // passes.
        if (condition.BuildingTypeCountList.Any(needed => CountOf(needed.BuildingType) < needed.Count))
            return FailedAllianceBuildingInsufficientBuildingType;
        if (alliance.Members.Count < condition.AllianceMember)
            return FailedAllianceBuildingInvalidMemberCount;
        if (Alliances.PowerOf(alliance) < condition.AllianceGodPower)
            return FailedAllianceBuildingInvalidGodPower;
        // Depends on where the player's city is, not on the place chosen for the building.
        var world = Realm.Feature<SeasonFeature>().IsOnBattlefield(Map.CityOf(player)) ? EWorldType.SvS : EWorldType.Kingdom;
        // A row without a world type may be built in either world: null is replaced by the
        // player's own world, so the comparison holds.
        return (condition.BuildableWorldType ?? world) == world ? Success : FailedAllianceBuildingInvalidWorldType;

        // Counts unfinished buildings too, both against the limits and towards the requirements.
        int CountOf(EAllianceBuildingType kind) => alliance.Buildings.Count(one => RowOf(one).BuildingType == kind);
    }

    private EResultCS CheckPlace(Player player, Alliance alliance, BuildingRow row, Vector2 place)
    {
        if (!Realm.Feature<FogFeature>().IsVisible(player, place))
            return FailedFieldObjectInvalidPosition;
        if (Realm.Feature<SeasonFeature>().IsBeyondBattlefield(Map.CityOf(player), place))
            return FailedFieldObjectOffLimitArea;
        // Land without a claim passes, and so does the alliance's own. A claim with alliance id 0
        // belongs to no alliance and counts as off limits; any other id is another alliance's
        // territory.
        if (Territory.HolderAt(place) is { } claim && claim.AllianceId != alliance.Id)
            return claim.AllianceId == 0 ? FailedFieldObjectOffLimitArea : FailedFieldObjectNotAllyTerritory;
        // Only for rows that demand a connection. It tests the whole square that the building
        // would cover, not just its centre.
        if (row.ConditionNode.TerritoryConnect && !Territory.Borders(alliance.Id, TerritoryFeature.SquareOf(row, place)))
            return FailedAllianceBuildingTerritoryConnect;
        return HasRoom(row, place) ? Success : FailedFieldObjectCollision;
    }

    /// <summary>Whether the ground at `place` is free for such a building.</summary>
    public bool HasRoom(BuildingRow row, Vector2 place)
    {
        // The same radius is used against the terrain and against objects on the map. Claims, fog
        // and alliances play no part here; CheckPlace handles those.
        var radius = Territory.RadiusOf(row);
        return !Realm.Ground.IsBlocked(place, radius) && !Map.IsTaken(place, radius);
    }

    private EResultCS TearDown(Player player, long objectId)
    {
        // Searches only the player's own alliance, so another alliance's building gives the same
        // answer as an unknown id, and so does having no alliance.
        var alliance = Alliances.Of(player);
        if (alliance?.Buildings.Find(one => one.objectId == objectId) is not { } building)
            return FailedAllianceBuildingNotExists;
        if (!Alliances.May(player, EAllianceAuthority.AllianceBuildingDestory))
            return FailedAllianceAuthorityCheckAllianceBuildingDestory;
        // Checked before Remove, so a building can't be taken away from under a running fight.
        if (Realm.Feature<BattleFeature>().IsFighting(building))
            return FailedAllianceBuildingDestroy_UnderAttack;
        Remove(alliance, building);
        // Can be filled after the removal, because `building` still holds its template and
        // position.
        var letter = new AllianceBuildingDemolishSchema
        {
            requestUserId = player.CharacterId,
            requestUserName = player.Name,
            requestCharacterImage = player.Part<Character>().Image,
            allianceBuildingTemplateId = building.templateId,
            position = building.position,
        };
        Mail(alliance, EMailContentsType.AllianceBuildingDemolish, letter);
        return Success;
    }

    /// <summary>
    /// Each building carries its own copy of the alliance's initial and symbol, so a change has to
    /// be written to each one and shown again.
    /// </summary>
    private void Repaint(Alliance alliance)
    {
        foreach (var building in alliance.Buildings)
        {
            (building.allianceInitial, building.symbol) = (alliance.Initial, alliance.Symbol);
            Show(building);
        }
        // Raised once after the loop, so listeners find all buildings with the new initial and
        // symbol.
        LandChanged?.Invoke();
    }

    private void Mail(Alliance alliance, EMailContentsType type, SharedRecord summary, SharedRecord? detail = null) =>
        Alliances.PlayersOf(alliance).ForEach(member => Realm.Mail.Send(member, EMailCategory.Alliance, type, summary, detail));

    /// <summary>
    /// Also sets the time of the change, so calling it with the state that the building already has
    /// restarts that time.
    /// </summary>
    private void SetState(AllianceBuildingData building, EAllianceBuildingState state)
    {
        (building.buildingState, building.buildingStateUpdatetime) = (state, Now);
        Show(building);
    }

    /// <summary>
    /// Sends the present fields and changes nothing, so set them first. The progress of
    /// construction isn't included; the list and the detail reply carry it as `constructData`.
    /// </summary>
    private void Show(AllianceBuildingData building) =>
        Map.Sight.Tell(
            new UpdateAllianceBuildingData
            {
                objectId = building.objectId,
                isExistsOwner = true,
                allianceId = building.allianceId,
                allianceInitial = building.allianceInitial,
                symbol = building.symbol,
                state = building.state,
                hp = building.hp,
                maxHp = building.maxHp,
                constructState = building.constructState,
                buildingState = building.buildingState,
                buildingStateUpdatetime = building.buildingStateUpdatetime,
                extinguishDate = building.extinguishDate,
            }
        );

    // Sent without a request, since the members' badges count the building sites.
    private void TellList(Alliance alliance) => Alliances.Tell(alliance, DescribeAll(alliance));

    private SC_ALLIANCE_BUILDING_LIST_REQUEST DescribeAll(Alliance? alliance) =>
        new() { allianceBuildingList = alliance?.Buildings.ConvertAll(Describe) ?? [] };

    private AllianceObjectData Describe(AllianceBuildingData building) =>
        new()
        {
            objectId = building.objectId,
            type = building.type,
            position = building.position,
            templateId = building.templateId,
            hp = building.hp,
            maxHp = building.maxHp,
            state = building.state,
            constructState = building.constructState,
            constructData = DescribeWork(building),
            buildingState = building.buildingState,
            buildingStateUpdateTime = building.buildingStateUpdatetime,
            extinguishDate = building.extinguishDate,
        };

    /// <summary>
    /// Looks on the whole map, so it also describes other alliances' buildings. An unknown id and
    /// an object of another kind both give the error result.
    /// </summary>
    private SC_GET_ALLIANCE_BUILDING_OBJECT_DATA DescribeDetail(long objectId)
    {
        if (Map.Find(objectId) is not AllianceBuildingData building)
            return new() { result = FailedInvalidFieldObjectId };
        // The burning speed is 0 unless the building burns now, and the name is empty when its
        // alliance can't be found.
        return new()
        {
            state = building.state,
            constructState = building.constructState,
            allianceId = building.allianceId,
            allienceInitial = building.allianceInitial,
            allienceName = Alliances.Find(building.allianceId)?.Name ?? "",
            hp = building.hp,
            maxHp = building.maxHp,
            burningSpeed =
                building.buildingState == EAllianceBuildingState.Burning ? RowOf(building).IntegrityNode.AllianceBuildingBurningSpeed : 0,
            constructData = DescribeWork(building),
        };
    }
}
