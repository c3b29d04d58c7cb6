using System.Numerics;
using System.Text.Json.Serialization;

namespace Realm;

/// <summary>A player's troops that were outside the city when the world was last saved.</summary>
[Kept]
public sealed class TroopsAway
{
    public readonly List<TroopAway> All = [];
}

/// <summary>
/// The saved state of one troop, from which its march goes on in the realm's next run. It stays the same while the troop only walks,
/// gathers or fights, so that the file isn't written again.
/// </summary>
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

    /// <summary>
    /// The position that the troop is at or marches to; null when its target is gone. Without a position, the restored troop goes home. In
    /// files of older versions only gathering troops have one.
    /// </summary>
    [JsonPropertyName("PointPlace")]
    public Vector2? Goal;

    /// <summary>
    /// The kind of object at `Goal`, or `None` for open ground. The object's id is not saved, since monsters get new ids in each run.
    /// </summary>
    public EFieldObjectType GoalKind = EFieldObjectType.GatherObject;

    /// <summary>Whether the target belonged to the player's alliance.</summary>
    public bool IsFriendly;

    /// <summary>Whether the troop was sent against another troop that gathers at the goal.</summary>
    public bool HasQuarry;

    /// <summary>When the troop began to gather, fight or stay at its goal; null while it is on the way.</summary>
    [JsonPropertyName("GathersSince")]
    public DateTimeOffset? Since;

    /// <summary>How much the troop will have gathered when it is done; 0 when it doesn't gather.</summary>
    public long GatherAmount;

    /// <summary>How many seconds the troop has built at the site that it stays at.</summary>
    public double BuiltSeconds;
    public long Credit;

    /// <summary>
    /// How many of the troops that stay at the same place came before this one. Troops that stay nowhere have the highest number, so they
    /// are restored last.
    /// </summary>
    public int Turn = int.MaxValue;

    /// <summary>The character who leads the rally that the troop is in; 0 for none.</summary>
    public long RallyLeaderId;

    /// <summary>
    /// When the troop's rally sets out; null for a troop in no rally. In files of older versions only the leader's troop has it.
    /// </summary>
    public DateTime? RallyDue;

    /// <summary>How many soldiers the troop's rally takes; null for a troop in no rally.</summary>
    public long? RallyCapacity;

    /// <summary>The kinds of soldiers that the troop's rally asks for.</summary>
    public ERallyUnitRecommendFlag RallyWants;
}

/// <summary>
/// Saves the players' troops and restores them. At the realm's start all troops are put back on the map, and then live through the time
/// that was missed. A fight begins again from its start, and a rally gathers again. Troops that marched at a computer-played neighbour's
/// troop go home, since neighbours' troops are not saved.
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
        // The troops decide which commanders are out, whatever state was saved for the commanders.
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
        // Losses in a fight that still goes on are not saved.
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
            RallyDue = rally?.Due,
            RallyCapacity = rally?.Capacity,
            RallyWants = rally?.Record.unitRecommendFlag ?? default,
        };
    }

    // Troops that stay at a place are restored before those that are on the way to it, and a rally's leader before its members.
    private void BringBack()
    {
        var all = Realm.Players.SelectMany(static player => player.Part<TroopsAway>().All, PutBack).ToList();
        foreach (
            var (march, kept) in all.OrderBy(static one => one.Kept.Turn)
                .ThenBy(static one => one.Kept.RallyLeaderId != one.March.Home.characterId)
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
            // The target counts as friendly or hostile as it was at the departure. So a troop whose target has changed sides turns back,
            // and attacks nobody without an order.
            march.Errand?.IsFriendly = kept.IsFriendly;
            march.Quarry = kept.HasQuarry ? march.Quarry : 0;
            if (kept.Since is not null)
                Marches.Arrive(march);
            if (Realm.Feature<StationFeature>().At(march.Troop.stayAt).FirstOrDefault(stay => stay.March == march) is { } stay)
                (stay.BuiltSeconds, stay.Credit) = (kept.BuiltSeconds, kept.Credit);
        }
    }
}
