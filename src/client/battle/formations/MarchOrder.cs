using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Finds the slots of a troop on the march, in formation units: x to the right and y ahead, measured along the troop's direction from its
/// middle. The leaders ride ahead, followed by loose ranks of one kind of soldier each.
/// </summary>
public sealed class MarchOrder
{
    // Figures in a rank.
    private const int FiguresInRank = 5;
    private const int EnginesInRank = 3;

    private const float LeaderToRanks = 5.8f;

    // Ranks are shifted to the side by turns, one to the right and the next to the left, by this part of the room between figures. So each
    // figure looks between two figures of the rank before it.
    private const float Shift = 0.25f;

    // Every second figure of a rank stands back by this part of the distance between ranks.
    private const float Stagger = 0.3f;

    private const float ExtraRoomBetweenKinds = 0.8f;

    // The usual room between figures (`TroopLines.RoomOf`) is multiplied by this: to the side, and from one rank to the next.
    private static readonly Vector2 RoomFactor = new(1.2f, 0.88f);
    private static readonly Vector2 RidersRoomFactor = new(1.25f, 1);

    // Figures on the march are larger than in a camp, by these factors.
    private const float SoldierSize = 1.25f;
    private const float LeaderSize = 1.1f;

    // In the adventure few figures stand for an army, in short loose ranks.
    private const int StageFiguresInRank = 3;
    private const float StageStagger = 0.22f;
    private const float StageLeaderToRanks = 6.8f;
    private static readonly Vector2 StageRoomFactor = new(1.36f, 1.08f);

    // From the leader to the second commander in the adventure, so that neither hides the other or the next troop's leader.
    private static readonly Vector2 StageLeaderToSecond = new(-4.2f, -3.4f);

    // From an adventure's leader to his banner. The banner is behind him: ahead, it would overlap the enemy's banner.
    private static readonly Vector2 StageLeaderToBanner = new(2.4f, -3.2f);

    // From the leader to his banner, as seen on the screen, for a troop that marches to the right. Mirrored for one that marches to the
    // left.
    private static readonly Vector2 LeaderToBanner = new(5.2f, 0.9f);

    // From the leader to his banner, as seen on the screen, for a troop that marches up the screen.
    private static readonly Vector2 LeaderToBannerUpwards = new(-6, 1.5f);

    // Figures stand a little beside their slots, so that ranks look natural: by up to half of this in each direction.
    private static readonly Vector2 Scatter = new(0.7f, 0.8f);

    // The number of each figure is multiplied by these, and only the digits after the point are kept. The results are spread evenly from 0
    // to 1. They decide how far each figure stands from its slot, so that figures side by side differ.
    private const float ScatterStepX = 0.618034f;
    private const float ScatterStepY = 0.754878f;

    // An army with this many figures brings a wagon with its baggage.
    private const int FiguresForBaggage = 18;

    private const float LastRankToBaggage = 4.8f;

    // In the adventure, an army is drawn this far ahead of its position. Otherwise the list at the screen's edge would cover its last
    // ranks.
    private const float StageShift = 3.2f;

    private readonly bool _isInStage;
    private readonly float _ahead;
    private readonly List<(List<Trooper> Soldiers, Vector2 Slot, int Rank)> _slots = [];
    private float _nextY,
        _lastY,
        _shift = Shift;

    /// <summary>`isBand` is true for monsters, which stand closer behind their leader in the adventure.</summary>
    public MarchOrder(bool isInStage, bool isBand)
    {
        _isInStage = isInStage;
        _ahead = isInStage && !isBand ? StageShift : 0;
        _nextY = isInStage && !isBand ? -StageLeaderToRanks : -LeaderToRanks;
    }

    /// <summary>The size of the soldiers' figures, as a multiple of their size in a camp.</summary>
    public float Size => _isInStage ? 1 : SoldierSize;

    /// <summary>The size of the figures of the leader and the second commander, as a multiple of their size in a camp.</summary>
    public float LeadersSize => _isInStage ? 1 : LeaderSize;

