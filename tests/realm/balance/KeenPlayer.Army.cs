/*
 * Lets the simulated player train soldiers, send out troops, clear adventure stages and collect
 * small gains, all measured against the shared clock _now. Train, March and Explore each do at
 * most one thing per call and return whether they did it, while Look handles whatever is due.
 * Costs and gains go through Ledger, and deeds are reported to _quests. A troop is only a time of
 * return in _backAt: its soldiers stay in _soldiers, so marching never makes the army smaller.
 */
using DataCenter;
using NetworkMessage;
using Realm;

namespace Tests.Balance;

/// <summary>The simulated player's soldiers, their fights and gathering, and small things beside them, such as chests and gifts.</summary>
internal sealed partial class KeenPlayer
{
    private const int FightSeconds = 100;
    private const int RoundTripSeconds = 60;
    private const int SecondsBetweenStages = 180;
    private const int SecondsBetweenHelps = 90;
    private const int SecondsBetweenGifts = 240;
    private const int SecondsBetweenScouts = 600;
    private const int FullActionPoints = 100;
    private const int ActionPointsPerFight = 5;
    private const int FirstSoldiers = 500;
    private const int FreeSilverChestsPerDay = 5;

    // Commanders add a fifth to the soldiers that the temple lets march.
    private const double CommandersFactor = 1.2;

    /// <summary>
    /// The kind is part of the keys for soldiers, research and stats, and also names the running
    /// job, so its spelling must match the tables. The order matters too, as Train takes the first
    /// building that can start.
    /// </summary>
    private static readonly (EBuildingType Building, string Kind)[] Barracks =
    [
        (EBuildingType.InfantryTraining, "Infantry"),
        (EBuildingType.ArcheryTraining, "Archery"),
        (EBuildingType.CavalryTraining, "Cavalry"),
        (EBuildingType.SiegeMaker, "Siege"),
    ];

    private readonly Dictionary<(string Kind, int Tier), double> _soldiers = new()
    {
        [("Infantry", 1)] = FirstSoldiers,
        [("Archery", 1)] = FirstSoldiers,
    };
    /// <summary>
    /// When each troop is home again, by troop number. Number 0 is the one that may fight.
    /// </summary>
    private readonly List<double> _backAt = [];
    private double _actionPoints = FullActionPoints,
        _nextStage,
        _nextHelp,
        _nextGift,
        _nextScout,
        _nextSilver,
        _nextGold,
        _vipPoints;
    private int _beaten,
        _gifts,
        _giftPoints,
        _silverChests;
    private bool _isAllied;

    public double Soldiers => _soldiers.Values.Sum();

    /// <summary>The most soldiers that may march at the same time.</summary>
    public double MostMarching => CommandersFactor * Lines * StatOf(EBuildingType.Temple, "Troops");

    public int StagesWon { get; private set; }

    private int Lines => (int)StatOf(EBuildingType.Temple, "CommanderLine");

    // Trains new soldiers. When the army is as large as may march, raises soldiers in rank instead.
    private bool Train()
    {
        // Nothing is spent on soldiers while _lacking has entries.
        if (_lacking.Length > 0)
            return false;
        // An open mission to train keeps this false, so that new soldiers are trained even when
        // the army is full.
        var isFull = Soldiers >= MostMarching && !OpenMissions().Any(static mission => mission.AttainmentId == "Train");
        foreach (var (building, kind) in Barracks)
        {
            if (LevelOf(building) == 0 || _jobs.ContainsKey(kind))
                continue;
            // Tries tiers 2 and 3 and stops at the first one not known. Knowing only 2 gives 2,
            // and knowing neither gives 1.
            var tier = Enumerable.Range(2, 2).TakeWhile(one => Knows($"Research_{kind}_{one}_1")).LastOrDefault(1);
            var recruit = isFull ? _tables.Soldier.GetDataNode($"{kind}_{tier - 1}") : null;
            var amount = StatOf(building, $"TrainingAmount_{kind}");
            // Only soldiers one tier below can be raised. At tier 1 there are none, so the amount
            // becomes 0 and the building is passed over.
            if (isFull)
                amount = Math.Min(amount, _soldiers.GetValueOrDefault((kind, tier - 1)));
            if (amount >= 1 && Train(kind, _tables.Soldier.GetDataNode($"{kind}_{tier}")!, recruit, amount))
                return true;
        }
        return false;
    }

