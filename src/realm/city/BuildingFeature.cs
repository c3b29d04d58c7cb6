/*
 * Handles a player's requests about buildings and builders, and keeps the results in the player's
 * City part. A request is checked first, then paid for, and only then changes the city; its reply
 * goes out last, after the messages about the changes. Building and upgrading normally start a
 * time job, which later comes back through Finish or GiveUp, while an instant upgrade skips the
 * job. Both ways of gaining a level meet in RaiseLevel, which also updates production, stats and
 * the city's age. The age sets how large the ground is, so the checks of places depend on it.
 */
using DataCenter;

namespace Realm;

/// <summary>Builds, upgrades, moves and tears down buildings, by the costs, times and limits of the tables.</summary>
internal sealed partial class BuildingFeature : Feature
{
    /// <summary>
    /// The builders that a player has before the stat BuildLine adds more.
    /// </summary>
    private const int DefaultWorkers = 1;
    /// <summary>
    /// How long one unit of the requested amount keeps a hired builder.
    /// </summary>
    private static readonly TimeSpan HireTime = TimeSpan.FromDays(2);

    // Where a new city's buildings stand: the cell with the smallest x and y of each.
    private static readonly (EBuildingType Type, int X, int Y)[] FirstBuildings =
    [
        (EBuildingType.Temple, -2, -2),
        (EBuildingType.BuildCenter, -8, -4),
        (EBuildingType.InfantryTraining, 4, -4),
        (EBuildingType.Storehouse, 5, 1),
        (EBuildingType.Orchard, -7, 1),
        (EBuildingType.LumberMill, 1, 5),
        (EBuildingType.GuardPost, 0, 0),
        (EBuildingType.Wall, 0, 0),
    ];

