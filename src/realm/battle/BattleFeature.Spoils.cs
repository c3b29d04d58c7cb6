using DataCenter;

namespace Realm;

/// <summary>The highest level of each kind of monster that a player has beaten.</summary>
[Kept]
public sealed class Trophies
{
    public readonly Dictionary<ENPCType, int> Levels = [];
}

/// <summary>Gives what a fight leaves behind: loot, experience, records, plunder and a burning city.</summary>
internal sealed partial class BattleFeature
{
    // Soldiers who defend a city that has none.
    private const long Watchmen = 20;

    // Points that the wall of a beaten player loses.
    private const long WallDamage = 500;

    // Attackers can take a part of the resources that a player's storehouse doesn't protect: one divided by this number.
    private const long PlunderDivisor = 5;

    private static readonly ECurrencyType[] Resources = [ECurrencyType.Food, ECurrencyType.Wood, ECurrencyType.Stone, ECurrencyType.Gold];

    // How long a beaten computer-played neighbour's city burns, and then how long it smokes. It has neither soldiers nor resources until
    // both are over.
    private static readonly TimeSpan FireTime = TimeSpan.FromMinutes(5);

    private readonly HashSet<long> _sacked = [];

    // With the option `Grown`, a new player has beaten all levels of hillfolk but the last four.
    public override void Grow(Player player) =>
        player.Part<Trophies>().Levels[ENPCType.Barbarian] = MapFeature.HillfolkOf(Realm.Tables).Max(static row => row.Level ?? 1) - 4;

    public override void Login(Player player) => TellTrophies(player);

    public bool IsSacked(long cityId) => _sacked.Contains(cityId);

    private void Settle(Fight fight)
    {
        var (attacker, defender) = (fight.Attacker, fight.Defender);
        var record = new BattleRecord(Realm.Now, defender.Shown.position, fight.Rounds, Describe(attacker), Describe(defender));
        if (defender.CharacterId != 0)
        {
            CountFelled(record.Attacker);
            CountFelled(record.Defender);
        }
        if (defender is { Shown: CityData, IsSheltered: false, Owner: { } besieged })
        {
            Realm.Feature<ProfileFeature>().NotePower(besieged);
            Realm.Feature<HospitalFeature>().Wound(besieged, defender.CarryOff());
        }
        // Every attacker who still fights the defender when it falls has beaten it, even if another fight struck the last blow.
        var hasBeaten = fight.Winner == attacker || defender.IsBeaten && !attacker.IsBeaten;
        if (hasBeaten && !defender.IsSheltered && HoldsOut(defender))
            attacker.March!.Errand?.HasBeatenWatch = true;
        else if (hasBeaten && defender is { Shown: CityData city, IsSheltered: false })
            Sack(city, defender, record);
        else if (hasBeaten && defender.CharacterId == 0 && !SiegeFeature.IsStronghold(defender.Shown))
            record.Attacker.Staying.ForEach(troop => Reward(troop, defender));
        if (fight.Rounds > 0)
            Ended?.Invoke(record);

        BattleRecord.Side Describe(Fighter one) =>
            new(
                one.Shown,
                one.Owner,
                one.CharacterId,
                one.Commanders,
                one.Describe(fight.TollOf(one)),
                fight.TollOf(fight.OpponentOf(one)).Fallen,
                fight.Winner == one
            )
            {
                HasOnlyWatchmen = one.HasOnlyWatchmen,
            };
    }

    // Divides the enemies that an army has felled among its players, by the number of soldiers that each has brought.
    private void CountFelled(BattleRecord.Side side)
    {
        foreach (var (troop, felled) in side.Troops.Zip(Shares.Split(side.Felled, side.Troops.ConvertAll(static troop => troop.Met))))
            if ((troop.March is null ? side.Owner : troop.March.Owner) is { } owner)
                Realm.Raise(owner, DeedKind.Killed, felled);
    }

