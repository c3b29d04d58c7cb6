using System.Numerics;
using System.Text.Json.Serialization;
using NetworkMessage;

namespace Realm;

/// <summary>A player's troops that were out when the realm was last kept.</summary>
[Kept]
public sealed class TroopsAway
{
    public readonly List<TroopAway> All = [];
}

/// <summary>What it takes to go on with a march in the realm's next run. Nothing in it changes while the troop only walks, gathers or fights.</summary>
public sealed class TroopAway
{
    public int CommanderId,
        SubCommanderId,
        NpcKillCount;
    public List<SoldierData> Soldiers = [];
    public List<TroopCurrencyData> Cargo = [];
    public List<StuffData> Loot = [];
    public List<Vector2> Path = [];
    public DateTimeOffset Began;
    public float Speed;
    public bool StaysAfterFight;
    public AttackOrder? Order;

    /// <summary>Where it is or goes; null for home. Of older worlds only the gatherers go on.</summary>
    [JsonPropertyName("PointPlace")]
    public Vector2? Goal;

    /// <summary>What stands there, `None` for open ground: monsters have other ids in each run.</summary>
    public EFieldObjectType GoalKind = EFieldObjectType.GatherObject;

    /// <summary>It was sent to a friend, or against the troop that gathers there.</summary>
    public bool IsFriendly,
        HasQuarry;

    /// <summary>When it began to gather, fight or stay there; null on the way.</summary>
    [JsonPropertyName("GathersSince")]
    public DateTimeOffset? Since;

    /// <summary>How much it gathers in all; 0 unless it does.</summary>
    public long GatherAmount;

    /// <summary>What it has done so far at the site where it stays.</summary>
    public double BuiltSeconds;
    public long Credit;

    /// <summary>Its turn among those who are inside a place. Who is outside comes after them.</summary>
    public int Turn = int.MaxValue;

    /// <summary>Whose rally it is in; 0 for none.</summary>
    public long RallyLeaderId;

    /// <summary>When the rally that it leads sets out, how many soldiers that takes, and whom it asks for; null for none.</summary>
    public DateTime? RallyDue;
    public long? RallyCapacity;
    public ERallyUnitRecommendFlag RallyWants;
}

/// <summary>
/// Troops go on while the realm rests, and with what they were at when it ended: at the start all of them are put back on the map first. A
/// fight begins again as it was, and a rally gathers anew. Who was after a neighbour's troop or in his rally turns home, since these are not
/// kept.
/// </summary>
internal sealed partial class MarchFeature
{
    public override void Keep(Player player)
    {
        var away = player.Part<TroopsAway>().All;
        away.Clear();
        away.AddRange(Marches.OwnedBy(player).Select(Pack));
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player)
    {
        // Whatever the file says of the commanders, those are out who lead a troop.
        var away = player.Part<TroopsAway>().All;
        foreach (var commander in player.Part<Army>().Commanders.Values)
        {
            var isOut = away.Exists(troop => troop.CommanderId == commander.templateId || troop.SubCommanderId == commander.templateId);
            commander.state = isOut ? ECommanderStateType.InField : ECommanderStateType.InCity;
        }
    }

