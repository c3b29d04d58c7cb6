using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A troop that can fight: commander, sub commander and banner, and behind them lines of soldiers that thin out with the losses. In a fight
/// the soldiers stand before them. Monsters at home sit around their fire.
/// </summary>
public sealed class TroopAppearanceBattle(ITroopDataProvider provider, ETroopFormationType type) : TroopAppearance(provider)
{
    // A monster that stands alone is drawn this much larger than a commander, and keeps this much room before it.
    private const float MonsterScale = 1.7f,
        MonsterReach = 2.2f,
        RaidBossBulk = 1.75f,
        RaidBossReach = 9.5f,
        MonsterLeap = 3;

    // Who leads is larger than his soldiers.
    private const float CommanderScale = 1.45f,
        SecondScale = 1.2f;

    /// <summary>Units of the formation between a front and the line on which it meets the enemy's.</summary>
    public const float ArmsLength = 4.2f;

    // Who runs at the enemy stops so far before him.
    private const float SwordsLength = 1.9f;

    // Seconds between two runs at the enemy, the more the more others there are.
    private const float LeastPatience = 2.4f,
        PatienceForEach = 0.9f;

    // In a fight figures stand closer beside one another.
    private const float Shoulders = 0.92f;

    // On a march ranks and files are closer than in a fight.
    private static readonly Vector2 MarchingRoom = new(0.74f, 0.7f);

    // On a march the banner goes so far before the commanders, who ride beside one another. It goes to the left of one who is alone: there its
    // cloth never hides him.
    private const float BannerLead = 3,
        BannerAside = 1.8f,
        BesideCommander = 2.2f,
        BehindCommander = 1.2f,
        BehindLeaders = 2.2f;

    // Around a camp's fire, which burns in the middle: who leads, who keeps watch on one side and then on the other, and everybody else.
    private const float CampSize = 9;

    // Armies bring horses and engines, and sit farther apart than monsters.
    private const float ArmysCamp = 1.3f;
    private static readonly Vector2 ChiefsSeat = new(-3.5f, 0.2f);
    private static readonly Vector2[] Posts = [new(5.3f, -2), new(-5.4f, -2.3f)],
        Seats =

        [
            new(3.4f, 0.1f),
            new(1.9f, -2.6f),
            new(-2.1f, -2.5f),
            new(-6.4f, -1.1f),
            new(5.2f, 1.3f),
            new(-0.2f, -3.6f),
            new(3.8f, -3.4f),
            new(-4.2f, -3.4f),
            // An army's, in a second ring; the last ones are for its engines.
            new(1.7f, -4.6f),
            new(-2.1f, -4.6f),
            new(6.7f, -0.3f),
            new(-8.2f, 0.3f),
            new(-6.3f, -2.9f),
            new(6.2f, -3),
            new(7.4f, 1.6f),
            new(-7.4f, 1.5f),
            new(0, -2),
        ];

    // So many soldiers stand for all where troops are drawn simply, unless they fight.
    private const int Few = 6;

    // Milliseconds in which further soldiers come to a fight.
    private const int CrowdFade = 300;

    /// <summary>How many figures of a line are shown.</summary>
    private enum Crowd
    {
        None,
        Few,
        Half,
        Full,
    }

    private readonly List<Line> _lines = [];

    // At the start: figures of each appearance, and the soldiers for whom they all stand.
    private readonly Dictionary<EUnitAppearance, int> _drawnUp = [];
    private long _strength;
    private Trooper? _commander,
        _subCommander,
        _bannerMan;
    private Crowd _crowd;
    private bool _isExtended,
        _isAttack,
        _isAtCamp;
    private int _post;
    private float _slant;

    /// <summary>A line of soldiers, and at close zoom the twin that stands before it with one figure more.</summary>
    private sealed class Line(EUnitAppearance appearance, IEnumerable<DataCenter.Soldier.DataNode> kinds)
    {
        public readonly EUnitAppearance Appearance = appearance;

        /// <summary>Who is still standing, shown or not.</summary>
        public readonly List<DataCenter.Soldier.DataNode> Kinds = [.. kinds];
        public readonly List<Trooper> Figures = [],
            Twins = [];
    }

    private static TroopFormationRules Rules => TroopResource.Instance.Formations;

    private bool IsSingleMonster => Provider.GetAppearanceType() == EAppearanceType.SingleMonster;

    private float Bulk => Provider.GetObjectType() == EFieldObjectType.RaidBoss ? RaidBossBulk : 1;

    public override void Initialize(FieldObjectTroop troop, int? fadeIn) =>
        Initialize(troop.PrimaryCommanderId, troop.SecondaryCommanderId, troop.Soldiers, fadeIn);

