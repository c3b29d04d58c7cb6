using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A troop's soldiers in lines of one kind each: who is still standing, and the figures that show them. Figures only ever fall: healed
/// soldiers get none until the appearance is made again.
/// </summary>
internal sealed class TroopLines(TroopAppearanceBattle troop)
{
    // Of one kind, so many figures that are lost at once.
    private const int HardBlow = 3;

    // Nobody is quite as tall as his neighbour.
    private const float Scale = 0.88f;
    private const float Shortest = 0.92f;
    private const float Tallest = 1.08f;

    // Of the men of a kind, so many look different.
    private const float Others = 0.35f;

    private static readonly string[] Beasts = ["wolf", "bear", "frost-bear"];

    private readonly List<Line> _lines = [];

    // At the start: figures of each appearance, and the soldiers for whom they all stand.
    private readonly Dictionary<EUnitAppearance, int> _drawnUp = [];
    private long _strength;
    private Crowd _crowd;
    private bool _hasOneRun;

    /// <summary>How many figures of a line are shown.</summary>
    public enum Crowd
    {
        None,
        Half,
        Full,
    }

    private sealed class Line(EUnitAppearance appearance, IEnumerable<DataCenter.Soldier.DataNode> kinds)
    {
        public readonly EUnitAppearance Appearance = appearance;

        /// <summary>Who is still standing, shown or not.</summary>
        public readonly List<DataCenter.Soldier.DataNode> Kinds = [.. kinds];
        public readonly List<Trooper> Figures = [];

        /// <summary>No more of them are shown until the army fights or camps.</summary>
        public int Most = int.MaxValue;
    }

    /// <summary>Figures that are shown or could be.</summary>
    public int Standing => _lines.Sum(static line => line.Kinds.Count);

    public IEnumerable<Trooper> Figures => _lines.SelectMany(static line => line.Figures);

    /// <summary>All of a kind together, or all soldiers as if they were of the first one.</summary>
    public IEnumerable<(EUnitAppearance Kind, List<Trooper> Figures)> GroupByKind(bool asOne = false) =>
        _lines
            .GroupBy(line => (asOne ? _lines[0] : line).Appearance)
            .Select(static kind => (kind.Key, kind.SelectMany(static line => line.Figures).ToList()));

    public List<Trooper> Find(Predicate<EUnitAppearance> suits) =>
        _lines.Where(line => suits(line.Appearance)).SelectMany(static line => line.Figures).ToList();

    public bool Has(Trooper trooper, EUnitAppearance appearance) =>
        _lines.Exists(line => line.Appearance == appearance && line.Figures.Contains(trooper));

    /// <summary>He goes at the enemy himself.</summary>
    public static bool IsFighter(EUnitAppearance appearance) => appearance is not (EUnitAppearance.Archery or EUnitAppearance.Siege);

    /// <summary>A beast without a rider.</summary>
    public static bool IsBeast(Trooper trooper) => Beasts.Contains(trooper.Who);

    /// <summary>How far apart they stand, to the side and behind one another.</summary>
    public static Vector2 RoomOf(EUnitAppearance appearance) =>
        Vector2.Abs(TroopResource.Instance.Formations.GetTrooperShiftValue(appearance));

    public void Form(List<TrooperKindsLine> lines, IReadOnlyList<SoldierData> soldiers)
    {
        foreach (var (appearance, kinds) in lines)
        {
            _lines.Add(new Line(appearance, kinds));
            _drawnUp[appearance] = _drawnUp.GetValueOrDefault(appearance) + kinds.Length;
        }
        _strength = CountAlive(soldiers);
    }

    public void Clear() => _lines.Clear();

    private Trooper Spawn(DataCenter.Soldier.DataNode kind, int? fadeIn)
    {
        var look = Chance.Unit() < Others ? FieldSprites.FindOtherLook(kind.AnimationKey) : kind.AnimationKey;
        var soldier = troop.SpawnTrooper(look, fadeIn, kind.Id);
        soldier.Owner.LocalScale *= Scale * troop.Stature * Chance.Between(Shortest, Tallest);
        return soldier;
    }

    private int CountShown(Line line)
    {
        var all = _crowd switch
        {
            Crowd.Full => line.Kinds.Count,
            Crowd.Half => (line.Kinds.Count + 1) / 2,
            _ => 0,
        };
        // Around the fire there is room for two of three.
        return Math.Min(line.Most, troop.Rests ? (2 * all + 2) / 3 : all);
    }