    private bool Train(string kind, DataCenter.Soldier.DataNode soldier, DataCenter.Soldier.DataNode? recruit, double amount)
    {
        var order = new TrainingOrder(soldier, (int)amount, recruit);
        // Payment comes before any change to the army, so an order that can't be paid leaves it as
        // it was.
        if (!Ledger.Pay("training", [.. order.Costs.Select(static one => (one.StuffId, (double)one.StuffAmount))]))
            return false;
        // The recruits leave the army now and return in their new rank when the job ends. Until
        // then Soldiers is lower, so the next barracks may find room for new ones. The caller has
        // capped the amount, so the count can't fall below zero.
        if (recruit is not null)
            _soldiers[(kind, recruit.UnitTier)] -= amount;
        // A bonus of 25 percent divides the time by 1.25, so 1000 seconds become 800.
        var seconds = order.GetSeconds(null, 0) / (1 + BonusOf("SpeedUp_Training") / 100);
        Begin(
            kind,
            EItemAccelerateType.Training,
            seconds,
            () =>
            {
                var rank = (kind, soldier.UnitTier);
                _soldiers[rank] = _soldiers.GetValueOrDefault(rank) + amount;
                _quests.Count(DeedKind.Trained, amount, level: soldier.UnitTier);
            }
        );
        return true;
    }

    // Sends out a troop. The first one fights while there are action points, and the others gather.
    private bool March()
    {
        // Fills the list on the first call and again whenever the temple allows another line. A
        // new troop counts as home at once.
        while (_backAt.Count < Lines)
            _backAt.Add(_now);
        var troop = _backAt.FindIndex(back => back <= _now);
        if (troop < 0)
            return false;
        // Every line gets an equal share. If 2400 may march in 2 lines and there are 3000
        // soldiers, each troop has 1200. With no lines the list stays empty and the method has
        // already returned.
        var size = Math.Min(Soldiers, MostMarching) / Lines;
        _backAt[troop] = _now + (troop == 0 && _actionPoints >= ActionPointsPerFight ? Fight(size) : Gather(size));
        return true;
    }

    private double Fight(double size)
    {
        var level = 1;
        // Climbs from level 1 on every fight, at most one level above the best so far: with
        // _beaten at 3 it can reach 4. Each step up needs more than 1.3 times the monsters'
        // strength, but level 1 is fought without a check.
        while (level <= _beaten && MonsterOf(level + 1) is { } next && StrengthOf(size) > 1.3 * StrengthOf(next.TroopPreset))
            level++;
        _beaten = Math.Max(_beaten, level);
        _actionPoints -= ActionPointsPerFight;
        Ledger.Earn("fights", MonsterOf(level)!.DisplayRewardList);
        _quests.Count(DeedKind.Beaten, 1, level: level);
        _quests.Count(DeedKind.Healed, 5 * level);
        return FightSeconds;

        DataCenter.NpcLevel.DataNode? MonsterOf(int level) => _tables.NpcLevel.GetDataNode("Barbarian", level);
    }

    private double Gather(double size)
    {
        const int SoldiersLoad = 10;
        // Picks the good with the smallest stock, weighed by its load. A stock of 1000 at load 1
        // counts 1000 and goes before 300 at load 5, which counts 1500. Rows without a speed are
        // left out, as the time below divides by it.
        var point = _tables
            .FieldObjectGather.DataList.Where(row =>
                row.LoadSpeed is not null && (row.GatherConditionNode is not { } need || Knows(need.ConditionLevelId))
            )
            .MinBy(row => Ledger[row.ResourceDataNode.StuffId] * row.CurrencyLoad)!;
        var level = Math.Min(LevelOf(EBuildingType.Temple), 10);
        var found = _tables.FieldObjectGatherLevel.GetDataNode(point.GatherObjectType, level)!.ResourceDeposit;
        // A troop of 600 carries 6000, which at load 5 is 1200 of the good, unless the deposit
        // holds less.
        var amount = Math.Min(found, size * SoldiersLoad / point.CurrencyLoad);
        // The goods are booked when the troop sets out; only its time of return is delayed.
        Ledger.Earn("gathering", point.ResourceDataNode.StuffId, amount);
        _quests.Count(DeedKind.Gathered, amount, point.ResourceDataNode.StuffId);
        return RoundTripSeconds + amount / point.LoadSpeed!.Value;
    }

    private void RestTroops(double seconds)
    {
        const double PointSeconds = 180;
        // Points come back in fractions, one every 180 seconds, so an empty store is full after
        // 18000 seconds.
        if (_actionPoints < FullActionPoints)
            _actionPoints = Math.Min(FullActionPoints, _actionPoints + seconds / PointSeconds);
    }