    public void Initialize(int commanderId, int subCommanderId, IReadOnlyList<SoldierData> soldiers, int? fadeIn)
    {
        InitializeCommanders(commanderId, subCommanderId, fadeIn);
        foreach (var (appearance, kinds) in Rules.CreateTroopersData(type, soldiers))
        {
            _lines.Add(new Line(appearance, kinds));
            _drawnUp[appearance] = _drawnUp.GetValueOrDefault(appearance) + kinds.Length;
        }
        _strength = CountAlive(soldiers);
        ShowLines(FindCrowd(), fadeIn);
        Extend(CameraManager.Instance.CurrentLod <= Rules.ExtendedMaxLod, fadeIn);
        ApplyTrooperLocalPosition(immediate: true);
    }

    public override void OnLodChanged(ELevelOfDetail level)
    {
        var isOtherLook = ShowLines(FindCrowd(), null);
        if (Extend(level <= Rules.ExtendedMaxLod, null) || isOtherLook)
            ApplyTrooperLocalPosition(immediate: isOtherLook);
    }

    public override void SetFormation(bool battle, bool immediate)
    {
        if (_isAttack == battle && _isAtCamp == IsAtCamp(battle))
            return;
        _isAttack = battle;
        ShowLines(FindCrowd(), immediate ? null : CrowdFade);
        Extend(CameraManager.Instance.CurrentLod <= Rules.ExtendedMaxLod, null);
        ApplyTrooperLocalPosition(immediate);
    }

