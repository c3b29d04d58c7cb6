using System.Numerics;
using DataCenter;
using NetworkMessage;
using static NetworkMessage.EResultCS;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Realm;

/// <summary>The forts and flags of alliances: who may put one up where, and what members and onlookers are told of them.</summary>
internal sealed partial class HoldingFeature : Feature
{
    // Work, fires and repairs are reckoned this often.
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(5);

    // Fires and repairs are reckoned up to this moment. While the realm rests there are no beats, and the timer rings for whatever ends next.
    private DateTime _weathered;
    private RealmTimer? _nextEnd;

    /// <summary>Some alliance's land has grown or shrunk.</summary>
    public event Action? LandChanged;

    /// <summary>The alliance's building has caught fire.</summary>
    public event Action<Alliance, AllianceBuildingData>? Ignited;

    private MapFeature Map => Realm.Feature<MapFeature>();
    private TerritoryFeature Territory => Realm.Feature<TerritoryFeature>();
    private StationFeature Stations => Realm.Feature<StationFeature>();
    private TreasuryFeature Treasury => Realm.Feature<TreasuryFeature>();
    private AllianceFeature Alliances => Realm.Alliances;
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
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
            OnBeat();
            player.Send(new SC_INIT_ALLIANCE_FORT { data = [.. alliance.Buildings.Where(IsStandingFort).Select(ToFort)] });
            player.Send(DescribeAll(alliance));
        };
        Alliances.Changed += Repaint;
        Alliances.Disbanded += alliance => alliance.Buildings.ToList().ForEach(building => Remove(alliance, building));
        ResumeWork();
        _weathered = Now;
        AwaitNextEnd();
        // Right after the time that was missed, so that its repairs are kept however soon the realm ends.
        Realm.Post(OnBeat);
        Realm.Every(Beat, OnBeat);
    }

    public BuildingRow RowOf(AllianceBuildingData building) => Realm.Tables.AllianceBuilding.GetDataNodeByIndex(building.templateId)!;

    /// <summary>Takes a building off the map. Its neighbours take over its cells, and flags beyond it may be cut off.</summary>
    public void Remove(Alliance alliance, AllianceBuildingData building)
    {
        Reckon(building.objectId);
        EndSite(building.objectId);
        Stations.Dismiss(building.objectId);
        Arsonists.Remove(building.objectId);
        alliance.Buildings.Remove(building);
        Map.Remove(building.objectId);
        if (IsStandingFort(building))
            Alliances.Tell(alliance, new SC_CHANGE_ALLIANCE_FORT { deleted = [building.objectId] });
        foreach (var grown in Territory.Regrow(building.position))
            Map.Sight.Tell(new UpdateAllianceBuildingTerritoryData { objectId = grown.objectId, occupationFlags = grown.occupationFlags });
        Connect(alliance);
    }

    /// <summary>Forts see through the fog for their alliance once they are built.</summary>
    public bool IsStandingFort(AllianceBuildingData building) =>
        building.constructState == EConstructState.Complete && RowOf(building).BuildingType == EAllianceBuildingType.AllianceFort;

    private static AllianceFortData ToFort(AllianceBuildingData fort) =>
        new()
        {
            objectId = fort.objectId,
            templateId = fort.templateId,
            position = fort.position,
        };

    /// <summary>Reckons work, fires and repairs up to now.</summary>
    public void OnBeat()
    {
        var seconds = (Now - _weathered).TotalSeconds;
        // A building that falls brings this about once more.
        if (seconds == 0)
            return;
        _weathered = Now;
        foreach (var alliance in Alliances.All)
        foreach (
            var building in alliance
                .Buildings.Where(static one => one.hp < one.maxHp || one.buildingState == EAllianceBuildingState.Burning)
                .ToArray()
        )
        {
            var before = building.hp;
            if (building.constructState == EConstructState.Complete)
                Weather(alliance, building, seconds);
            else
                Reckon(building.objectId);
            if (building.hp != before)
                Map.Sight.Tell(new UpdateObjectHpData { objectId = building.objectId, hp = building.hp });
        }
        AwaitNextEnd();
    }

    private EResultCS Create(Player player, CS_ALLIANCE_BUILDING_CREATE_REQUEST message)
    {
        if (Alliances.Of(player) is not { } alliance)
            return FailedAllianceNotJoined;
        if (!Alliances.May(player, EAllianceAuthority.AllianceBuildingConstruct))
            return FailedAllianceAuthorityCheckAllianceBuildingConstruct;
        if (Realm.Tables.AllianceBuilding.GetDataNodeByIndex(message.templateId) is not { } row)
            return FailedAllianceBuildingNotExists;
        var price = PriceOf(alliance, row);
        var result = CheckAlliance(player, alliance, row);
        if (result == Success)
            result = CheckPlace(player, alliance, row, message.position);
        if (result == Success)
            result = Treasury.Pay(alliance, player.CharacterId, price, EAllianceCurrencyUseReason.Building, row.TemplateId);
        if (result != Success)
            return result;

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

    private List<AllianceCurrencyData> PriceOf(Alliance alliance, BuildingRow row)
    {
        var number = alliance.Buildings.Count(one => one.templateId == row.TemplateId) + 1;
        var section = row.RefNodeBy_CostGroupId()
            ?.SectionList.FirstOrDefault(one => one.MinBuildingCount <= number && number <= one.MaxBuildingCount);
        var price = TreasuryFeature.Price(section?.CostList ?? []);
        foreach (var part in price)
            part.amount = (long)Math.Round(part.amount * (1 - DiscountOn(alliance, part.type) / 100.0));
        return price.FindAll(static part => part.amount > 0);
    }

    /// <summary>The per cent that the alliance's research takes off what buildings cost in one currency.</summary>
    private float DiscountOn(Alliance alliance, EAllianceCurrencyType currency) =>
        Alliances.StatOf(alliance, "AllianceBuildingCostDown_" + currency.ToString().Replace("Alliance", ""));

    private EResultCS CheckAlliance(Player player, Alliance alliance, BuildingRow row)
    {
        var condition = row.ConditionNode;
        var type = row.RefNodeBy_BuildingType()!;
        var more = type.Id == EAllianceBuildingType.AllianceFort ? 0 : (int)Alliances.StatOf(alliance, "AllianceBuildingLimitUp");
        if (alliance.Buildings.Count(one => one.templateId == row.TemplateId) >= condition.BuildingLimit)
            return FailedAllianceBuildingMaxCount;
        if (CountOf(type.Id) >= type.BuildingTypeLimit + more)
            return FailedAllianceBuildingTypeMaxCount;
        if (condition.BuildingTypeCountList.Any(needed => CountOf(needed.BuildingType) < needed.Count))
            return FailedAllianceBuildingInsufficientBuildingType;
        if (alliance.Members.Count < condition.AllianceMember)
            return FailedAllianceBuildingInvalidMemberCount;
        if (Alliances.PowerOf(alliance) < condition.AllianceGodPower)
            return FailedAllianceBuildingInvalidGodPower;
        var world = Realm.Feature<SeasonFeature>().IsOnBattlefield(Map.CityOf(player)) ? EWorldType.SvS : EWorldType.Kingdom;
        return (condition.BuildableWorldType ?? world) == world ? Success : FailedAllianceBuildingInvalidWorldType;

        int CountOf(EAllianceBuildingType kind) => alliance.Buildings.Count(one => RowOf(one).BuildingType == kind);
    }

    private EResultCS CheckPlace(Player player, Alliance alliance, BuildingRow row, Vector2 place)
    {
        if (!Realm.Feature<FogFeature>().IsVisible(player, place))
            return FailedFieldObjectInvalidPosition;
        if (Territory.HolderAt(place) is { } claim && claim.AllianceId != alliance.Id)
            return claim.AllianceId == 0 ? FailedFieldObjectOffLimitArea : FailedFieldObjectNotAllyTerritory;
        if (row.ConditionNode.TerritoryConnect && !Territory.Borders(alliance.Id, TerritoryFeature.SquareOf(row, place)))
            return FailedAllianceBuildingTerritoryConnect;
        return HasRoom(row, place) ? Success : FailedFieldObjectCollision;
    }

    /// <summary>Neither the ground nor anything that stands on it is in such a building's way.</summary>
    public bool HasRoom(BuildingRow row, Vector2 place)
    {
        var radius = Territory.RadiusOf(row);
        return !Realm.Ground.IsBlocked(place, radius) && !Map.IsTaken(place, radius);
    }

    private EResultCS TearDown(Player player, long objectId)
    {
        var alliance = Alliances.Of(player);
        if (alliance?.Buildings.Find(one => one.objectId == objectId) is not { } building)
            return FailedAllianceBuildingNotExists;
        if (!Alliances.May(player, EAllianceAuthority.AllianceBuildingDestory))
            return FailedAllianceAuthorityCheckAllianceBuildingDestory;
        if (Realm.Feature<BattleFeature>().IsFighting(building))
            return FailedAllianceBuildingDestroy_UnderAttack;
        Remove(alliance, building);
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

    private void Repaint(Alliance alliance)
    {
        foreach (var building in alliance.Buildings)
        {
            (building.allianceInitial, building.symbol) = (alliance.Initial, alliance.Symbol);
            Show(building);
        }
        LandChanged?.Invoke();
    }

    private void Mail(Alliance alliance, EMailContentsType type, SharedRecord summary, SharedRecord? detail = null) =>
        Alliances.PlayersOf(alliance).ForEach(member => Realm.Mail.Send(member, EMailCategory.Alliance, type, summary, detail));

    private void SetState(AllianceBuildingData building, EAllianceBuildingState state)
    {
        (building.buildingState, building.buildingStateUpdatetime) = (state, Now);
        Show(building);
    }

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

    // The members' badges count the sites, so they get the list unasked.
    private void TellList(Alliance alliance) => Alliances.Tell(alliance, DescribeAll(alliance));

    private SC_ALLIANCE_BUILDING_LIST_REQUEST DescribeAll(Alliance? alliance) =>
        new() { allianceBuildingList = alliance?.Buildings.ConvertAll(Describe) ?? [], anotherServerBuildingCounts = [] };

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

    private SC_GET_ALLIANCE_BUILDING_OBJECT_DATA DescribeDetail(long objectId)
    {
        if (Map.Find(objectId) is not AllianceBuildingData building)
            return new() { result = FailedInvalidFieldObjectId, constructData = new() };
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
