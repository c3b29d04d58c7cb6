/*
 * Wraps one realm and the client of player 7, so that a test can bring the city into a wanted
 * state with a single call. Most methods first prepare the city with commands, then send the
 * request a real client would send and wait for its success. State is read straight from the
 * realm's features and the player's parts, and work that must happen inside the realm goes through
 * InRealm. Methods that let time pass need a realm that was opened with a HeldClock.
 */
using System.Numerics;
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>A player's city in a realm, with the requests that the player's client would send.</summary>
internal sealed class Town : IDisposable
{
    /// <summary>
    /// The town takes over the realm it is given and closes it in Dispose.
    /// </summary>
    public Town(RealmHost realm) => (Realm, Client) = (realm, Client.Login(realm, 7));

    public RealmHost Realm { get; }
    public Client Client { get; }
    /// <summary>
    /// Looked up at each use. Single throws as soon as the realm has a second player, so a town
    /// fits only realms with one.
    /// </summary>
    public Player Player => Realm.Players.Single();

    /// <summary>When the work that was begun last is due to end.</summary>
    public DateTime Due { get; set; }

    /// <summary>A number that a test notes at its beginning, to compare it later.</summary>
    public long Noted { get; set; }

    public long PointsOf(EScheduleContentsType kind, int stage) =>
        Player.Part<EventRuns>().BySchedule.Values.First(run => run.Schedule!.contentsType == kind).Points[stage];

    /// <summary>
    /// The temple's upgrade is instant and is not waited for. The second order goes through Await,
    /// which notes in Due when that work ends.
    /// </summary>
    public void Upgrade(EBuildingType type)
    {
        // No building can have a higher level than the temple, so the temple is raised first.
        Client.Send(new CS_BUILDING_UPGRADE { objectId = Find(EBuildingType.Temple).objectId, byInstant = true });
        Await(new CS_BUILDING_UPGRADE { objectId = Find(type).objectId });
    }

    /// <summary>
    /// Orders ten soldiers of the first row that can be trained, and notes the end of the work in
    /// Due.
    /// </summary>
    public void Train() =>
        Await(
            new CS_SOLDIER_TRANINING
            {
                objectId = Find(EBuildingType.InfantryTraining).objectId,
                templateId = Realm.Tables.Soldier.DataList.First(static row => row.IsTrainable).TemplateId,
                amount = 10,
            }
        );

    public int LevelOf(EBuildingType type) => Find(type).level;

    /// <summary>
    /// Expects exactly one running production of this type; none or two make Single throw.
    /// </summary>
    public MaterialProductionData FieldOf(EBuildingType type) => Player.Part<Production>().Running.Values.Single(one => one.type == type);

    /// <summary>Raises a field to a level at which it takes more than two hours to fill.</summary>
    public void MakeLarge(EBuildingType type)
    {
        // The level is written straight into the building's data, without an upgrade. Production
        // that is already running has to be restarted to go by the new level.
        Find(type).level = 16;
        InRealm(() => Realm.Feature<ProductionFeature>().Restart(Player, Find(type)));
    }

    /// <summary>Collects a field's harvest, and returns the hours in which the field makes as much without a boost.</summary>
    public double HoursHarvested(EBuildingType type)
    {
        Client.Send(new CS_MATERIAL_COLLECT { buildingObjectIds = [Find(type).objectId] });
        // The first stat of the level's row serves as the amount made per hour. If 3000 are
        // collected and the row says 1500, the result is 2 hours. A boost raises the amount but
        // not the row, so the result then exceeds the time that has passed.
        var row = Realm.Tables.BuildingLevel.GetDataNode(type, LevelOf(type))!;
        return Client.Await<SC_MATERIAL_COLLECT>().data.Single().amount / double.Parse(row.StatDataList[0].StatValue);
    }

    /// <summary>Sends a scout into the fog.</summary>
    public void Explore()
    {
        Client.Command("CityPreset", "10");
        // If the place were uncovered already, a later check of HasExplored would prove nothing.
        Assert.False(HasExplored);
        Client.Send(new CS_EXPLORE_FOG { position = FoggyPlace });
        Assert.Equal(EResultCS.Success, Client.Await<SC_EXPLORE_FOG>().result);
    }

    public void Spy()
    {
        Client.Command("CityPreset", "10");
        // The camp nearest to the city is chosen, whatever its level.
        var camps = Realm.Feature<MapFeature>().Objects.OfType<NPCData>();
        var target = camps.MinBy(one => Vector2.Distance(one.position, Player.Part<Character>().Position))!;
        Client.Send(new CS_SCOUT_RECON { targetObjectId = target.objectId });
        Assert.Equal(EResultCS.Success, Client.Await<SC_SCOUT_RECON>().result);
    }

