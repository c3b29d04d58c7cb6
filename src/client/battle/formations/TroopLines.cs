using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A troop's soldiers as lines of figures, each of one kind. It knows which figures still stand, and removes some as soldiers are lost.
/// Healed soldiers get no new figures until the troop's appearance is made again.
/// </summary>
internal sealed class TroopLines(TroopAppearanceBattle troop)
{
    // If a player's army loses at least this many figures of one kind of soldier at once, some of the lost figures flee instead of falling.
    private const int LossesToFlee = 3;

    // The size of a soldier's figure. Each one is a little taller or shorter, by a random factor.
    private const float Scale = 0.88f;
    private const float MinTallness = 0.92f;
    private const float MaxTallness = 1.08f;

    // Some kinds of soldier have more than one drawing. This is the chance that a figure does not get the usual one.
    private const float OtherLookChance = 0.35f;

    private static readonly string[] Beasts = ["wolf", "bear", "frost-bear"];

    private readonly List<Line> _lines = [];

    private readonly Dictionary<EUnitAppearance, int> _figuresAtStart = [];
    private long _soldiersAtStart;
    private Crowd _crowd;
    private bool _hasLastFled;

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

        /// <summary>The kind of soldier of each figure that still stands, shown or not.</summary>
        public readonly List<DataCenter.Soldier.DataNode> Kinds = [.. kinds];
        public readonly List<Trooper> Figures = [];