    // Gives the commanders of a winning troop experience for a beaten monster, and its player the loot. A player who has sent several
    // troops gets the loot only once.
    private void Reward(BattleRecord.Troop troop, Fighter defender)
    {
        var (march, beaten) = (troop.March!, defender.Shown);
        march.Troop.npcKillCount++;
        if (march.Owner is not { } owner)
            return;
        var (rewards, experience, group, level) = SpoilsOf(beaten);
        var bonus =
            Realm.Stats.Of(owner).GetTotal(EStatType.BattleExp)
            + (march.Main?.GetAbilityAndSkillValue(EStatType.BattleExp) ?? 0)
            + (march.Sub?.GetSkillValue(EStatType.BattleExp) ?? 0);
        troop.Experience = experience + TroopRules.Bonus(experience, bonus);
        foreach (var commander in march.Commanders)
            Realm.Feature<CommanderFeature>().GiveExperience(owner, commander.templateId, troop.Experience);
        if (!defender.Looters.Add(owner))
            return;
        troop.Loot = Realm.Wallet.Resolve(owner, rewards);
        march.Loot.AddRange(troop.Loot);
        var levels = owner.Part<Trophies>().Levels;
        if (beaten is NPCData monster && level > levels.GetValueOrDefault(monster.npcType))
        {
            levels[monster.npcType] = level;
            TellTrophies(owner);
        }
        Realm.Raise(owner, DeedKind.Beaten, subject: group, level: level);
    }

    // Returns what a beaten monster gives. Where its row names no experience, it gives a point for every `SoldiersPerPoint` of its
    // soldiers.
    private (IEnumerable<IStuff> Rewards, long Experience, string Group, int Level) SpoilsOf(FieldObjectData beaten)
    {
        const int SoldiersPerPoint = 50;
        var experience = beaten.battleData.maxSoldierAmount / SoldiersPerPoint;
        var tables = Realm.Tables;
        return beaten switch
        {
            NPCData one when tables.NpcLevel.GetDataNodeByIndex(one.npcTemplateId) is { } row => (
                row.DisplayRewardList,
                row.Exp ?? experience,
                row.GroupId,
                one.npcLevel
            ),
            MonsterNestData one when tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(one.levelTemplateId) is { } row => (
                row.DisplayRewardList,
                experience,
                nameof(EFieldObjectType.MonsterNest),
                row.Level
            ),
            RallyNPCData one when tables.FieldObjectRallyNpc.GetDataNodeByIndex(one.rallyNpcTemplateId) is { } row => (
                row.DisplayRewardList,
                experience,
                row.Id,
                1
            ),
            RaidBossData one when tables.FieldObjectRaidBoss.GetDataNodeByIndex(one.raidBossTemplateid) is { } row => (
                row.DisplayRewardList,
                experience,
                row.Id,
                1
            ),
            _ => ([], experience, "", 1),
        };
    }

    // Takes resources from a beaten city. The fight that struck the last blow comes first, and fills `defender.Stores` with all that can be
    // taken. The other attackers then take what the first one has left there.
    private void Sack(CityData city, Fighter defender, BattleRecord record)
    {
        if (record.Attacker.HasWon)
        {
            if (IsSacked(city.objectId))
                return;
            defender.Stores.AddRange(StoresOf(city));
            Ravage(city, defender.Owner);
        }
        Plunder(record, defender.Stores);
        if (defender.Owner is { } owner)
            Realm.Wallet.Lose(owner, record.Plunder.Select(Marches.ToStuff));
    }

    // Sets a computer-played neighbour's city on fire, or damages a player's wall.
    private void Ravage(CityData city, Player? owner)
    {
        if (owner is not null)
        {
            Realm.Feature<WallFeature>().Strike(owner, WallDamage);
            return;
        }
        var neighbour = Realm.People.NeighbourOf(city.characterId)!;
        neighbour.BurntAt = Realm.Now.UtcDateTime;
        Burn(neighbour);
    }