    public void RestoreMemorial()
    {
        Client.Command("CityPreset", "10");
        // The command puts the memorial into the state in which it can be restored, so it must
        // come before the request. Single expects the player to have exactly one memorial.
        Client.Command("MemorialState", "Restorable");
        Client.Send(new CS_MEMORIAL_RESTORE { spawnTemplateId = Player.Part<Memorials>().States.Keys.Single() });
        Assert.Equal(EResultCS.Success, Client.Await<SC_MEMORIAL_RESTORE>().result);
    }

    /// <summary>The player's only troop that is out.</summary>
    public March Troop => Realm.Feature<MapFeature>().Marches.OwnedBy(Player).Single();

    /// <summary>The player's only scout that is out.</summary>
    public ScoutObjectData Scout =>
        Realm.Feature<MapFeature>().Objects.OfType<ScoutObjectData>().Single(one => one.characterId == Player.CharacterId);

    public void Gather() => BeginToGather(SendToWood());

    /// <summary>Sends two troops to the same gather point, where the first one then begins to work.</summary>
    public void FollowGatherer()
    {
        // Two troops of 400 soldiers leave one after the other, so the city needs a second
        // commander and enough soldiers of the first kind, which is the kind that SendTo takes.
        Client.Command("CityPreset", "10");
        Client.Command("CommanderCreateAll", "1 1 1 1");
        Client.Command("SoldierCreate", $"{Player.Part<Army>().Soldiers.Keys.First().TemplateId} 400");
        // The second troop is sent to this very object, not to any free woodland. Both are out
        // before the first begins to work, so the second one's order is given while the point is
        // still free.
        var point = SendToWood();
        SendTo<GatherObjectData>(one => one == point);
        BeginToGather(point);
    }

    /// <summary>
    /// A point whose troopObjectId is 0 has no troop at work, so the troop sent there can begin to
    /// gather.
    /// </summary>
    private GatherObjectData SendToWood() =>
        SendTo<GatherObjectData>(static one => one is { troopObjectId: 0, gatherType: EGatherObjectType.Woodland });

    /// <summary>
    /// Skips the journey: the player's first march is halted where it is and then set to gather.
    /// With two troops out, this relies on the one sent first being first in the list.
    /// </summary>
    private void BeginToGather(GatherObjectData point) =>
        InRealm(() =>
        {
            var marches = Realm.Feature<MapFeature>().Marches;
            var first = marches.OwnedBy(Player)[0];
            marches.Stand(first, EMoveState.StopNormal);
            Assert.True(marches.Gather(first, point));
        });

    public IEnumerable<Vector2> GatherPoints =>
        Realm.Feature<MapFeature>().Objects.OfType<GatherObjectData>().Select(static one => one.position);

    public void Attack() => SendTo<NPCData>(static one => one.npcLevel == 1);

    /// <summary>Lets time pass until the troop has struck its first blows.</summary>
    public void BeginFight()
    {
        ((HeldClock)Realm.Options.Clock).Advance(Marches.TimeOf(Troop.Move) + TimeSpan.FromSeconds(2.5));
        // The clock has moved by the whole journey and 2.5 seconds more, for example 42.5 seconds
        // for a march of 40. The state shows that the troop has arrived and that the fight is not
        // over yet.
        InRealm(() => Assert.Equal(EMoveState.StopBattle, Troop.Move.state));
    }

    public void CallRally()
    {
        // The preset and the alliance come first, because the rally is called by a member of an
        // alliance from a city prepared for it.
        Client.Command("RallyBuildingPreset");
        Client.Command("AllianceJoin");
        Client.Send(
            new CS_RALLY_START
            {
                commanderId = Player.Part<Army>().Commanders.Keys.First(),
                soldierList = [new() { templateId = Player.Part<Army>().Soldiers.Keys.First().TemplateId, amount = 100 }],
                targetObjectId = Realm.Feature<MapFeature>().Objects.OfType<MonsterNestData>().First().objectId,
                readyTime = 5,
            }
        );
        Assert.Equal(EResultCS.Success, Client.Await<SC_RALLY_START>().result);
    }

    /// <summary>Joins an ally's rally, and lets time pass until its army fights.</summary>
    public void JoinRally()
    {
        Client.Command("CityPreset", "10");
        Client.Command("AllianceJoin");
        // Makes an ally call the rally that is joined below. All.Single() relies on no other rally
        // being under way.
        Client.Command("NeighbourWar", "AllyRally");
        Client.Send(
            new CS_RALLY_PARTICIPATION
            {
                rallyObjectId = Realm.Feature<RallyFeature>().All.Single().Id,
                commanderId = Player.Part<Army>().Commanders.Keys.First(),
                soldierList = [new() { templateId = Player.Part<Army>().Soldiers.Keys.First().TemplateId, amount = 100 }],
            }
        );
        Assert.Equal(EResultCS.Success, Client.Await<SC_RALLY_PARTICIPATION>().result);
        // Steps of one second stop the clock soon after the battle begins, instead of jumping past
        // it. The empty action returns once the realm has taken its turn, so the state is read
        // after the step had its effect. If the rally vanishes before it fights, Single throws and
        // ends the loop.
        while (Realm.Feature<RallyFeature>().All.Single().Record.state != ERallyStateType.Battle)
        {
            ((HeldClock)Realm.Options.Clock).Advance(TimeSpan.FromSeconds(1));
            InRealm(static () => { });
        }
    }