    /// <summary>
    /// Shows so many. Some rest in their tents until the army marches or fights. They step out from beside those who are there, or who leads
    /// them, and back again. True when the crowd is another one.
    /// </summary>
    public bool Muster(Crowd crowd, Trooper? leader, int? fade)
    {
        var isOther = _crowd != crowd;
        _crowd = crowd;
        var step = crowd == Crowd.Half ? 2 : 1;
        foreach (var line in _lines)
        {
            for (var i = line.Figures.Count - 1; i >= CountShown(line); i--)
            {
                troop.DespawnTrooper(line.Figures[i], fadeOut: fade);
                line.Figures.RemoveAt(i);
            }
            for (var i = line.Figures.Count; i < CountShown(line); i++)
            {
                var neighbour = i > 0 ? line.Figures[i / 2] : leader;
                var beside = neighbour is null ? Vector2.Zero : MathUtil.SwizzleXY(neighbour.Owner.LocalPosition);
                line.Figures.Add(Spawn(line.Kinds[i * step % line.Kinds.Count], fade));
                line.Figures[i].StartFrom(beside);
            }
        }
        return isOther;
    }

    /// <summary>Until it fights or camps it shows no more men. The others are gone at once, engines first.</summary>
    public void ShowFew(int most)
    {
        for (var shown = Figures.Count(); shown > most; shown--)
        {
            var largest = _lines.MaxBy(static line =>
                (line.Figures.Count > 0 && line.Appearance == EUnitAppearance.Siege, line.Figures.Count)
            )!;
            GiveUp(largest.Figures[^1]);
        }
    }

    /// <summary>He is gone at once, and nobody comes in his place until the army fights or camps.</summary>
    public void GiveUp(Trooper man)
    {
        var line = _lines.Find(line => line.Figures.Remove(man))!;
        line.Most = line.Figures.Count;
        troop.DespawnTrooper(man);
    }

    public void ShowAll()
    {
        foreach (var line in _lines)
            line.Most = int.MaxValue;
    }

    /// <summary>The ranks thin as the numbers fall. True when a whole line has gone.</summary>
    public bool Thin(List<TrooperLine> wanted, IReadOnlyList<SoldierData> soldiers)
    {
        var share = MathUtil.SafeDivide((float)CountAlive(soldiers), _strength, 1);
        foreach (var lines in _lines.ToLookup(static line => line.Appearance))
        {
            var remain = wanted.Where(line => line.Appearance == lines.Key).Sum(static line => line.Count);
            remain = Math.Min(remain, (int)MathF.Ceiling(_drawnUp[lines.Key] * share));
            var standing = lines.Sum(static line => line.Kinds.Count);
            // A band is no army, and a hard blow scatters both.
            var mayRun = troop.IsBand || standing - remain >= HardBlow;
            for (; standing > remain; standing--)
                Lose(Chance.Of([.. lines.Where(static line => line.Kinds.Count > 0)]), mayRun);
        }
        return _lines.RemoveAll(static line => line.Kinds.Count == 0) > 0;
    }

    private void Lose(Line line, bool mayRun)
    {
        var index = Chance.Below(line.Kinds.Count);
        line.Kinds.RemoveAt(index);
        while (line.Figures.Count > CountShown(line))
        {
            var lost = line.Figures[index * line.Figures.Count / (line.Kinds.Count + 1)];
            FallOrRun(lost, mayRun);
            line.Figures.Remove(lost);
            troop.Replace(lost);
        }
    }

    /// <summary>
    /// The last man is lost. The nearest to the enemy go first, then so large a part of the others each time, and with 1 all of them. Every
    /// second one falls, the others run.
    /// </summary>
    public void Fall(float part)
    {
        var soldiers = Figures.OrderByDescending(static one => one.LocalPosition.Y).ToList();
        foreach (var soldier in soldiers[..(int)MathF.Ceiling(soldiers.Count * part)])
        {
            FallOrRun(soldier, mayRun: true);
            foreach (var line in _lines)
                line.Figures.Remove(soldier);
        }
    }

    // Every second man of those who may takes to his heels.
    private void FallOrRun(Trooper soldier, bool mayRun)
    {
        _hasOneRun = !_hasOneRun && mayRun;
        if (_hasOneRun)
            troop.LetRun(soldier);
        else
            troop.DespawnTrooper(soldier, falls: true);
    }

    private static long CountAlive(IReadOnlyList<SoldierData> soldiers) =>
        soldiers.Where(static group => group.state == ESoldierState.Alive).Sum(static group => group.amount);

    /// <summary>Two who march and fight far from each other, and have a hand free; none where there are none.</summary>
    public (Trooper? First, Trooper? Last) FindTorchbearers()
    {
        Trooper? first = null,
            last = null;
        foreach (var line in _lines)
        {
            var bears = line.Appearance switch
            {
                EUnitAppearance.Siege => false,
                // Among monsters that would be a wolf.
                EUnitAppearance.Cavalry => !troop.IsBand,
                _ => true,
            };
            if (!bears || line.Figures.Count == 0)
                continue;
            first ??= line.Figures[0];
            last = line.Figures[^1];
        }
        return (first, last == first ? null : last);
    }
}