    private int MostWorkers => Realm.Tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.BuildLineMax);
    private TimeJobFeature Jobs => Realm.Feature<TimeJobFeature>();
    private WalletFeature Wallet => Realm.Wallet;

    protected override void Begin()
    {
        On<CS_BUILDING_CREATE>((player, message) => Create(player, message));
        On<CS_BUILDING_UPGRADE>(Upgrade);
        AddCommands();
        On<CS_BUILDING_MOVE>(Move);
        On<CS_BUILDING_DESTORY>(Destroy);
        On<CS_CONSTRUCTION_WORKER_HIRE>(Hire);
        On<CS_CONSTRUCTION_WORKER_INFO>((player, _) => TellWorkers(player));
        // Both kinds of job end alike: Finish raises the building by one level, from 0 to 1 for a
        // new one. GiveUp tells the kinds apart itself.
        foreach (var type in new[] { ETimeJobType.BuildBuilding, ETimeJobType.UpgradeBuilding })
            Jobs.Handle(type, Finish, GiveUp);
    }

    /// <summary>
    /// Puts the first buildings down finished, at level 1, without price, job or check of their
    /// places. A type that the tables lack is left out.
    /// </summary>
    public override void Create(Player player)
    {
        foreach (var (type, x, y) in FirstBuildings)
            if (Realm.Tables.BuildingBasic.GetDataNode(type) is { } basic)
                Add(player, basic.TemplateId, x, y, level: 1);
    }

    // With the option `Grown`, a new player's temple lacks only one level, so that its upgrade can still be played.
    public override void Grow(Player player) => LayOut(player, Realm.Tables.BuildingTemple.DataList.Max(row => row.Level) - 1);

    // Replaces the player's city by one that is laid out like a computer-played neighbour's. The client is told of it only at its next
    // login.
    private void LayOut(Player player, int level)
    {
        // The age must follow the temple's level, because it decides the size of the ground on
        // which later placements are checked.
        player.Part<Character>().Age = AgeOf(Realm.Tables, level);
        var town = new TownPlan(Realm.Tables, new CityData { objectId = 1, templeLevel = level }).Draw();
        player.Part<City>().Buildings.Clear();
        // When a player can use decorations, the client doesn't show these buildings, so they would take cells and add power without being
        // seen.
        town.buildings.RemoveAll(one =>
            Realm.Tables.BuildingBasic.GetDataNodeByIndex(one.templateId)?.Category == DataCenter.EBuildingCategory.Interior
        );
        // Add gives each building a new object id, so ids from the plan are not carried over.
        foreach (var planned in town.buildings)
            Add(player, planned.templateId, planned.x, planned.y, planned.level);
        var decorations = player.Part<Decorations>();
        decorations.Placed.Clear();
        foreach (var kind in town.decorations)
        {
            // As many are held as are placed, so none is left in store. With three cells in the
            // plan, three are held and three stand, and a fourth has to be paid for.
            decorations.Held[kind.templateId] = kind.posIndex.Count;
            foreach (var cell in kind.posIndex)
                decorations.Placed[cell] = kind.templateId;
        }
    }

    public override void Login(Player player)
    {
        TellWorkers(player);
        player.Send(new SC_INIT_BUILDING_DATA { buildings = [.. player.Part<City>().Buildings.Values] });
    }

    /// <summary>
    /// Adds up as long, so that many large values can't overflow an int. A building whose type or
    /// level has no row adds 0.
    /// </summary>
    public override long PowerOf(Player player) =>
        player
            .Part<City>()
            .Buildings.Values.Sum(one => (long)(Realm.Tables.BuildingLevel.GetDataNode(TypeOf(one), one.level)?.GodPower ?? 0));

    /// <summary>The highest level among a player's buildings of a type; 0 without one.</summary>
    public int LevelOf(Player player, EBuildingType type) =>
        Realm.Tables.BuildingBasic.GetDataNode(type) is { } basic
            ? player
                .Part<City>()
                .Buildings.Values.Where(building => building.templateId == basic.TemplateId)
                .Select(building => building.level)
                .DefaultIfEmpty()
                .Max()
            : 0;

    /// <summary>Whether the player has a building with the type and at least the level of this row.</summary>
    public bool HasLevel(Player player, string levelId) =>
        Realm.Tables.BuildingLevel.GetDataNode(levelId) is { } need && LevelOf(player, need.BuildingType) >= need.Level;

    /// <summary>Whether every building of the player is at its last level, or being raised to it.</summary>
    public bool IsAllBuilt(Player player)
    {
        // A job carries the level it leads to. If 10 is the last level, a building at 9 counts
        // when its job has level 10, but one at 8 with a job for 9 doesn't. A city without
        // buildings counts as all built.
        return player
            .Part<City>()
            .Buildings.Values.All(one =>
                IsLast(one, one.level) || BuildJobs(player).Any(job => job.buildingObjectId == one.objectId && IsLast(one, job.level))
            );

        // The last level is the one after which the table has no further row.
        bool IsLast(BuildingData one, int level) => Realm.Tables.BuildingLevel.GetDataNode(TypeOf(one), level + 1) is null;
    }

    /// <summary>
    /// A template without a row gives None rather than an exception, so callers go on with a type
    /// that they must expect to find no level rows for.
    /// </summary>
    public EBuildingType TypeOf(BuildingData building) =>
        Realm.Tables.BuildingBasic.GetDataNodeByIndex(building.templateId)?.Id ?? EBuildingType.None;

    /// <summary>
    /// Only stores the building. Checking the place, telling the client and refreshing the stats
    /// are left to the caller.
    /// </summary>
    private BuildingData Add(Player player, int templateId, int x, int y, int level)
    {
        var building = new BuildingData
        {
            objectId = Realm.NextId(),
            templateId = templateId,
            x = x,
            y = y,
            level = level,
        };
        player.Part<City>().Buildings[building.objectId] = building;
        return building;
    }

    private void Create(Player player, CS_BUILDING_CREATE message)
    {
        // This answer stays if the template or its first level is missing from the tables.
        var result = EResultCS.FailedBuildingCreate;
        if (
            Realm.Tables.BuildingBasic.GetDataNodeByIndex(message.templateId) is { } basic
            && Realm.Tables.BuildingLevel.GetDataNode(basic.Id, 1) is { } row
        )
        {
            // Each check returns null when it passes, so the first refusal ends the chain and
            // becomes the result. Paying comes last, so that a refused building costs nothing.
            result =
                CheckLimit(player, basic)
                ?? CheckPlace(player, basic, message.x, message.y, [])
                ?? CheckLevel(player, row)
                ?? Wallet.Pay(player, Price(row));
            if (result == EResultCS.Success)
            {
                // At level 0 the building already takes up its ground and counts towards the limit
                // while it is being built. Finish later raises it to 1.
                var building = Add(player, message.templateId, message.x, message.y, level: 0);
                // The client learns of the building before the job that refers to its object id.
                player.Send(new SC_CHANGE_BUILDING_DATA { added = [building] });
                StartJob(player, building, row, ETimeJobType.BuildBuilding);
            }
        }
        player.Send(new SC_BUILDING_CREATE { result = result });
    }

    private void Upgrade(Player player, CS_BUILDING_UPGRADE message)
    {
        var result = EResultCS.FailedBuildingNotExist;
        if (player.Part<City>().Buildings.TryGetValue(message.objectId, out var building))
        {
            // The row of the next level holds the price, time and conditions of the upgrade. A
            // building at level 4 is checked and charged by row 5.
            var row = Realm.Tables.BuildingLevel.GetDataNode(TypeOf(building), building.level + 1);
            // A missing row means that the last level is reached. Otherwise a job on the same
            // building refuses the upgrade, unless that job only waits for the player.
            if (row is null)
                result = EResultCS.FailedBuildingUpgrade;
            else if (Jobs.Of(player).Any(job => job.buildingObjectId == building.objectId && !Jobs.WaitsForPlayer(job)))
                result = EResultCS.FailedBuildingUpgradeBeInProgress;
            else if (message.byInstant)
            {
                // An instant upgrade checks only the conditions, not the builders, since it takes
                // no queue. PayAtOnce also gets the build time, and the level rises without a job.
                result = CheckConditions(player, row) ?? Wallet.PayAtOnce(player, Price(row), BuildTime(player, row));
                if (result == EResultCS.Success)
                    RaiseLevel(player, building);
            }
            else
            {
                // CheckLevel also demands a free builder here, because the job will occupy a queue
                // until it ends.
                result = CheckLevel(player, row) ?? Wallet.Pay(player, Price(row));
                if (result == EResultCS.Success)
                    StartJob(player, building, row, ETimeJobType.UpgradeBuilding);
            }
        }
        player.Send(
            new SC_BUILDING_UPGRADE
            {
                result = result,
                objectId = message.objectId,
                byInstant = message.byInstant,
            }
        );
    }

    /// <summary>
    /// The table's time is only the base; the player's stats enter through the formula.
    /// </summary>
    private int BuildTime(Player player, DataCenter.BuildingLevel.DataNode row) =>
        Realm.Stats.Formula(player, "BuildTimeFormula").GetSeconds(row.BuildTime);

    /// <summary>
    /// Stores in `category` the queue that the job occupies, and in `level` the level it leads to.
    /// GiveUp finds the price again by `templateId` and `level`, so both must stay those of the row
    /// that was paid for.
    /// </summary>
    private void StartJob(Player player, BuildingData building, DataCenter.BuildingLevel.DataNode row, ETimeJobType type) =>
        Jobs.Start(
            player,
            new TimeJobData
            {
                jobType = type,
                buildingObjectId = building.objectId,
                templateId = building.templateId,
                category = FreeQueue(player),
                level = row.Level,
                needTime = BuildTime(player, row),
            }
        );

    private void Finish(Player player, TimeJobData job)
    {
        // The building is looked up anew, because it may have been torn down while the job ran.
        // Then nothing happens.
        if (player.Part<City>().Buildings.TryGetValue(job.buildingObjectId, out var building))
            RaiseLevel(player, building);
    }

    /// <summary>
    /// Ends an abandoned job. The refund is worked out from the job's own template and level, so it
    /// needs no building. A new building vanishes with its job, while one that was being upgraded
    /// stays at its old level.
    /// </summary>
    private void GiveUp(Player player, TimeJobData job)
    {
        if (
            Realm.Tables.BuildingBasic.GetDataNodeByIndex(job.templateId) is { } basic
            && Realm.Tables.BuildingLevel.GetDataNode(basic.Id, job.level) is { } row
        )
            Jobs.RefundPart(player, Price(row));
        if (job.jobType == ETimeJobType.BuildBuilding && player.Part<City>().Buildings.Remove(job.buildingObjectId))
            player.Send(new SC_CHANGE_BUILDING_DATA { deleted = [job.buildingObjectId] });
    }

    /// <summary>
    /// The one step by which a standing building gains a level, for jobs, instant upgrades and
    /// cheats alike. It checks and charges nothing, so callers must make sure that the next level
    /// exists.
    /// </summary>
    private void RaiseLevel(Player player, BuildingData building)
    {
        // Pays out what the building has made at the old level, before it starts again from empty.
        Realm.Feature<ProductionFeature>().PayOut(player, building);
        building.level++;
        // Sent after the level has risen, so that the client gets the new one.
        player.Send(
            new SC_CHANGE_BUILDING_DATA { updated = [new BuildingUpdateData { reason = EBuildingUpdateReason.Upgrade, data = building }] }
        );
        // Must follow the rise, so that production starts again at the new level.
        Realm.Feature<ProductionFeature>().Restart(player, building);
        Realm.Stats.Refresh(player);
        Realm.Raise(player, DeedKind.Built, subject: TypeOf(building).ToString(), level: building.level);
        if (TypeOf(building) != EBuildingType.Temple)
            return;
        // Only a temple's level changes the age, and with it the ground and the gateways that
        // later checks use.
        player.Part<Character>().Age = AgeOf(Realm.Tables, building.level);
        Realm.Feature<MapFeature>().ShowCity(player);
    }

    /// <summary>
    /// Falls back to the first age when the temple's level has no row or the row yields no age.
    /// </summary>
    public static EAge AgeOf(DataTables tables, int templeLevel) =>
        CityGround.AgeOf(tables.BuildingLevel.GetDataNode(EBuildingType.Temple, templeLevel)) ?? EAge.AGE1;

    private void Move(Player player, CS_BUILDING_MOVE message)
    {
        var buildings = player.Part<City>().Buildings;
        // The old grounds of all buildings in the message count as free, so two of the same size
        // can swap places. Checked one at a time against the standing city, each would block the
        // other.
        var moved = message.data.Select(move => move.objectId).ToHashSet();
        // Everything is checked before anything moves, so one unknown building or bad place
        // refuses the whole message and leaves the city as it was.
        var result = message.data.All(move =>
            buildings.TryGetValue(move.objectId, out var building)
            && Realm.Tables.BuildingBasic.GetDataNodeByIndex(building.templateId) is { } basic
            && CheckPlace(player, basic, move.x, move.y, moved) is null
        )
            ? EResultCS.Success
            : EResultCS.FailedBuildingMove;
        if (result == EResultCS.Success)
        {
            foreach (var move in message.data)
                (buildings[move.objectId].x, buildings[move.objectId].y) = (move.x, move.y);
            player.Send(
                new SC_CHANGE_BUILDING_DATA
                {
                    updated =
                    [
                        .. message.data.Select(move => new BuildingUpdateData
                        {
                            reason = EBuildingUpdateReason.Move,
                            data = buildings[move.objectId],
                        }),
                    ],
                }
            );
        }
        player.Send(new SC_BUILDING_MOVE { result = result });
    }

    private void Destroy(Player player, CS_BUILDING_DESTORY message)
    {
        var buildings = player.Part<City>().Buildings;
        // One unknown id, or one building that the tables don't let go, refuses the whole list
        // before anything is removed. An empty list succeeds.
        var result = message.data.All(id =>
            buildings.TryGetValue(id, out var building)
            && Realm.Tables.BuildingBasic.GetDataNodeByIndex(building.templateId) is { IsRemovable: true }
        )
            ? EResultCS.Success
            : EResultCS.FailedBuildingDestroy;
        if (result == EResultCS.Success)
        {
            foreach (var id in message.data)
                buildings.Remove(id);
            player.Send(new SC_CHANGE_BUILDING_DATA { deleted = message.data });
            // Buildings contribute to the stats, so these are worked out again once all of the
            // listed ones are gone.
            Realm.Stats.Refresh(player);
        }
        player.Send(new SC_BUILDING_DESTORY { result = result });
    }

    public void TellWorkers(Player player) => player.Send(Workers(player));

    private SC_CONSTRUCTION_WORKER_INFO Workers(Player player)
    {
        var hired = player.Part<City>().HiredWorkers;
        // Reading the builders also drops ended hires from the player's data, so callers count
        // only hires that still run.
        hired.RemoveAll(worker => worker.expiredTime <= Realm.Now.UtcDateTime);
        // A player who has unlocked all builders for good needs no hired ones.
        var own = DefaultWorkers + (int)Realm.Stats.Of(player).GetTotal(EStatType.BuildLine);
        // With a BuildLine of 1 the player has two own builders. Once the own ones reach the most
        // allowed, hired ones are no longer listed, though they stay stored until they end.
        return new SC_CONSTRUCTION_WORKER_INFO { defaultCount = own, hiredWorkers = own < MostWorkers ? [.. hired] : [] };
    }

    // Hires a builder, or keeps the one who is already hired for longer.
    private void Hire(Player player, CS_CONSTRUCTION_WORKER_HIRE message)
    {
        // The price comes from the table's first row, whatever level the player's own build centre
        // has. Without a row there is no price, and the hire is refused below.
        var cost = Realm.Tables.BuildingBuildCenter.DataList.FirstOrDefault()?.PreBuildLineAddCostNode;
        var price = cost is null ? null : Realm.ToStuff(cost.StuffType, cost.StuffId, cost.StuffAmount * message.amount);
        // A player who pays with gems pays the store's price of the item that hiring a builder costs otherwise.
        if (cost is not null && message.useGem && Realm.Tables.StoreNormal.GetDataNode(cost.StuffId)?.CostNode is { } store)
            price = Realm.ToStuff(store.StuffType, store.StuffId, store.StuffAmount * message.amount);
        // Taken before paying, so that the limit and a hire still running are known.
        var before = Workers(player);
        // Paying is the last case, so a full set of builders, a missing price or an amount below 1
        // costs nothing.
        var result =
            before.defaultCount >= MostWorkers ? EResultCS.FailedAlreadyMaxConstructionWorker
            : price is null || message.amount < 1 ? EResultCS.FailedInsufficientItem
            : Wallet.Pay(player, [price]);
        // A running hire is extended from its end, a new one starts now. With one day left and an
        // amount of 3, the builder stays 1 + 3 × 2 = 7 days. After a refusal, a newly made one
        // goes only into the reply and isn't stored.
        var worker = before.hiredWorkers.FirstOrDefault() ?? new HiredWorkerData { count = 1, expiredTime = Realm.Now.UtcDateTime };
        if (result == EResultCS.Success)
        {
            worker.expiredTime += message.amount * HireTime;
            player.Part<City>().HiredWorkers.Clear();
            player.Part<City>().HiredWorkers.Add(worker);
        }
        player.Send(new SC_CONSTRUCTION_WORKER_HIRE { result = result, data = worker });
    }

    /// <summary>
    /// Returns the lowest queue number without a job: 1 if 0 and 2 are taken, 2 if 0 and 1 are.
    /// Among one more number than there are taken queues, one must be free, so First finds it.
    /// </summary>
    private int FreeQueue(Player player)
    {
        var taken = BuildJobs(player).Select(job => job.category).ToHashSet();
        return Enumerable.Range(0, taken.Count + 1).First(queue => !taken.Contains(queue));
    }

    /// <summary>
    /// Leaves out the player's other time jobs, which occupy no builder.
    /// </summary>
    private IEnumerable<TimeJobData> BuildJobs(Player player) =>
        Jobs.Of(player).Where(job => job.jobType is ETimeJobType.BuildBuilding or ETimeJobType.UpgradeBuilding);

    private EResultCS? CheckLimit(Player player, DataCenter.BuildingBasic.DataNode basic)
    {
        // The smaller of two limits applies: what the temple's level opens and the type's own
        // maximum. If 3 are opened but 2 is the maximum, a third is refused. A type that isn't
        // opened yet has limit 0.
        var opened = CityGround.MostBuildings(Realm.Tables, LevelOf(player, EBuildingType.Temple)).GetValueOrDefault(basic.Id);
        var present = player.Part<City>().Buildings.Values.Count(building => building.templateId == basic.TemplateId);
        return present >= Math.Min(opened, basic.MaxAmount) ? EResultCS.FailedBuildingExceedMaxCount : null;
    }

    private EResultCS? CheckPlace(Player player, DataCenter.BuildingBasic.DataNode basic, int x, int y, HashSet<ObjectIdType> moving)
    {
        var ground = (x, y, basic.Size);
        // The gateway is checked apart from IsFree, because decorations share IsFree but roads may
        // lie in a gateway.
        return IsFree(player, ground, moving) && !IsInGateway(player, ground) ? null : EResultCS.FailedBuildingInvalidPostion;
    }

    public static bool IsInGateway(Player player, (int X, int Y, int Size) ground) =>
        CityGround.IsInGateway(CityGround.HalfSideOf(player.Part<Character>().Age), ground.X, ground.Y, ground.Size);

    /// <summary>
    /// Whether a square lies on the city's ground and is free. The buildings `moving` and the decorations on the cells `lifted` don't
    /// count, since they are being moved.
    /// </summary>
    public bool IsFree(
        Player player,
        (int X, int Y, int Size) ground,
        IReadOnlySet<ObjectIdType>? moving = null,
        IReadOnlySet<short>? lifted = null
    )
    {
        // Cells run from -half to half - 1. With a half side of 10, a square of size 3 fits up to
        // x = 7, where it covers 7, 8 and 9.
        var half = CityGround.HalfSideOf(player.Part<Character>().Age);
        if (ground.X < -half || ground.Y < -half || ground.X + ground.Size > half || ground.Y + ground.Size > half)
            return false;
        // Buildings that aren't movable take up no ground in this check, so others may stand on
        // their cells. Without a set `moving`, all movable ones count.
        return !Realm.Feature<DecorationFeature>().Grounds(player, lifted).Any(other => Overlap(ground, other))
            && !player
                .Part<City>()
                .Buildings.Values.Any(other =>
                    moving?.Contains(other.objectId) != true
                    && Realm.Tables.BuildingBasic.GetDataNodeByIndex(other.templateId) is { IsMovable: true } row
                    && Overlap(ground, (other.x, other.y, row.Size))
                );
    }

    /// <summary>
    /// Squares that only touch don't overlap: one at x = 1 with size 2 covers 1 and 2, so it leaves
    /// x = 3 free.
    /// </summary>
    public static bool Overlap((int X, int Y, int Size) one, (int X, int Y, int Size) other) =>
        one.X < other.X + other.Size && other.X < one.X + one.Size && one.Y < other.Y + other.Size && other.Y < one.Y + one.Size;

    private EResultCS? CheckLevel(Player player, DataCenter.BuildingLevel.DataNode row)
    {
        // Queue numbers start at 0, so with two builders the queues 0 and 1 can be used; if both
        // are taken, FreeQueue gives 2 and the job is refused.
        var workers = Workers(player);
        // A hired builder may still be at work when his hire has ended. He takes none of the city's own builders' places.
        if (FreeQueue(player) >= workers.defaultCount + workers.hiredWorkers.Count)
            return EResultCS.FailedNotEnoughAvailableWorker;
        return CheckConditions(player, row);
    }

    /// <summary>
    /// Every building condition must be met, and the guide mission that the row names must no
    /// longer be open. A condition that refers to no level row counts as met, and so does an empty
    /// list.
    /// </summary>
    private EResultCS? CheckConditions(Player player, DataCenter.BuildingLevel.DataNode row) =>
        row.BuildConditionList.All(condition =>
            condition.RefNodeBy_NeedBuildingLevelId() is not { } need || LevelOf(player, need.BuildingType) >= need.Level
        ) && !Realm.Feature<StoryFeature>().IsOpen(player, row.GuideMissionConditionNode?.NeedGuideMissionClearId ?? "")
            ? null
            : EResultCS.FailedPreConditionBuilding;

    private List<StuffData> Price(DataCenter.BuildingLevel.DataNode row) => Wallet.Price(row.BuildCostList);
}