    /// <summary>In a fight each further to the right stands so much farther back.</summary>
    public void SlantLines(float slant)
    {
        if (_slant == slant)
            return;
        _slant = slant;
        if (_isAttack)
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>Whoever keeps watch over a camp goes to its other side.</summary>
    public void ChangePost()
    {
        if (!_isAtCamp)
            return;
        _post = (_post + 1) % Posts.Length;
        Sit(_bannerMan, Posts[_post], null, immediate: false);
    }

    private bool IsAtCamp(bool battle) => !battle && !IsSingleMonster && Provider.IsAtCamp();

    /// <summary>Figures only ever fall: healed soldiers get none until the appearance is made again.</summary>
    public override void UpdateFormation(IReadOnlyList<SoldierData> soldiers)
    {
        var wanted = Rules.SoldierDataToTrooperFormation(type, soldiers);
        // The last ones run when their fight is lost.
        if (wanted.Count == 0 && _isAttack)
            return;
        // An adventure's bands are small and soon beaten: there the ranks thin as the numbers fall.
        var share = AdventureFieldStateMachine.Current is null ? 1 : MathUtil.SafeDivide((float)CountAlive(soldiers), _strength, 1);
        foreach (var lines in _lines.ToLookup(static line => line.Appearance))
        {
            var remain = wanted.Where(line => line.Appearance == lines.Key).Sum(static line => line.Count);
            remain = Math.Min(remain, (int)MathF.Ceiling(_drawnUp[lines.Key] * share));
            for (var standing = lines.Sum(static line => line.Kinds.Count); standing > remain; standing--)
                RemoveTrooper(Chance.Of([.. lines.Where(static line => line.Kinds.Count > 0)]));
        }
        if (_lines.RemoveAll(static line => line.Kinds.Count == 0) > 0)
            ApplyTrooperLocalPosition(immediate: false);
    }

    public override void Rout()
    {
        base.Rout();
        _lines.Clear();
        _commander = _subCommander = _bannerMan = null;
    }

    private static long CountAlive(IReadOnlyList<SoldierData> soldiers) =>
        soldiers.Where(static group => group.state == ESoldierState.Alive).Sum(static group => group.amount);

    public override void ChangeCampColor(Color color)
    {
        base.ChangeCampColor(color);
        if (Provider.GetObjectType() == EFieldObjectType.NPC)
            _bannerMan?.ChangeCampColor(TroopResource.Instance.GetCampColorForNPCBannerMan());
    }

    public override void CommanderLevelup(bool isSubCommander) =>
        (isSubCommander ? _subCommander : _commander)?.CommanderLevelup(isSubCommander);

    private void InitializeCommanders(int commanderId, int subCommanderId, int? fadeIn)
    {
        var commanders = DataContext.Tables.CommanderBasic;
        if (commanders.GetDataNodeByIndex(commanderId) is not { } commander)
            return;
        _commander = SpawnTrooper(commander.AnimationKey, fadeIn);
        if (IsSingleMonster)
        {
            _commander.Owner.LocalScale *= MonsterScale * Bulk;
            return;
        }
        _commander.Owner.LocalScale *= CommanderScale;
        if (commanders.GetDataNodeByIndex(subCommanderId) is { } sub)
        {
            _subCommander = SpawnTrooper(sub.AnimationKey, fadeIn);
            _subCommander.Owner.LocalScale *= SecondScale;
        }
        if (Provider.GetBannerManAnimationKey() is { Length: > 0 } banner)
            _bannerMan = SpawnTrooper(banner, fadeIn);
    }

    private Crowd FindCrowd()
    {
        if (IsSingleMonster)
            return Crowd.None;
        var kind = Provider.GetObjectType();
        if (Options.Simplification && kind != EFieldObjectType.RallyTroop)
            return _isAttack ? Crowd.Half : Crowd.Few;
        // A part of a band sits around its fire; all come to a fight.
        if (kind == EFieldObjectType.NPC && !_isAttack)
            return Crowd.Half;
        // In the adventure five troops stand below each other on one screen.
        var isNarrow = AdventureFieldStateMachine.Current is not null;
        return isNarrow && kind is (EFieldObjectType.NPC or EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop)
            ? Crowd.Half
            : Crowd.Full;
    }

    // The few are shared out among the lines, the front ones first.
    private int CountShown(Line line) =>
        _crowd switch
        {
            Crowd.Full => line.Kinds.Count,
            Crowd.Half => (line.Kinds.Count + 1) / 2,
            Crowd.Few => Math.Min(line.Kinds.Count, (Few + _lines.Count - 1 - _lines.IndexOf(line)) / _lines.Count),
            _ => 0,
        };

    // True when that is a change.
    private bool ShowLines(Crowd crowd, int? fadeIn)
    {
        if (_crowd == crowd)
            return false;
        Extend(false, null);
        _crowd = crowd;
        foreach (var line in _lines)
        {
            Dismiss(line.Figures);
            var step = crowd == Crowd.Half ? 2 : 1;
            for (var i = 0; i < CountShown(line); i++)
            {
                var kind = line.Kinds[i * step];
                line.Figures.Add(SpawnTrooper(kind.AnimationKey, fadeIn, kind.Id));
            }
        }
        return true;
    }

    // True when that is a change.
    private bool Extend(bool extended, int? fadeIn)
    {
        extended &= _crowd >= Crowd.Half && !Options.Simplification;
        if (_isExtended == extended)
            return false;
        _isExtended = extended;
        foreach (var line in _lines)
        {
            if (!extended)
            {
                Dismiss(line.Twins);
                continue;
            }
            line.Twins.AddRange(line.Figures.Append(line.Figures[^1]).Select(CloneTrooper));
            if (fadeIn is { } time)
                line.Twins.ForEach(twin => twin.FadeIn(time));
        }
        return true;
    }

    private void Dismiss(List<Trooper> figures)
    {
        foreach (var figure in figures)
            DespawnTrooper(figure);
        figures.Clear();
    }

    // A twin falls with each figure, and the spare twin with the last one.
    private void RemoveTrooper(Line line)
    {
        var index = Chance.Below(line.Kinds.Count);
        line.Kinds.RemoveAt(index);
        if (line.Figures.Count > CountShown(line))
            Fall(line.Figures, index * line.Figures.Count / (line.Kinds.Count + 1));
        Fall(line.Twins, index);
        if (line.Kinds.Count == 0)
            Fall(line.Twins, 0);
    }

    private void Fall(List<Trooper> figures, int index)
    {
        if (index >= figures.Count)
            return;
        DespawnTrooper(figures[index], falls: true);
        figures.RemoveAt(index);
    }

    private void ApplyTrooperLocalPosition(bool immediate)
    {
        _isAtCamp = IsAtCamp(_isAttack);
        if (_isAtCamp)
        {
            SitAroundFire(immediate);
            return;
        }
        foreach (var trooper in AllTroopers)
        {
            (trooper.IsSeated, trooper.Watched, trooper.IsInCrowd) = (false, null, _isAttack);
            trooper.SetReach(0);
        }
        // Raid bosses have movements of their own.
        if (_isAttack && IsSingleMonster && Provider.GetObjectType() != EFieldObjectType.RaidBoss)
            _commander?.SetReach(MonsterLeap, LeastPatience);
        if (_isAttack && !IsSingleMonster)
            DrawUp(immediate);
        else
            FallIn(immediate);
    }

    private void DrawUp(bool immediate)
    {
        var order = new BattleOrder();
        foreach (var (rank, line) in _lines.Index())
            order.AddRank(rank, line.Figures, line.Twins, Rules.GetTrooperShiftValue(line.Appearance).X * Shoulders);
        order.AddLeaders(_commander, _subCommander, _bannerMan);
        foreach (var (figure, slot) in order.Slots)
            figure.SetLocalPosition(slot - new Vector2(0, _slant * slot.X), immediate);
        Front = order.Depth / 2;
        SendOut();
        UpdateTroopSize(order.Depth);
    }

    // Foot and horse of the first two ranks go at the enemy in turn: two or three at a time, so that one sees between the lines.
    private void SendOut()
    {
        var fighters = _lines
            .Take(2)
            .Where(static line => line.Appearance is not (EUnitAppearance.Archery or EUnitAppearance.Siege))
            .SelectMany(static line => line.Figures.Concat(line.Twins))
            .ToList();
        var patience = MathF.Max(LeastPatience, fighters.Count * PatienceForEach);
        foreach (var fighter in fighters)
            fighter.SetReach(Front + 2 * ArmsLength - SwordsLength - fighter.LocalPosition.Y, patience);
    }

    // Rank behind rank in straight files, as one sees an army from afar. The middle of the formation is the troop's place.
    private void FallIn(bool immediate)
    {
        var banner = _subCommander is null ? new Vector2(-BannerAside, BannerLead - 1) : new Vector2(0, BannerLead);
        var lead = _bannerMan is null ? 0 : banner.Y;
        var depth = lead + BehindLeaders;
        var ranks = FindRanks();
        foreach (var (_, room) in ranks)
            depth += room.Y;
        var front = _lines.Count > 0 ? depth / 2 - lead : 0;
        var aside = _subCommander is null ? 0 : BesideCommander;
        _commander?.SetLocalPosition(new Vector2(-aside, front), immediate);
        _subCommander?.SetLocalPosition(new Vector2(aside, front - BehindCommander), immediate);
        _bannerMan?.SetLocalPosition(banner + new Vector2(0, front), immediate);
        var y = front - BehindLeaders;
        foreach (var (figures, room) in ranks)
        {
            // Each stands in the middle of the room that his kind takes.
            for (var i = 0; i < figures.Count; i++)
                figures[i].SetLocalPosition(new Vector2(room.X * (i - (figures.Count - 1) / 2f), y - room.Y / 2), immediate);
            y -= room.Y;
        }
        Front =
            !IsSingleMonster ? front + lead
            : Provider.GetObjectType() == EFieldObjectType.RaidBoss ? RaidBossReach
            : MonsterReach;
        UpdateTroopSize(2 * Front);
    }

    // With the room that each of a rank takes beside and behind him. The few who stand for all go three abreast, whatever they are.
    private List<(IReadOnlyList<Trooper> Figures, Vector2 Room)> FindRanks()
    {
        var ranks = new List<(IReadOnlyList<Trooper>, Vector2)>();
        if (_crowd == Crowd.Few)
        {
            var room = _lines.Aggregate(Vector2.Zero, static (sum, line) => sum + RoomOf(line)) / Math.Max(1, _lines.Count);
            foreach (var rank in _lines.SelectMany(static line => line.Figures).Chunk(Few / 2))
                ranks.Add((rank, room));
            return ranks;
        }
        foreach (var line in _lines)
        foreach (var rank in new[] { line.Twins, line.Figures })
            if (rank.Count > 0)
                ranks.Add((rank, RoomOf(line)));
        return ranks;
    }

    private static Vector2 RoomOf(Line line) => Vector2.Abs(Rules.GetTrooperShiftValue(line.Appearance)) * MarchingRoom;

    private void SitAroundFire(bool immediate)
    {
        var room = Provider.GetObjectType() == EFieldObjectType.NPC ? 1 : ArmysCamp;
        Sit(_commander, ChiefsSeat * room, Vector2.Zero, immediate);
        Sit(_bannerMan, Posts[_post] * room, null, immediate);
        var seat = 0;
        foreach (var figure in _lines.SelectMany(static line => line.Figures.Concat(line.Twins)).Prepend(_subCommander))
            if (figure is not null)
                Sit(figure, SeatAt(seat++) * room, Vector2.Zero, immediate);
        Front = CampSize * room / 2;
        UpdateTroopSize(CampSize * room);
    }

    private void Sit(Trooper? figure, Vector2 place, Vector2? watched, bool immediate)
    {
        if (figure is null)
            return;
        (figure.IsSeated, figure.Watched, figure.IsInCrowd) = (true, watched, false);
        figure.SetLocalPosition(place, immediate);
    }

    // Who finds no seat stands farther out.
    private static Vector2 SeatAt(int number) => Seats[number % Seats.Length] * (1 + number / Seats.Length * 0.45f);
}