    private TroopAway Pack(March march)
    {
        var troop = march.Troop;
        var soldiers = troop.troop.soldierData.ConvertAll(static group => group.Clone());
        // A fight costs nobody anything until it is over.
        if (Realm.Feature<BattleFeature>().FighterOf(march) is { } fighter)
            fighter.Fights.ForEach(fight => fight.TollOf(fighter).Undo(march, soldiers));
        var rally = Realm.Feature<RallyFeature>().Of(march);
        var attack = Realm.Feature<BattleFeature>().AttackBy(march);
        var line = Realm.Feature<StationFeature>().At(troop.stayAt);
        var stay = line.FirstOrDefault(stay => stay.March == march);
        var isThere = attack is null && march.Move.state != EMoveState.Move;
        var (place, targetId) =
            march.Then ?? (isThere ? (troop.position, troop.stayAt) : (march.Move.targetPosition, march.Move.targetObjectId));
        var target = rally?.Target ?? Map.Find(targetId);
        return new TroopAway
        {
            CommanderId = troop.troop.commanderId,
            SubCommanderId = troop.troop.subCommanderId,
            NpcKillCount = troop.npcKillCount,
            Soldiers = soldiers,
            Cargo = troop.troopCurrency,
            Loot = march.Loot,
            Path = march.Move.path,
            Began = march.Began,
            Speed = march.Move.speed,
            StaysAfterFight = march.StaysAfterFight,
            Order = march.Order,
            Goal =
                target is not null ? Marches.Present(target).position
                : targetId == 0 ? place
                : null,
            GoalKind = target?.type ?? EFieldObjectType.None,
            IsFriendly = march.Errand is { IsFriendly: true },
            HasQuarry = march.Quarry != 0 && march.Quarry == (target as GatherObjectData)?.troopObjectId,
            Since = march.Gathering?.startTime ?? attack?.Began ?? stay?.Since,
            GatherAmount = march.Gathering?.maxLoadAmount ?? 0,
            BuiltSeconds = stay?.BuiltSeconds ?? 0,
            Credit = stay?.Credit ?? 0,
            Turn = troop.stayAt == 0 ? int.MaxValue : line.TakeWhile(stay => stay.March != march).Count(),
            RallyLeaderId = rally?.Record.characterId ?? 0,
            RallyDue = rally?.Leader == march ? rally.Record.startTime.AddSeconds(rally.Record.readyTime) : null,
            RallyCapacity = rally?.Capacity,
            RallyWants = rally?.Record.unitRecommendFlag ?? default,
        };
    }

    // Whoever is inside a place is there before others come, and a rally before its members.
    private void BringBack()
    {
        var all = Realm.Players.SelectMany(static player => player.Part<TroopsAway>().All, PutBack).ToList();
        foreach (
            var (march, kept) in all.OrderBy(static one => one.Kept.Turn)
                .ThenBy(static one => one.Kept.RallyDue is null)
                .ThenBy(static one => one.Kept.Since)
        )
        {
            march.Before = kept;
            GoOn(march, kept);
            march.Before = null;
        }
    }

    private (March March, TroopAway Kept) PutBack(Player player, TroopAway kept)
    {
        var commanders = player.Part<Army>().Commanders;
        var home = Map.CityOf(player);
        var march = Marches.Make(
            home,
            home.position,
            commanders.GetValueOrDefault(kept.CommanderId),
            commanders.GetValueOrDefault(kept.SubCommanderId),
            kept.Soldiers.ConvertAll(static group => group.Clone())
        );
        (march.Troop.npcKillCount, march.Troop.troopCurrency, march.Loot) = (kept.NpcKillCount, kept.Cargo, kept.Loot);
        (march.Order, march.StaysAfterFight) = (kept.Order, kept.StaysAfterFight);
        List<Vector2> path = kept.Path.Count > 0 ? kept.Path : [home.position];
        march.Troop.position = Marches.Along(path, (float)(Realm.Now - kept.Began).TotalSeconds * kept.Speed).Place;
        return (march, kept);
    }

    private void GoOn(March march, TroopAway kept)
    {
        var target = Map.Objects.FirstOrDefault(one =>
            one.type == kept.GoalKind && Vector2.Distance(one.position, kept.Goal ?? default) < Marches.SamePlace
        );
        if (march.IsDefeated)
            Marches.GoHome(march, EMoveState.DeathMove);
        else if (target == march.Home || kept.Goal is not { } place || target is null && kept.GoalKind != EFieldObjectType.None)
            Marches.GoHome(march);
        else if (kept.RallyLeaderId != 0)
            Realm.Feature<RallyFeature>().Resume(march, target!, kept);
        else
        {
            Marches.Go(march, place, target?.objectId ?? 0);
            // Who has found or lost an ally on the way turns back all the same, and nobody is attacked unasked.
            march.Errand?.IsFriendly = kept.IsFriendly;
            march.Quarry = kept.HasQuarry ? march.Quarry : 0;
            if (kept.Since is not null)
                Marches.Arrive(march);
            if (Realm.Feature<StationFeature>().At(march.Troop.stayAt).FirstOrDefault(stay => stay.March == march) is { } stay)
                (stay.BuiltSeconds, stay.Credit) = (kept.BuiltSeconds, kept.Credit);
        }
    }
}