        /// <summary>At most this many of the line's figures are shown, until the army fights or camps.</summary>
        public int Most = int.MaxValue;
    }

    /// <summary>The number of figures that still stand, shown or not.</summary>
    public int Standing => _lines.Sum(static line => line.Kinds.Count);

    public IEnumerable<Trooper> Figures => _lines.SelectMany(static line => line.Figures);

    /// <summary>Returns the figures by their kind; with `asOne`, all of them as if they were of the first kind.</summary>
    public IEnumerable<(EUnitAppearance Kind, List<Trooper> Figures)> GroupByKind(bool asOne = false) =>
        _lines
            .GroupBy(line => (asOne ? _lines[0] : line).Appearance)
            .Select(static kind => (kind.Key, kind.SelectMany(static line => line.Figures).ToList()));

    public List<Trooper> Find(Predicate<EUnitAppearance> suits) =>
        _lines.Where(line => suits(line.Appearance)).SelectMany(static line => line.Figures).ToList();

    public bool Has(Trooper trooper, EUnitAppearance appearance) =>
        _lines.Exists(line => line.Appearance == appearance && line.Figures.Contains(trooper));

    /// <summary>Whether soldiers of this kind fight the enemy hand to hand, not from afar.</summary>
    public static bool IsFighter(EUnitAppearance appearance) => appearance is not (EUnitAppearance.Archery or EUnitAppearance.Siege);

    /// <summary>Whether a figure is a beast without a rider.</summary>
    public static bool IsBeast(Trooper trooper) => Beasts.Contains(trooper.Who);

    /// <summary>Returns the room between figures of a kind: to the side, and from one rank to the next.</summary>
    public static Vector2 RoomOf(EUnitAppearance appearance) =>
        Vector2.Abs(TroopResource.Instance.Formations.GetTrooperShiftValue(appearance));

    public void Form(List<TrooperKindsLine> lines, IReadOnlyList<SoldierData> soldiers)
    {
        foreach (var (appearance, kinds) in lines)
        {
            _lines.Add(new Line(appearance, kinds));
            _figuresAtStart[appearance] = _figuresAtStart.GetValueOrDefault(appearance) + kinds.Length;
        }
        _soldiersAtStart = CountAlive(soldiers);
    }

    public void Clear() => _lines.Clear();

    private Trooper Spawn(DataCenter.Soldier.DataNode kind, int? fadeIn)
    {
        var look = Chance.Unit() < OtherLookChance ? FieldSprites.FindOtherLook(kind.AnimationKey) : kind.AnimationKey;
        var soldier = troop.SpawnTrooper(look, fadeIn, kind.Id);
        soldier.Owner.LocalScale *= Scale * troop.Stature * Chance.Between(MinTallness, MaxTallness);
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
        // In a camp only two thirds of the figures are shown, since no more have room around the fire.
        return Math.Min(line.Most, troop.Rests ? (2 * all + 2) / 3 : all);
    }

    /// <summary>
    /// Shows all figures, half of them or none, as `crowd` says. In a camp fewer are shown, since some rest in their tents. New figures
    /// step out from beside others or the leader, and those that are too many disappear. Returns true if `crowd` has changed.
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

    /// <summary>
    /// Shows at most this many figures until the army fights or camps. The others disappear at once, siege engines first.
    /// </summary>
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

    /// <summary>Removes a figure at once. No other one takes its place until the army fights or camps.</summary>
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

    /// <summary>Removes figures as the number of soldiers falls. Returns true when a whole line is gone.</summary>
    public bool Thin(List<TrooperLine> wanted, IReadOnlyList<SoldierData> soldiers)
    {
        var share = MathUtil.SafeDivide((float)CountAlive(soldiers), _soldiersAtStart, 1);
        foreach (var lines in _lines.ToLookup(static line => line.Appearance))
        {
            var remain = wanted.Where(line => line.Appearance == lines.Key).Sum(static line => line.Count);
            remain = Math.Min(remain, (int)MathF.Ceiling(_figuresAtStart[lines.Key] * share));
            var standing = lines.Sum(static line => line.Kinds.Count);
            // Monsters may flee at any loss, and soldiers only when many are lost at once.
            var mayFlee = troop.IsBand || standing - remain >= LossesToFlee;
            for (; standing > remain; standing--)
                Lose(Chance.Of([.. lines.Where(static line => line.Kinds.Count > 0)]), mayFlee);
        }
        return _lines.RemoveAll(static line => line.Kinds.Count == 0) > 0;
    }

    private void Lose(Line line, bool mayFlee)
    {
        var index = Chance.Below(line.Kinds.Count);
        line.Kinds.RemoveAt(index);
        while (line.Figures.Count > CountShown(line))
        {
            var lost = line.Figures[index * line.Figures.Count / (line.Kinds.Count + 1)];
            FallOrFlee(lost, mayFlee);
            line.Figures.Remove(lost);
            troop.Replace(lost);
        }
    }

    /// <summary>
    /// Called once the troop has lost its last soldier. Lets this part of the remaining figures fall or flee, those nearest to the enemy
    /// first. A `part` of 1 means all of them.
    /// </summary>
    public void Fall(float part)
    {
        var soldiers = Figures.OrderByDescending(static one => one.LocalPosition.Y).ToList();
        foreach (var soldier in soldiers[..(int)MathF.Ceiling(soldiers.Count * part)])
        {
            FallOrFlee(soldier, mayFlee: true);
            foreach (var line in _lines)
                line.Figures.Remove(soldier);
        }
    }

    // Of the figures that may flee, every second one does. All others fall.
    private void FallOrFlee(Trooper soldier, bool mayFlee)
    {
        _hasLastFled = !_hasLastFled && mayFlee;
        if (_hasLastFled)
            troop.LetRun(soldier);
        else
            troop.DespawnTrooper(soldier, falls: true);
    }

    private static long CountAlive(IReadOnlyList<SoldierData> soldiers) =>
        soldiers.Where(static group => group.state == ESoldierState.Alive).Sum(static group => group.amount);

    /// <summary>Returns two soldiers who have a hand free and are far from each other; null for each that does not exist.</summary>
    public (Trooper? First, Trooper? Last) FindTorchbearers()
    {
        Trooper? first = null,
            last = null;
        foreach (var line in _lines)
        {
            var bears = line.Appearance switch
            {
                EUnitAppearance.Siege => false,
                // The riders of a band of monsters are wolves, which cannot carry torches.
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