    public int Ranks { get; private set; }

    public bool IsLarge => _slots.Count >= FiguresForBaggage;

    /// <summary>From the formation's middle to the leader.</summary>
    public float Front => -_lastY / 2 + _ahead;

    /// <summary>All slots. Each comes with the number of its rank, and with the soldiers from whom one is chosen for the slot.</summary>
    public IEnumerable<(List<Trooper> Soldiers, Vector2 Slot, int Rank)> Slots
    {
        get
        {
            foreach (var (soldiers, slot, rank) in _slots)
                yield return (soldiers, slot + new Vector2(0, Front), rank);
        }
    }

    /// <summary>Adds all figures of a kind, in ranks behind those that were added before.</summary>
    public void AddRanks(List<Trooper> soldiers, EUnitAppearance kind)
    {
        if (soldiers.Count == 0)
            return;
        var room = TroopLines.RoomOf(kind) * FindRoom(kind);
        // Between two kinds, the one that needs more room decides the distance.
        if (Ranks > 0)
            _nextY = _lastY - MathF.Max(_lastY - _nextY, room.Y) - ExtraRoomBetweenKinds;
        var abreast =
            _isInStage ? StageFiguresInRank
            : kind == EUnitAppearance.Siege ? EnginesInRank
            : FiguresInRank;
        var ranks = (soldiers.Count + abreast - 1) / abreast;
        var inRank = (soldiers.Count + ranks - 1) / ranks;
        for (var left = soldiers.Count; left > 0; left -= inRank)
            AddRank(soldiers, Math.Min(inRank, left), room);
    }

    private void AddRank(List<Trooper> soldiers, int count, Vector2 room)
    {
        Ranks++;
        var step = (_isInStage ? StageStagger : Stagger) * room.Y;
        for (var i = 0; i < count; i++)
        {
            var slot = new Vector2(room.X * (i - (count - 1) / 2f + _shift), _nextY - i % 2 * step);
            _slots.Add((soldiers, _isInStage ? slot : slot + FindScatter(_slots.Count), Ranks));
        }
        (_lastY, _nextY, _shift) = (_nextY, _nextY - room.Y, -_shift);
    }

    /// <summary>Leaves room for the wagon with the baggage. Call it after all ranks are added.</summary>
    public void AddBaggage() => _lastY -= LastRankToBaggage;

    private Vector2 FindRoom(EUnitAppearance kind) =>
        _isInStage ? StageRoomFactor
        : kind == EUnitAppearance.Cavalry ? RidersRoomFactor
        : RoomFactor;

    private static Vector2 FindScatter(int number) =>
        (new Vector2(number * ScatterStepX % 1, number * ScatterStepY % 1) - new Vector2(0.5f)) * Scatter;

    /// <summary>
    /// Returns the way from the leader to the second commander, which is `usual` outside the adventure. The second commander rides at the
    /// leader's left for a `side` of 1, and at his right for -1.
    /// </summary>
    public Vector2 FindSecond(Vector2 usual, int side) => (_isInStage ? StageLeaderToSecond : usual) * new Vector2(side, 1);

    /// <summary>
    /// Returns the way from the leader's slot to that of his banner, far enough for neither to hide the other. `side` is 1 if the second
    /// commander rides at the leader's left, and -1 if he rides at the right. When the troop marches up the screen, the banner changes
    /// sides, since the second commander would be in its way.
    /// </summary>
    public static Vector2 FindBanner(int degrees, int side, bool isInStage)
    {
        if (isInStage)
            return StageLeaderToBanner * new Vector2(side, 1);
        var isUpwards = TroopAppearance.DegreeToDirectionIndex(degrees) is 0 or 1 or TroopAppearance.DirectionCount - 1;
        return TroopAppearance.SlotOf((isUpwards ? LeaderToBannerUpwards : LeaderToBanner) * new Vector2(-side, 1), degrees);
    }
}
