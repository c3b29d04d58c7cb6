using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where everybody stands in a fight, before the troop's turn: a front line, the commanders behind it between two wings, and each further kind
/// of soldier in a rank of its own.
/// </summary>
public sealed class BattleOrder
{
    // From one rank to the next, and the part of it by which twins stand behind those whom they copy.
    private const float RankDepth = 3.1f,
        TwinDepth = 0.5f;

    // The commanders' rank lies so far behind the front, and each wing so far beside them.
    private const float LeadersDepth = 3.9f,
        WingRoom = 5.5f,
        WingAhead = 1.3f,
        WingStep = 2.7f;

    // Every second one of a row stands this far behind his neighbours, and none exactly on his spot.
    private const float Stagger = 1,
        Looseness = 0.9f;

    // The second commander keeps clear of the first, and the banner of both.
    private static readonly Vector2 Second = new(3.7f, -2.2f),
        Banner = new(-2.8f, -0.9f);

    private readonly List<(Trooper Figure, Vector2 Slot)> _slots = [];
    private float _rear;

    /// <summary>With their slots, ahead of the formation's middle.</summary>
    public IEnumerable<(Trooper Figure, Vector2 Slot)> Slots
    {
        get
        {
            foreach (var (figure, slot) in _slots)
                yield return (figure, slot + new Vector2(0, Depth / 2));
        }
    }

    /// <summary>From the front to the last rank.</summary>
    public float Depth => -_rear;

    /// <summary>The first rank that is added is the front, the second one makes the wings.</summary>
    public void AddRank(int rank, IReadOnlyList<Trooper> figures, IReadOnlyList<Trooper> twins, float spacing)
    {
        if (rank == 1)
        {
            AddWings([.. figures, .. twins]);
            return;
        }
        var ahead = rank == 0 ? 0 : -LeadersDepth - (rank - 1) * RankDepth;
        AddRow(figures, spacing, ahead);
        AddRow(twins, spacing, ahead - RankDepth * TwinDepth);
    }

    public void AddLeaders(Trooper? commander, Trooper? second, Trooper? banner)
    {
        Add(commander, new Vector2(0, -LeadersDepth));
        Add(second, Second - new Vector2(0, LeadersDepth));
        Add(banner, Banner - new Vector2(0, LeadersDepth));
    }

    private void AddRow(IReadOnlyList<Trooper> figures, float spacing, float ahead)
    {
        for (var i = 0; i < figures.Count; i++)
            Add(
                figures[i],
                new Vector2(spacing * (i - (figures.Count - 1) / 2f), ahead - i % 2 * Stagger) + Stray((int)ahead, i, Looseness)
            );
    }

    private void AddWings(List<Trooper> figures)
    {
        var step = figures.Count > 6 ? WingStep * TwinDepth : WingStep;
        for (var i = 0; i < figures.Count; i++)
        {
            var slot = new Vector2(i % 2 == 0 ? -WingRoom : WingRoom, WingAhead - LeadersDepth - i / 2 * step);
            Add(figures[i], slot + Stray(1, i, Looseness));
        }
    }

    private void Add(Trooper? figure, Vector2 slot)
    {
        if (figure is null)
            return;
        _slots.Add((figure, slot));
        _rear = MathF.Min(_rear, slot.Y);
    }

    /// <summary>How far one stands beside his spot, always alike: at most half of `looseness` each way.</summary>
    public static Vector2 Stray(int line, int place, float looseness) =>
        (new Vector2(Noise.At(line, place, 11), Noise.At(line, place, 12)) - new Vector2(0.5f)) * looseness;
}