    // Tries the adventure's next stage when the army looks strong enough.
    private bool Explore()
    {
        var stages = _tables.Adventure.DataList.SelectMany(static chapter => chapter.AdventureAreaList);
        // StagesWon doubles as the index of the next stage in the chapters laid end to end. Past
        // the last one there is no stage, and exploring ends.
        if (_now < _nextStage || stages.ElementAtOrDefault(StagesWon) is not { } stage)
            return false;
        var enemies = _tables.AdventureArea.GetDataNode(stage.AdventureAreaId)!.AdventureEnemySlotList;
        var strength = enemies.Sum(enemy => StrengthOf(_tables.NpcLevel.GetDataNode(enemy.NpcLevelId)!.TroopPreset));
        // Counts all soldiers that may march, even if troops are out. A refusal sets no waiting
        // time, so the stage can be tried again as soon as the army has grown.
        if (LevelOf(EBuildingType.Temple) < stage.TempleLevelCondition || StrengthOf(Math.Min(Soldiers, MostMarching)) < strength)
            return false;
        StagesWon++;
        _nextStage = _now + SecondsBetweenStages;
        Ledger.Earn("fights", stage.FirstClearRewardList);
        _quests.Count(DeedKind.StageCleared, 3);
        return true;
    }

    // The strength of an army of this size, which takes the best soldiers first.
    private double StrengthOf(double size)
    {
        var strength = 0.0;
        // With 500 soldiers of tier 2 and 1000 of tier 1, a size of 700 takes all 500 and then
        // 200, about 984 in strength. Once the size is used up, lower tiers add nothing.
        foreach (var ((_, tier), amount) in _soldiers.OrderByDescending(static one => one.Key.Tier))
        {
            strength += Math.Min(size, amount) * StrengthOfTier(tier);
            size -= Math.Min(size, amount);
        }
        return strength;
    }

    // The strength of a band of monsters, who are a little weaker than soldiers of their tier.
    private double StrengthOf(string preset) =>
        0.85
        * _tables
            .TroopPreset.GetDataNode(preset)!
            .SoldierList.Sum(one => one.Count * StrengthOfTier(_tables.Soldier.GetDataNode(one.Id)!.UnitTier));

    /// <summary>
    /// Tier 1 counts 1, tier 2 about 1.57 and tier 3 about 2.46.
    /// </summary>
    private static double StrengthOfTier(int tier) => Math.Pow(1.35, 1.5 * (tier - 1));

    // Opens free chests, helps allies, opens their gifts, and sends out scouts who are back.
    private void Look()
    {
        if (LevelOf(EBuildingType.Pub) > 0 && _now >= _nextSilver && _silverChests < FreeSilverChestsPerDay)
        {
            (_nextSilver, _silverChests) = (_now + 5 * Minute, _silverChests + 1);
            OpenChest(EChestType.SilverChest);
        }
        if (LevelOf(EBuildingType.Pub) > 0 && _now >= _nextGold)
        {
            // The wait is read anew each time, so a change in the Pub's stat applies from the next
            // chest on.
            _nextGold = _now + StatOf(EBuildingType.Pub, "FreeGoldChest");
            OpenChest(EChestType.GoldChest);
        }
        // Joining happens once, and the checks below already see it in the same call.
        if (!_isAllied && LevelOf(EBuildingType.Temple) >= 3)
        {
            _isAllied = true;
            _quests.Count(DeedKind.AllianceJoined, 1);
        }
        if (_isAllied && _now >= _nextHelp)
        {
            _nextHelp = _now + SecondsBetweenHelps;
            _quests.Count(DeedKind.Helped, 1);
        }
        if (_isAllied && _now >= _nextGift)
        {
            _nextGift = _now + SecondsBetweenGifts;
            OpenGift();
        }
        if (LevelOf(EBuildingType.ObservationPost) > 0 && _now >= _nextScout)
        {
            _nextScout = _now + SecondsBetweenScouts;
            _quests.Count(DeedKind.Scouted, 1);
        }
    }

    // Opens an ally's gift. All kinds of gifts come equally often.
    private void OpenGift()
    {
        // Goes through the rows in turn and starts over after the last, which keeps every run the
        // same.
        var gift = _tables.AllianceGift.DataList[_gifts++ % _tables.AllianceGift.DataList.Length];
        // The level is taken before this gift's points are added, so they count only from the next
        // gift on.
        var level = GiftFeature.LevelOf(_tables, _giftPoints);
        Ledger.Earn("gifts", gift.RandomRewardList.Where(one => one.LevelMin <= level && level <= one.LevelMax).Take(1));
        _giftPoints += gift.ConstantRewardNode.AllianceGiftPoint;
    }

    private void OpenChest(EChestType type)
    {
        // A chest is booked as one key of its type, not as its contents.
        Ledger.Earn("chests", [new Key(_tables.BuildingPub.GetDataNode(type)!.KeyItem)]);
        _quests.Count(DeedKind.ChestOpened, 1);
    }

    /// <summary>
    /// Lets a bare item id pass as a reward of one piece, as Ledger.Earn takes it.
    /// </summary>
    private sealed record Key(string StuffId) : IStuff
    {
        public EStuffType StuffType => EStuffType.Item;
        public long StuffAmount => 1;
    }
}
