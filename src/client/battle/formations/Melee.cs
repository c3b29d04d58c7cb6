using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Puts the figures of an army in their places for an open fight: a first rank that meets the enemy, and all others behind it. `beast` is
/// the size of the dragon or giant that the army attacks (1 for the dragon of a nest), or 0 for other enemies. Lengths are in formation
/// units.
/// </summary>
internal sealed class Melee(TroopLines lines, bool isInStage, float beast)
{
    /// <summary>From an army's front to the line on which both armies meet.</summary>
    public const float ArmsLength = 7.2f;

    /// <summary>From a dragon's middle to its front, for one of size 1.</summary>
    public const float BeastsReach = 3.8f;

    /// <summary>A giant's attackers surround it as they would a dragon of this size.</summary>
    public const float GiantsSize = 0.85f;

    /// <summary>From a giant's middle to the line on which it meets its attackers. They come closer to it than to a dragon.</summary>
    public const float GiantsLine = 4.5f;

    // Figures stop this far before the line on which both sides meet.
    private const float SwordLength = 0.9f;

    // Figures that have no enemy right before them run at the enemy by turns. The longest wait between two runs is `TurnSecondsForEach`
    // times the number of such figures, but at least `MinTurnSeconds`.
    private const float MinTurnSeconds = 1.8f;
    private const float TurnSecondsForEach = 0.5f;

    // A figure with an enemy right before it steps this far ahead for each blow, and then back. So there is a gap between both armies,
    // which shows who belongs to which side.
    private const float Lunge = 3;
    private const float HuntersLunge = 2;
    private const float StageLunge = 3.4f;

    private const float MaxFirstBlowSeconds = 0.45f;

    // How far a giant leaps at its enemies.
    private const float GiantLeap = 3;

    // In a fight, figures stand closer together than usual: the room between them (`TroopLines.RoomOf`) is multiplied by this.
    private const float RoomFactor = 0.72f;
    private const float StageRoomFactor = 0.9f;

    // The adventure's columns are narrow: few figures stand in the first rank.
    private const int StageFighters = 2;

    private const float StageDepthFactor = 0.9f;

    // In the adventure, the first rank stands this far, plus `SwordLength`, from the line on which both sides meet. The wide gap shows who
    // belongs to which side.
    private const float StageGap = 4.9f;

    // In a fight on the map, the ranks stand close behind one another: the usual distance between them is multiplied by this.
    private const float OpenDepthFactor = 0.6f;

    private float _front;

    private bool Hunts => beast > 0;

    /// <summary>
    /// Sends all figures to their slots, and returns the depth of the formation. `size` is the figures' size as a multiple of their size on
    /// the map.
    /// </summary>
    public float DrawUp(Trooper? commander, Trooper? second, Trooper? banner, float size, bool looksRight, bool immediate)
    {
        var order = new BattleOrder
        {
            DepthFactor = isInStage ? size * StageDepthFactor : OpenDepthFactor,
            IsShort = isInStage,
            ShootsLater = !looksRight,
            BeastDistance = Hunts ? ArmsLength + LineOf(beast) : 0,
            BeastSize = beast,
        };
        order.AddLeaders(commander, second, banner, ArmsLength - SwordLength - (isInStage ? StageGap : Lunge));
        LetLead(commander);
        LetLead(second);
        List<Trooper> riders = [],
            engines = [];
        var hasFront = false;
        foreach (var (kind, figures) in lines.GroupByKind())
        {
            var spacing = TroopLines.RoomOf(kind).X * (isInStage ? StageRoomFactor : RoomFactor);
            if (!hasFront && TroopLines.IsFighter(kind))
            {
                var most =
                    Hunts ? BattleOrder.CountHunters(beast)
                    : isInStage ? StageFighters
                    : 2 * BattleOrder.CountFighters(spacing);
                var front = figures[..Math.Min(figures.Count, most)];
                figures.RemoveRange(0, front.Count);
                if (Hunts)
                    Surround(order, front);
                else
                    SendAhead(order, front, spacing, looksRight);
                hasFront = true;
            }
            if (kind == EUnitAppearance.Cavalry && !isInStage)
                riders = figures;
            else if (kind == EUnitAppearance.Siege)
                engines = figures;
            else if (kind == EUnitAppearance.Archery)
                order.AddArchers(figures, spacing);
            else
                order.AddRanks(figures, spacing);
        }
        order.AddWedges(riders);
        order.AddThrowers(engines);
        _front = order.Depth / 2;
        foreach (var (figure, slot) in order.Slots)
        {
            figure.SetLocalPosition(slot, immediate);
            figure.Role.IsInFront = slot.Y > _front && !Hunts;
        }
        SendOut();
        return order.Depth;
    }

    private static float LineOf(float beast) => beast == GiantsSize ? GiantsLine : (BeastsReach + ArmsLength) * beast;

    private void Surround(BattleOrder order, List<Trooper> hunters)
    {
        order.AddHunters(hunters);
        foreach (var hunter in hunters)
            Lock(hunter);
    }

    private void SendAhead(BattleOrder order, List<Trooper> front, float spacing, bool looksRight)
    {
        var fighters = front[..Math.Min(front.Count, BattleOrder.CountFighters(spacing))];
        order.AddFighters(fighters, spacing, looksRight);
        order.AddSecondRank(front[fighters.Count..], spacing);
        foreach (var fighter in fighters)
            Lock(fighter);
    }

    // Lets the figures that have no enemy right before them run at the enemy by turns. Only two or three run at a time, so that the gap
    // between both sides stays visible.
    private void SendOut()
    {
        var fighters = lines.Find(TroopLines.IsFighter).FindAll(static one => one.Role is { IsLocked: false, HasDrill: false });
        var patience = MathF.Max(MinTurnSeconds, fighters.Count * TurnSecondsForEach);
        foreach (var fighter in fighters)
            fighter.SetReach(_front + ArmsLength - SwordLength - fighter.LocalPosition.Y, patience);
    }

    /// <summary>Fills a gap in the first rank with the nearest of the other figures.</summary>
    public void CloseGap(Trooper lost)
    {
        if (!lost.Role.IsLocked)
            return;
        var slot = lost.LocalPosition;
        var next = lines
            .Find(TroopLines.IsFighter)
            .Where(static one => !one.Role.IsLocked)
            .OrderBy(static one => one.Role.HasDrill)
            .ThenBy(one => Vector2.DistanceSquared(one.LocalPosition, slot))
            .FirstOrDefault();
        if (next is null)
            return;
        next.TakeRole(
            new TrooperRole
            {
                IsInFight = true,
                IsInFront = !Hunts,
                Slant = lost.Role.Slant,
            }
        );
        next.SetLocalPosition(slot, immediate: false);
        Lock(next);
    }

    private void LetLead(Trooper? leader)
    {
        if (leader is null)
            return;
        Lock(leader);
        leader.Role.IsMighty = true;
    }

    // Lets a figure in the first rank fight the enemy right before it.
    private void Lock(Trooper fighter)
    {
        fighter.Role.IsLocked = true;
        var reach =
            isInStage ? StageLunge
            : Hunts ? HuntersLunge
            : Lunge;
        fighter.SetReach(reach, MaxFirstBlowSeconds, pounces: TroopLines.IsBeast(fighter));
    }

    /// <summary>Lets a giant leap at its enemies.</summary>
    public static void Send(Trooper monster)
    {
        monster.SetReach(GiantLeap, MinTurnSeconds);
        monster.Role.IsMighty = true;
    }
}