    private void Burn(Neighbour neighbour)
    {
        var city = (CityData)Map.Find(neighbour.CityId)!;
        var left = neighbour.BurntAt + 2 * FireTime - Realm.Now.UtcDateTime;
        _sacked.Add(city.objectId);
        ShowCity(city, ESocialBuildingState.Burning);
        Realm.After(left - FireTime, () => ShowCity(city, ESocialBuildingState.Smoking));
        Realm.After(left, () => _sacked.Remove(city.objectId));
        Realm.After(left, () => ShowCity(city, ESocialBuildingState.Normal));
    }

    // Divides the free load of the attackers' troops equally among the resources, so they carry less of the heavier ones. The rest stays in
    // `stores`.
    private void Plunder(BattleRecord record, List<(ECurrencyType Type, long Amount)> stores)
    {
        var found = stores.FindAll(static store => store.Amount > 0);
        stores.Clear();
        var troops = record.Attacker.Staying;
        var rooms = troops.ConvertAll(troop => Marches.FreeLoadOf(troop.March!));
        var load = rooms.Sum() / Math.Max(1, found.Count);
        record.IsCargoFull = load <= 0;
        foreach (var (type, amount) in found)
        {
            var carried = Math.Min(amount, load / Marches.WeightOf(type));
            stores.Add((type, amount - carried));
            foreach (var (troop, taken) in troops.Zip(Shares.Split(carried, rooms)))
                if (taken > 0)
                    troop.Plunder.Add(
                        new TroopCurrencyData
                        {
                            obtainType = ETroopCurrencyObtainType.LootCity,
                            currencyType = type,
                            amount = taken,
                        }
                    );
        }
        troops.ForEach(static troop => troop.March!.Troop.troopCurrency.AddRange(troop.Plunder));
    }

    /// <summary>Returns the resources that attackers can take from a city.</summary>
    public IEnumerable<(ECurrencyType Type, long Amount)> StoresOf(CityData city)
    {
        if (Realm.People.PlayerOf(city.characterId) is { } owner)
            return Resources.Select(type => (type, OpenStoresOf(owner, type)));
        return Resources.Select(type => (type, IsSacked(city.objectId) ? 0 : SavingsOf(city, type)));
    }

    // Returns how much of a resource a computer-played neighbour's city holds: what its next temple costs. That is more than a camp of its
    // level gives, and includes stone and gold.
    private long SavingsOf(CityData city, ECurrencyType type)
    {
        var levels = Realm.Tables.BuildingLevel;
        var next =
            levels.GetDataNode(EBuildingType.Temple, city.templeLevel + 1) ?? levels.GetDataNode(EBuildingType.Temple, city.templeLevel);
        return next?.BuildCostList.Where(cost => cost.StuffId == type.ToString()).Sum(static cost => cost.StuffAmount) ?? 0;
    }

    // Returns the part of a player's resources that attackers can take.
    private long OpenStoresOf(Player player, ECurrencyType type)
    {
        var guarded = Realm.Stats.OfBuilding(player, EBuildingType.Storehouse, $"CurrencyProtection_{type}");
        guarded += TroopRules.Bonus(guarded, Realm.Stats.Of(player).GetTotal("CurrencyProtectionUp_All"));
        return Math.Max(0, player.Part<Wallet>().Currencies.GetValueOrDefault(type) - guarded) / PlunderDivisor;
    }

    private void ShowCity(CityData city, ESocialBuildingState state)
    {
        city.buildingState = state;
        Map.ShowCity(city);
    }

    // Sends the highest beaten level of hillfolk, also when it is 0, since that lets the player attack their first level. Other monsters
    // are left out, because the client refuses marches at those that are more than a level above the one it was told.
    private static void TellTrophies(Player player)
    {
        const ENPCType Kind = ENPCType.Barbarian;
        var level = player.Part<Trophies>().Levels.GetValueOrDefault(Kind);
        player.Send(new SC_NPC_KILL_MAX_RECORD { records = [new NPCKillMaxRecord { npcType = Kind, level = level }] });
    }
}
