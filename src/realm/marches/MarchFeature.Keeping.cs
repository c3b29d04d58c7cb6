using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>A player's troops that were out when the realm was last kept.</summary>
[Kept]
public sealed class TroopsAway
{
    public readonly List<TroopAway> All = [];
}

/// <summary>What it takes to go on with a march in the realm's next run. Nothing in it changes while the troop only walks or gathers.</summary>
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
    public bool IsDefeated;
    public AttackOrder? Order;

    /// <summary>It was sent to open ground, or told to stand.</summary>
    public bool Holds;

    /// <summary>The gather point that it is in or on its way to: its level's row, 0 for none, its place and what lay in it.</summary>
    public int PointTemplateId;
    public Vector2 PointPlace;
    public long PointAmount;
    public DateTime? GathersSince;

    /// <summary>Units a second; 0 where it does not gather.</summary>
    public double GatherPace;

    /// <summary>The friend's city or building that it is in or on its way to; 0 for none.</summary>
    public long StationId;

    /// <summary>What else it is after, `None` for nothing, and where that stands: monsters have other ids in each run.</summary>
    public EFieldObjectType TargetKind = EFieldObjectType.None;
    public Vector2 TargetPlace;
    public bool StaysAfterFight;

    /// <summary>When the rally that it leads sets out, and whom that asks for; null for none.</summary>
    public DateTime? RallyDue;
    public ERallyUnitRecommendFlag RallyWants;
}

/// <summary>
/// Troops go on while the realm rests: to gather points, friends, monsters and cities, and the rallies that they lead gather anew. Who was
/// after a neighbour's troop or in his rally turns home, since these are not kept.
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
        var commanders = player.Part<Army>().Commanders;
        var away = player.Part<TroopsAway>().All.ToList();
        foreach (var commander in commanders.Values)
        {
            var isOut = away.Exists(troop => troop.CommanderId == commander.templateId || troop.SubCommanderId == commander.templateId);
            commander.state = isOut ? ECommanderStateType.InField : ECommanderStateType.InCity;
        }
        foreach (var troop in away)
            Resume(player, troop);
    }

    private TroopAway Pack(March march)
    {
        var troop = march.Troop;
        var rally = Realm.Feature<RallyFeature>().LedBy(march);
        var target = rally?.Target ?? Map.Find(TargetOf(march));
        var point = target as GatherObjectData;
        // A monster keeps the wounds of a fight. Others would meet what is left of the troop with all their soldiers again.
        var goesOn = target is NPCData or RaidBossData || march.Order is not null || rally is not null;
        return new TroopAway
        {
            CommanderId = troop.troop.commanderId,
            SubCommanderId = troop.troop.subCommanderId,
            NpcKillCount = troop.npcKillCount,
            Soldiers = troop.troop.soldierData,
            Cargo = troop.troopCurrency,
            Loot = march.Loot,
            Path = march.Move.path,
            Began = march.Began,
            Speed = march.Move.speed,
            IsDefeated = march.IsDefeated,
            Order = march.Order,
            Holds = TargetOf(march) == 0 && march.Then is null,
            PointTemplateId = point?.gatherObjectLevelTemplateId ?? 0,
            PointPlace = point?.position ?? default,
            PointAmount = point?.amount ?? 0,
            StationId = StationFeature.Welcomes(target, march) ? TargetOf(march) : 0,
            TargetKind = goesOn && target is not null ? target.type : EFieldObjectType.None,
            TargetPlace = target?.position ?? default,
            StaysAfterFight = march.StaysAfterFight,
            RallyDue = rally?.Record.startTime.AddSeconds(rally.Record.readyTime),
            RallyWants = rally?.Record.unitRecommendFlag ?? default,
            GathersSince = march.Gathering?.startTime,
            GatherPace = march.Gathering?.speedUpGathering ?? 0,
        };
    }

    private void Resume(Player player, TroopAway kept)
    {
        var commanders = player.Part<Army>().Commanders;
        var home = Map.CityOf(player);
        var march = Marches.Make(
            home,
            home.position,
            commanders.GetValueOrDefault(kept.CommanderId),
            commanders.GetValueOrDefault(kept.SubCommanderId),
            kept.Soldiers
        );
        (march.Troop.npcKillCount, march.Troop.troopCurrency, march.Loot) = (kept.NpcKillCount, kept.Cargo, kept.Loot);
        (march.Order, march.StaysAfterFight) = (kept.Order, kept.StaysAfterFight);
        List<Vector2> path = kept.Path.Count > 0 ? kept.Path : [home.position];
        march.Troop.position = Marches.Along(path, (float)(Realm.Now - kept.Began).TotalSeconds * kept.Speed).Place;

        var point = Map.PutGatherPoint(kept.PointTemplateId, kept.PointPlace, kept.PointAmount);
        if (point is not null)
            ResumeGathering(march, point, kept);
        else if (kept.StationId != 0)
            Marches.Go(march, path[^1], kept.StationId);
        else if (kept.Holds)
            Marches.Go(march, path[^1], 0);
        else if (kept is { TargetKind: not EFieldObjectType.None, IsDefeated: false })
            // Monsters that players have called come back after the troops.
            Realm.After(TimeSpan.Zero, () => GoOn(march, kept));
        else
            Marches.GoHome(march, kept.IsDefeated ? EMoveState.DeathMove : EMoveState.Move);
    }

    private void GoOn(March march, TroopAway kept)
    {
        var target = Map.Objects.FirstOrDefault(one => one.type == kept.TargetKind && one.position == kept.TargetPlace);
        if (target is null)
            Marches.GoHome(march);
        else if (kept.RallyDue is { } due)
            Realm.Feature<RallyFeature>().Resume(march, target, due, kept.RallyWants);
        else
            Marches.Go(march, target.position, target.objectId);
    }

    private void ResumeGathering(March march, GatherObjectData point, TroopAway kept)
    {
        Marches.Go(march, point.position, point.objectId);
        if (kept.GathersSince is not { } start)
            return;
        Marches.Stand(march, EMoveState.StopNormal);
        if (!Marches.Gather(march, point, new DateTimeOffset(start, TimeSpan.Zero), kept.GatherPace))
            Marches.GoHome(march);
    }
}
