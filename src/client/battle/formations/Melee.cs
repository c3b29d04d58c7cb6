using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// An army in the open field: who fights man against man where both sides meet, and who comes to them. The enemy may be a large
/// beast, so many times as large as that of a nest; with 0 it is an army.
/// </summary>
internal sealed class Melee(TroopLines lines, bool isInStage, float beast)
{
    /// <summary>Units of the formation between a front and the line on which it meets the enemy's.</summary>
    public const float ArmsLength = 7.2f;

    /// <summary>From a large beast's middle to its front, in its own units.</summary>
    public const float BeastsReach = 3.8f;

    /// <summary>Around any other monster that fights alone its enemies swarm as around a beast of that size.</summary>
    public const float GiantsSize = 0.85f;

    /// <summary>From its middle to the line on which it meets them: they come close to it.</summary>
    public const float GiantsLine = 4.5f;

    // Who runs at the enemy stops so far before the line where they meet.
    private const float SwordsLength = 0.9f;

    // Seconds between two runs at the enemy, the more the more others there are.
    private const float LeastPatience = 1.8f;
    private const float PatienceForEach = 0.5f;

    // Who has an enemy before him steps so far ahead for each blow, and takes as many seconds to breathe. Between two blows there is a gap between both
    // sides, in which one sees who belongs to whom. Those around a large beast stand close to it.
    private const float Lunge = 3;
    private const float HuntersLunge = 2;
    private const float StageLunge = 3.4f;
    private const float Breath = 0.45f;

    // How far a monster leaps that fights alone.
    private const float MonsterLeap = 3;

    // Figures stand closer beside one another than on the march, and in a stage a little, so that open ground is left between two troops.
    private const float Shoulders = 0.72f;
    private const float StageShoulders = 0.9f;

    // In a stage there is no room beside one another: few stand in front, and all others behind them. Who fights man against man stands so far
    // before the line where both sides meet that one sees whose he is among many.
    private const int StageFighters = 2;
    private const float StageDepth = 0.9f;
    private const float StageGap = 4.9f;

    // On the map ranks press on close behind one another.
    private const float OpenDepth = 0.6f;

    private float _front;

    private bool Hunts => beast > 0;

    /// <summary>Answers how deep the formation is. Its men are so much larger than on the map.</summary>
    public float DrawUp(Trooper? commander, Trooper? second, Trooper? banner, float size, bool looksRight, bool immediate)
    {
        var order = new BattleOrder
        {
            Room = isInStage ? size * StageDepth : OpenDepth,
            IsShort = isInStage,
            IsSecond = !looksRight,
            Beast = Hunts ? ArmsLength + LineOf(beast) : 0,
            BeastsSize = beast,
        };
        order.AddChampions(commander, second, banner, ArmsLength - SwordsLength - (isInStage ? StageGap : Lunge));
        LetLead(commander);
        LetLead(second);
        List<Trooper> riders = [],
            engines = [];
        var hasFront = false;
        foreach (var (kind, figures) in lines.GroupByKind())
        {
            var spacing = TroopLines.RoomOf(kind).X * (isInStage ? StageShoulders : Shoulders);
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
        order.AddSeconds(front[fighters.Count..], spacing);
        foreach (var fighter in fighters)
            Lock(fighter);
    }

    // Who has no enemy before him yet goes at one in turn: two or three at a time, so that one sees between the lines.
    private void SendOut()
    {
        var fighters = lines.Find(TroopLines.IsFighter).FindAll(static one => one.Role is { IsLocked: false, HasDrill: false });
        var patience = MathF.Max(LeastPatience, fighters.Count * PatienceForEach);
        foreach (var fighter in fighters)
            fighter.SetReach(_front + ArmsLength - SwordsLength - fighter.LocalPosition.Y, patience);
    }

    /// <summary>Where both sides meet the nearest of the others takes the place of who has fallen.</summary>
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

    // It has an enemy before it.
    private void Lock(Trooper fighter)
    {
        fighter.Role.IsLocked = true;
        var reach =
            isInStage ? StageLunge
            : Hunts ? HuntersLunge
            : Lunge;
        fighter.SetReach(reach, Breath, pounces: TroopLines.IsBeast(fighter));
    }

    /// <summary>It fights alone.</summary>
    public static void Send(Trooper monster)
    {
        monster.SetReach(MonsterLeap, LeastPatience);
        monster.Role.IsMighty = true;
    }
}
