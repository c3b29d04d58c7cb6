/*
 * Times single frames of a map crowded with troops and, apart from that, measures memory across
 * many short fights. For each crowd `Start` fills the map and plays 600 frames before `A_frame` is
 * measured; `_frame` counts on from there and decides who is struck when. `MeasureMemory` uses
 * none of that state and plays on a runtime of its own. Both build troops with `Troop`, hit them
 * with `Strike` and need ids that `OpponentOf` can pair.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Troops in view in full formation. Aims: with 200 of them, 60 fighting with numbers and skills, a frame takes under 4 ms; marching
/// allocates nothing; the cost grows no faster than the number of troops.
/// </summary>
[MemoryDiagnoser]
public class BattleBenchmarks
{
    private const int FramesPerRound = 60;
    private const int RoundsPerSkill = 7;
    private static readonly Vector2 Here = new(4000, 4000);
    private static readonly int[] Kinds = [11, 21, 31, 41];

    private Runtime _runtime = null!;
    private int _frame;

    [ParamsSource(nameof(Crowds))]
    public (int Troops, int Fighting) Crowd { get; set; }

    /// <summary>
    /// The first three have no fights and differ in number alone, which shows how the cost grows.
    /// The last has as many troops as the second, so the difference between them is what 60
    /// fighters cost.
    /// </summary>
    public static IEnumerable<(int, int)> Crowds => [(50, 0), (200, 0), (800, 0), (200, 60)];

    [GlobalSetup]
    public void Start()
    {
        _runtime = MapStart.LookAt(Here, 900);
        // The grid spans about 90 units whatever the number: 200 troops give a side of 15 and
        // stand 6 apart, from -42 to 42. More troops stand closer, not further out.
        var side = (int)Math.Ceiling(Math.Sqrt(Crowd.Troops));
        for (var i = 0; i < Crowd.Troops; i++)
            FieldObjectContextManager.Instance.CreateFieldObject(
                Troop(i + 1, Here + new Vector2(i % side - side / 2, i / side - side / 2) * (90f / side), i < Crowd.Fighting),
                isFieldSpawnInView: false
            );
        for (var frame = 0; frame < 600; frame++)
            A_frame();
        Console.WriteLine(
            $"// {FieldObjectManager.Instance.FieldObjects.Count} views, {UnitUpdater.Instance.Count} figures, {SkillManager.Instance.Effects.Count()} effects"
        );
    }

    [GlobalCleanup]
    public void Stop() => _runtime.Dispose();

    [Benchmark]
    public void A_frame()
    {
        var round = _frame / FramesPerRound;
        // Spreads the strikes over a round: 60 fighters make one strike in each frame, and a crowd
        // without fighters none. In round 1 index 6 strikes with a skill, as (1 + 6) % 7 is 0.
        for (var i = _frame % FramesPerRound; i < Crowd.Fighting; i += FramesPerRound)
            Strike(FieldObjectContextManager.Instance.GetFieldObject(i + 1)!, isSkill: (round + i) % RoundsPerSkill == 0);
        _frame++;
        _runtime.Step();
    }

    /// <summary>Lets 1,000 fights begin and end, ten at a time. Aim: no more memory after them than after the first 50.</summary>
    public static int MeasureMemory()
    {
        const int Troops = 20;
        using var runtime = MapStart.LookAt(Here, 900);
        var objects = FieldObjectContextManager.Instance;
        for (var fights = 10; fights <= 1000; fights += 10)
        {
            // Each batch has new ids: 21 to 40, then 41 to 60. The first is odd, so both sides of
            // a fight are in the same batch.
            var ids = Enumerable.Range(2 * fights + 1, Troops).ToList();
            foreach (var id in ids)
                objects.CreateFieldObject(
                    Troop(id, Here + new Vector2(id % Troops * 4 - 40, 0), isFighting: true),
                    isFieldSpawnInView: false
                );
            for (var round = 0; round < 4; round++)
            {
                runtime.Run(1, 0.02);
                ids.ForEach(id => Strike(objects.GetFieldObject(id)!, isSkill: round == 1));
            }
            // The troops are destroyed and more frames played before the heap is read, so it shows
            // what ended fights leave.
            ids.ForEach(id => objects.DestroyFieldObject(id, EDestroyReason.DeleteLatest));
            runtime.Run(3, 0.1);
            if (fights is 50 or 500 or 1000)
                Console.WriteLine($"after {fights} fights: {GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.00} MB");
        }
        return 0;
    }

    /// <summary>
    /// Pairs 1 with 2 and 3 with 4: for 3, 2 ^ 1 is 3, plus 1 is 4. Ids must start at 1, and the
    /// number of fighters must be even, or the last one's opponent would not be fighting.
    /// </summary>
    private static long OpponentOf(long id) => ((id - 1) ^ 1) + 1;

    private static void Strike(FieldObjectCommon troop, bool isSkill)
    {
        const int ArrowRain = 11;
        var (id, opponent) = (new ObjectIdType(troop.ObjectId), OpponentOf(troop.ObjectId));
        troop.OnSC_TROOP_DAMAGE(
            new DamageData
            {
                targetId = id,
                attackerIdList = [new ObjectIdType(opponent)],
                damage = 1234,
            }
        );
        if (!isSkill)
            return;
        // A skill comes on top of the plain damage: the troop casts it at its opponent, and takes
        // skill damage itself.
        troop.OnStartSkill.Raise(
            new SkillStartData
            {
                casterObjectId = troop.ObjectId,
                targetObjectId = opponent,
                commanderId = 1,
                skillTemplateId = ArrowRain,
            }
        );
        troop.OnSC_TROOP_SKILL_DAMAGE(
            new SkillDamageData
            {
                targetId = id,
                skillTemplateId = ArrowRain,
                damage = 4321,
            }
        );
    }

    private static UserTroopData Troop(long id, Vector2 place, bool isFighting)
    {
        // The four entries of `Kinds` make 80,000 soldiers, the total in `battleData`; if `Kinds`
        // changes in length, the factor 4 there must follow.
        const long OfEachKind = 20_000;
        return new UserTroopData
        {
            type = EFieldObjectType.UserTroop,
            objectId = id,
            position = place,
            radius = 4,
            characterName = "Osric",
            allianceInitial = "",
            troop = new TroopData
            {
                commanderId = 1,
                subCommanderId = 2,
                soldierData = [.. Array.ConvertAll(Kinds, static kind => new SoldierData { templateId = kind, amount = OfEachKind })],
                targetRelationData = new(),
                moveData = isFighting
                    ? new()
                    {
                        state = EMoveState.StopBattle,
                        path = [place],
                        speed = 8,
                    }
                    : new()
                    {
                        state = EMoveState.Move,
                        path = [place, place + new Vector2(1000, id)],
                        pathIndex = 1,
                        speed = 0.01f,
                    },
            },
            battleData = new()
            {
                commanderId = 1,
                subCommanderId = 2,
                maxSoldierAmount = 4 * OfEachKind,
                curSoldierAmount = 4 * OfEachKind,
                targetObjectId = isFighting ? OpponentOf(id) : 0,
                state = isFighting ? EBattleState.Battle : EBattleState.Idle,
                serverState = isFighting ? EBattleServerState.BattleStand : EBattleServerState.NotInBattle,
            },
        };
    }
}