    public void HelpFriend()
    {
        Client.Command("AllianceJoin");
        var home = Realm.Feature<MapFeature>().CityOf(Player);
        // The player's own city has the same allianceId, so it must be left out by itself.
        SendTo<CityData>(city => city != home && city.allianceId == home.allianceId);
    }

    /// <summary>
    /// Sends 400 soldiers to the first object that fits, and returns that object. The first
    /// commander still in the city leads them, so a second call takes another one. Waiting for the
    /// answer makes sure that the first troop has left before that choice is made. No fitting
    /// object or no free commander makes First throw.
    /// </summary>
    private T SendTo<T>(Func<T, bool> isMeant)
        where T : FieldObjectData
    {
        var target = Realm.Feature<MapFeature>().Objects.OfType<T>().First(isMeant);
        Client.Send(
            new CS_TROOP_MAKE
            {
                commanderId = Player.Part<Army>().Commanders.Values.First(static one => one.state == ECommanderStateType.InCity).templateId,
                soldierList = [new() { templateId = Player.Part<Army>().Soldiers.Keys.First().TemplateId, amount = 400 }],
                targetData = new() { targetObjectId = target.objectId, targetPosition = target.position },
            }
        );
        Assert.Equal(EResultCS.Success, Client.Await<SC_TROOP_MAKE>().result);
        return target;
    }

    /// <summary>The effects that are shown over the king's city.</summary>
    public long EffectsOfKing => ((CityData)Realm.Feature<MapFeature>().Find(Realm.Feature<TitleFeature>().King!.CityId)!).effects;

    /// <summary>How many of an item are in the mail with rewards that the player did not claim in time.</summary>
    public long Owed(string itemId)
    {
        // Mails name items by template number, so the item's text key is translated first.
        var item = Realm.Tables.ItemNormal.GetDataNode(itemId)!.TemplateId;
        return Player
            .Part<Mailbox>()
            .Mails.Where(static mail => mail.contentsType == EMailContentsType.GotOnTimeReward)
            .SelectMany(static mail => mail.rewards)
            .Where(one => one.type == EStuffType.Item && one.templateId == item)
            .Sum(static one => one.amount);
    }

    public Conquest NearestStronghold
    {
        get
        {
            var conquests = Realm.Feature<ConquestFeature>();
            return conquests.All.MinBy(one => Vector2.Distance(conquests.PlaceOf(one), Player.Part<Character>().Position))!;
        }
    }

    public bool HasMail(EMailContentsType kind) => Player.Part<Mailbox>().Mails.Exists(mail => mail.contentsType == kind);

    public bool HasExplored => Realm.Feature<FogFeature>().IsUncovered(Player, FoggyPlace);

    /// <summary>
    /// Counts the objects of this kind on the whole map, whoever owns them.
    /// </summary>
    public int CountOnTheRoad<T>() => Realm.Feature<MapFeature>().Objects.OfType<T>().Count();

    public void InRealm(Action action) => Realm.Do(action);

    public void Dispose()
    {
        // The client goes first, while the realm it is connected to still runs.
        Client.Dispose();
        Realm.Dispose();
    }

    /// <summary>
    /// Lies 500 units beside the city and is reckoned anew at each use, so it moves along if the
    /// city does. Explore and HasExplored must mean the same place.
    /// </summary>
    private Vector2 FoggyPlace => Player.Part<Character>().Position + new Vector2(500, 0);

    /// <summary>
    /// The type is not read from the building itself but asked of the building feature. If there
    /// are several of a type, the first is taken.
    /// </summary>
    public BuildingData Find(EBuildingType type) =>
        Player.Part<City>().Buildings.Values.First(one => Realm.Feature<BuildingFeature>().TypeOf(one) == type);

    /// <summary>
    /// Sends an order that must begin exactly one work, and notes its end. A work that starts at
    /// 12:00:00 and needs 90 seconds gives a Due of 12:01:30.
    /// </summary>
    private void Await(OBase.Network.INetworkSerializable order)
    {
        Client.Send(order);
        var job = Client.Await<SC_CHANGE_TIME_JOB_DATA>().added.Single();
        Due = job.startTime.AddSeconds(job.needTime);
    }
}
