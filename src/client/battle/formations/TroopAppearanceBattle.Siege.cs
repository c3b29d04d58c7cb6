using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Before a city's wall: see `SiegeOrder`.
public sealed partial class TroopAppearanceBattle
{
    // A zoom changes the wall's width by less than this part: nobody moves for it.
    private const float SameWall = 0.06f;

    // Seconds between two runs at the wall at most.
    private const float PatienceAtWall = 1.6f;

    // From one engine's throw to the next one's.
    private const double BetweenThrows = 0.8;

    // From one man's rush to the wall to his neighbour's.
    private const double BetweenRushes = 0.35;

    private SiegeOrder? _siege;

    // By the number of his post: who has one before the wall.
    private readonly List<Trooper> _stormers = [];

    /// <summary>
    /// In a fight it stands before a city's wall, or both front ones, as many units of the formation wide as one sees it; 0 for an open field.
    /// </summary>
    public void Storm(float wall, bool takesBoth)
    {
        var isSame = _siege is { } siege ? siege.TakesBoth == takesBoth && MathF.Abs(wall / siege.Wall - 1) < SameWall : wall == 0;
        if (isSame)
            return;
        _siege = wall > 0 ? new SiegeOrder(wall, takesBoth) : null;
        if (_isAttack)
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>In its last fight it stood before both front walls of a city.</summary>
    public bool HasStormedBothWalls => _siege is { TakesBoth: true };

    /// <summary>He climbs, pushes the ram or waits for that.</summary>
    public bool IsAtWall(Trooper one) => _siege is not null && _stormers.Contains(one);

    private List<Trooper> FindFigures(Predicate<EUnitAppearance> suits) =>
        _lines.Where(line => suits(line.Appearance)).SelectMany(static line => line.Figures).ToList();

    private void DrawUpAtWall(SiegeOrder order, bool immediate)
    {
        var men = FindFigures(static kind => IsFighter(kind) && kind != EUnitAppearance.Cavalry);
        var riders = FindFigures(static kind => kind == EUnitAppearance.Cavalry);
        var archers = FindFigures(static kind => kind == EUnitAppearance.Archery);
        var engines = FindFigures(static kind => kind == EUnitAppearance.Siege);
        if (men.Count == 0)
            (men, riders) = (riders, men);
        // Who has a post keeps it.
        _stormers.RemoveAll(one => !men.Contains(one));
        _stormers.AddRange(men.Except(_stormers).ToList());
        for (var i = 0; i < _stormers.Count; i++)
            TakePost(i, immediate);
        for (var i = 0; i < archers.Count; i++)
        {
            Wait(archers[i], order.FindArcher(i), null, immediate);
            archers[i].TakeDrill(Drill.Volley);
        }
        for (var i = 0; i < riders.Count; i++)
            Rush(riders[i], order.FindRider(i), 0, immediate);
        for (var i = 0; i < engines.Count; i++)
        {
            engines[i].SetLocalPosition(order.FindEngine(i), immediate);
            engines[i].TakeDrill(Drill.Throw, i * BetweenThrows);
        }
        Wait(_commander, new(order.FindLeader(0)), null, immediate);
        Wait(_subCommander, new(order.FindLeader(1)), AnimationType.Idle, immediate);
        Wait(_bannerMan, new(order.FindLeader(2)), AnimationType.Idle, immediate);
        Front = SiegeOrder.Middle;
        UpdateTroopSize(2 * SiegeOrder.Middle);
    }

    private void TakePost(int number, bool immediate)
    {
        var (man, post) = (_stormers[number], _siege!.FindPost(number));
        if (post is { Reach: 0, Pushes: false })
        {
            man.SetReach(0);
            Rush(man, post, number * BetweenRushes, immediate);
            return;
        }
        man.Watched = null;
        man.IsAcross = post.IsAcross;
        man.SetLocalPosition(post.Slot, immediate);
        man.TakeDrill(Drill.None);
        man.Duty = post.Pushes ? AnimationType.Move : null;
        man.SetReach(post.Reach, PatienceAtWall, post.Climb);
    }

    // To his mark and back: riders all at once, and men on foot one after another.
    private void Rush(Trooper one, SiegeOrder.Post post, double after, bool immediate)
    {
        Wait(one, post, null, immediate);
        var way = (post.Mark ?? post.Slot) - post.Slot;
        one.TakeDrill(Drill.Rush, after, way with { X = way.X * MathF.Sign(post.Slot.X) });
    }

    // They are seen from their side.
    private void Wait(Trooper? one, SiegeOrder.Post post, AnimationType? duty, bool immediate)
    {
        if (one is null)
            return;
        one.IsAcross = post.IsAcross;
        one.SetLocalPosition(post.Slot, immediate);
        one.Duty = duty;
        var looksRight = Turned(Vector2.UnitY, one.Degrees).X >= 0;
        one.Watched = one.Goal + new Vector2(looksRight ? 1 : -1, 0);
    }

    // Who has the last post takes the place of who has fallen.
    private void FillPost(Trooper lost)
    {
        var number = _stormers.IndexOf(lost);
        if (number < 0)
            return;
        var next = _stormers[^1];
        _stormers.RemoveAt(_stormers.Count - 1);
        if (next == lost)
            return;
        _stormers[number] = next;
        TakePost(number, immediate: false);
    }
}
