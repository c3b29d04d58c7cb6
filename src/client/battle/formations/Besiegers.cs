using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Gives the figures of an army that storms a city their tasks from a `SiegeOrder`.</summary>
internal sealed class Besiegers(TroopLines lines, SiegeOrder order)
{
    // A figure runs at the wall again and again. It waits for at most this many seconds between two runs.
    private const float MaxSecondsBetweenRuns = 1.6f;

    private const double SecondsBetweenEngines = 0.8;
    private const double SecondsBetweenRunners = 0.35;

    // The figures with a task at the wall, in the order of `SiegeOrder.FindPost`.
    private readonly List<Trooper> _stormers = [];

    public SiegeOrder Order { get; set; } = order;

    /// <summary>Whether a figure climbs the wall, pushes the ram or waits for its turn to do so.</summary>
    public bool Storms(Trooper one) => _stormers.Contains(one);

    public void DrawUp(Trooper? commander, Trooper? second, Trooper? banner, bool immediate)
    {
        var men = lines.Find(static kind => TroopLines.IsFighter(kind) && kind != EUnitAppearance.Cavalry);
        var riders = lines.Find(static kind => kind == EUnitAppearance.Cavalry);
        var archers = lines.Find(static kind => kind == EUnitAppearance.Archery);
        var engines = lines.Find(static kind => kind == EUnitAppearance.Siege);
        if (men.Count == 0)
            (men, riders) = (riders, men);
        // Figures that have a task keep it.
        _stormers.RemoveAll(one => !men.Contains(one));
        _stormers.AddRange(men.Except(_stormers).ToList());
        for (var i = 0; i < _stormers.Count; i++)
            TakePost(i, immediate);
        for (var i = 0; i < archers.Count; i++)
        {
            Wait(archers[i], Order.FindArcher(i), null, immediate);
            archers[i].TakeDrill(Drill.Volley);
        }
        for (var i = 0; i < riders.Count; i++)
            Rush(riders[i], Order.FindRider(i), 0, immediate);
        for (var i = 0; i < engines.Count; i++)
        {
            engines[i].SetLocalPosition(Order.FindEngine(i), immediate);
            engines[i].TakeDrill(Drill.Throw, i * SecondsBetweenEngines);
        }
        Wait(commander, new(Order.FindLeader(0)), null, immediate);
        Wait(second, new(Order.FindLeader(1)), AnimationType.Idle, immediate);
        Wait(banner, new(Order.FindLeader(2)), AnimationType.Idle, immediate);
        commander?.StandOut();
    }

    private void TakePost(int number, bool immediate)
    {
        var (man, post) = (_stormers[number], Order.FindPost(number));
        if (post is { Reach: 0, Pushes: false })
        {
            man.SetReach(0);
            Rush(man, post, number * SecondsBetweenRunners, immediate);
            return;
        }
        man.Role.Watched = null;
        man.Role.IsAcross = post.IsAcross;
        man.SetLocalPosition(post.Slot, immediate);
        man.TakeDrill(Drill.None);
        man.Role.Duty = post.Pushes ? AnimationType.Move : null;
        man.SetReach(post.Reach, MaxSecondsBetweenRuns, post.Climb);
    }

    // Lets a figure run from its slot to the post's `Mark` and back, again and again. `after` is the delay in seconds before its first run.
    private static void Rush(Trooper one, SiegeOrder.Post post, double after, bool immediate)
    {
        Wait(one, post, null, immediate);
        var way = (post.Mark ?? post.Slot) - post.Slot;
        one.TakeDrill(Drill.Rush, after, way with { X = way.X * MathF.Sign(post.Slot.X) });
    }

    // Puts a figure at its post. It looks straight to the right or to the left.
    private static void Wait(Trooper? one, SiegeOrder.Post post, AnimationType? duty, bool immediate)
    {
        if (one is null)
            return;
        one.Role.IsAcross = post.IsAcross;
        one.SetLocalPosition(post.Slot, immediate);
        one.Role.Duty = duty;
        var looksRight = TroopAppearance.Turned(Vector2.UnitY, one.Degrees).X >= 0;
        one.Role.Watched = one.Goal + new Vector2(looksRight ? 1 : -1, 0);
    }

    /// <summary>Gives the task of a fallen figure to the figure whose own task is the least important.</summary>
    public void FillPost(Trooper lost)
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
