using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Where everybody is on the march, before the troop's turn: x to the right and y ahead of the formation's middle. Who leads rides well
/// before all others, and behind him come loose ranks of one kind each.
/// </summary>
public sealed class MarchOrder
{
    // So many march abreast, of engines fewer, every second one a step behind, and each rank looks between the men of the one before. What they
    // stand apart in a fight counts so much. Two kinds of soldiers leave more ground between them.
    private const int Abreast = 5;
    private const int EnginesAbreast = 3;
    private const float BehindLeaders = 5.8f;
    private const float Shift = 0.25f;
    private const float Step = 0.3f;
    private const float BetweenKinds = 0.8f;
    private static readonly Vector2 Room = new(1.2f, 0.88f);
    private static readonly Vector2 RidersRoom = new(1.25f, 1);

    // Who marches is so much larger than in a camp, and so are his leaders.
    private const float UsualSize = 1.25f;
    private const float UsualLeadersSize = 1.1f;

    // In a stage few figures stand for an army, in short loose ranks. Every second one is a little behind the others, and their leaders are
    // farther ahead.
    private const int StageAbreast = 3;
    private const float StageStep = 0.22f;
    private const float BehindStageLeaders = 6.8f;
    private static readonly Vector2 StageRoom = new(1.36f, 1.08f);

    // Nobody hides who rides beside a stage's leader, nor the next troop's one.
    private static readonly Vector2 StageSecond = new(-4.2f, -3.4f);

    // Between him and his men: both sides' flags would meet before them.
    private static readonly Vector2 StageBanner = new(2.4f, -3.2f);

    // From who leads to his banner, as one sees it when it flies to the right; and on an army's way up the screen, where it flies towards
    // him.
    private static readonly Vector2 BesideBanner = new(5.2f, 0.9f);
    private static readonly Vector2 BannerUpwards = new(-6, 1.5f);

    // Nobody stands in his rank to the inch: in units of the formation, to the side and ahead. By the golden cut no two neighbours stray
    // alike.
    private static readonly Vector2 Looseness = new(0.7f, 0.8f);
    private const float Golden = 0.618034f;
    private const float OtherCut = 0.754878f;

    // An army with so many figures brings a wagon with its baggage, so far behind the last rank.
    private const int LargeArmy = 18;
    private const float BeforeBaggage = 4.8f;

    // A stage's army stands so far ahead of its place: its last ones would be below the list beside it.
    private const float BeforeList = 3.2f;

    private readonly bool _isInStage;
    private readonly float _ahead;
    private readonly List<(List<Trooper> Soldiers, Vector2 Slot, int Rank)> _slots = [];
    private float _next,
        _last,
        _shift = Shift;

    /// <summary>A stage's band is no army: it stands close behind its chief.</summary>
    public MarchOrder(bool isInStage, bool isBand)
    {
        _isInStage = isInStage;
        _ahead = isInStage && !isBand ? BeforeList : 0;
        _next = isInStage && !isBand ? -BehindStageLeaders : -BehindLeaders;
    }

    /// <summary>By how much larger than in a camp soldiers are.</summary>
    public float Size => _isInStage ? 1 : UsualSize;

    /// <summary>The same for who leads them.</summary>
    public float LeadersSize => _isInStage ? 1 : UsualLeadersSize;

    public int Ranks { get; private set; }

    public bool IsLarge => _slots.Count >= LargeArmy;

    /// <summary>From the middle to who leads.</summary>
    public float Front => -_last / 2 + _ahead;

    /// <summary>With the soldiers of whom one gets it.</summary>
    public IEnumerable<(List<Trooper> Soldiers, Vector2 Slot, int Rank)> Slots
    {
        get
        {
            foreach (var (soldiers, slot, rank) in _slots)
                yield return (soldiers, slot + new Vector2(0, Front), rank);
        }
    }

    /// <summary>All of a kind, behind those who are there already.</summary>
    public void AddRanks(List<Trooper> soldiers, EUnitAppearance kind)
    {
        if (soldiers.Count == 0)
            return;
        var room = TroopLines.RoomOf(kind) * FindRoom(kind);
        // Of two kinds the taller one says how far apart they are.
        if (Ranks > 0)
            _next = _last - MathF.Max(_last - _next, room.Y) - BetweenKinds;
        var abreast =
            _isInStage ? StageAbreast
            : kind == EUnitAppearance.Siege ? EnginesAbreast
            : Abreast;
        var ranks = (soldiers.Count + abreast - 1) / abreast;
        var inRank = (soldiers.Count + ranks - 1) / ranks;
        for (var left = soldiers.Count; left > 0; left -= inRank)
            AddRank(soldiers, Math.Min(inRank, left), room);
    }

    private void AddRank(List<Trooper> soldiers, int count, Vector2 room)
    {
        Ranks++;
        var step = (_isInStage ? StageStep : Step) * room.Y;
        for (var i = 0; i < count; i++)
        {
            var slot = new Vector2(room.X * (i - (count - 1) / 2f + _shift), _next - i % 2 * step);
            _slots.Add((soldiers, _isInStage ? slot : slot + FindStray(_slots.Count), Ranks));
        }
        (_last, _next, _shift) = (_next, _next - room.Y, -_shift);
    }

    /// <summary>To be called when the ranks stand.</summary>
    public void AddBaggage() => _last -= BeforeBaggage;

    private Vector2 FindRoom(EUnitAppearance kind) =>
        _isInStage ? StageRoom
        : kind == EUnitAppearance.Cavalry ? RidersRoom
        : Room;

    private static Vector2 FindStray(int number) =>
        (new Vector2(number * Golden % 1, number * OtherCut % 1) - new Vector2(0.5f)) * Looseness;

    /// <summary>From who leads to the second one, who is on this side of him: 1 for the right one.</summary>
    public Vector2 FindSecond(Vector2 usual, int side) => (_isInStage ? StageSecond : usual) * new Vector2(side, 1);

    /// <summary>
    /// From who leads to his banner, so far beside him that neither hides the other: on the side to which it flies. On the way up the
    /// screen the second one rides there, and it is on the other side.
    /// </summary>
    public static Vector2 FindBanner(int degrees, int side, bool isInStage)
    {
        if (isInStage)
            return StageBanner * new Vector2(side, 1);
        var isUpwards = TroopAppearance.DegreeToDirectionIndex(degrees) is 0 or 1 or TroopAppearance.DirectionCount - 1;
        return TroopAppearance.SlotOf((isUpwards ? BannerUpwards : BesideBanner) * new Vector2(-side, 1), degrees);
    }
}
