using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A troop that can fight: commander, sub commander and banner, and behind them lines of soldiers that thin out with the losses. In a fight
/// the soldiers stand before them. Monsters at home sit around their fire.
/// </summary>
public sealed partial class TroopAppearanceBattle(ITroopDataProvider provider, ETroopFormationType type) : TroopAppearance(provider)
{
    // A monster that stands alone is drawn this much larger than a commander, and keeps this much room before it. The raid boss is drawn in its own
    // size, and fights with what comes before its jaws.
    private const float MonsterScale = 3,
        MonsterReach = 3.4f,
        RaidBossReach = 3.8f,
        RaidBossSize = 19,
        MonsterLeap = 3;

    // Of one kind, so many figures that are lost at once.
    private const int HardBlow = 3;

    // Who leads is larger than his soldiers.
    private const float CommanderScale = 1.28f,
        SecondScale = 1.12f,
        SoldierScale = 0.88f,
        Shortest = 0.92f,
        Tallest = 1.08f;

    // In a stage's narrow field enemies are nearer.
    private const float CloseRange = 5.4f,
        OpenRange = 7.2f;

    /// <summary>Units of the formation between a front and the line on which it meets the enemy's.</summary>
    public static float ArmsLength => IsInStage ? CloseRange : OpenRange;

    // Who runs at the enemy stops so far before the line where they meet.
    private const float SwordsLength = 0.9f;

    // Seconds between two runs at the enemy, the more the more others there are.
    private const float LeastPatience = 1.8f,
        PatienceForEach = 0.5f;

    // Who has an enemy before him steps so far ahead for each blow, and takes as many seconds to breathe. Beasts leap farther.
    private const float Lunge = 2,
        BeastsLunge = 3,
        Breath = 0.45f;
    private static readonly string[] Beasts = ["wolf", "bear", "frost-bear"];

    // In a fight figures stand closer beside one another; in a stage, where few stand for many, they make a longer line.
    private const float Shoulders = 0.84f,
        StageShoulders = 1.02f;

    // On a march the commander rides well before all others, with the banner and the second one beside him.
    private const float BehindLeaders = 5.8f;

    // Who marches is so much larger than in a camp, and so are his leaders. In a fight the whole army grows.
    private const float MarchSize = 1.25f,
        LeadersMarchSize = 1.1f;

    // From who leads to his banner, as one sees it when it flies to the right; and on an army's way up the screen, where it flies towards him.
    private static readonly Vector2 BesideBanner = new(5.2f, 0.9f),
        BannerUpwards = new(-6, 1.5f);

    // The sine of the angle between an army's way and the screen's height, below which it goes up or down.
    private const float Upright = 0.4f;

    // So many march abreast, every second one a step behind, and each rank looks between the men of the one before. What they stand apart in a
    // fight counts so much. Two kinds of soldiers leave more ground between them.
    private const int MarchAbreast = 5;
    private const float MarchShift = 0.25f,
        MarchStep = 0.3f;
    private const float BetweenKinds = 0.8f;
    private static readonly Vector2 MarchRoom = new(1.2f, 0.88f),
        RidersRoom = new(1.25f, 1);

    // Nobody stands in his rank to the inch: in units of the formation, to the side and ahead. By the golden cut no two neighbours stray alike.
    private static readonly Vector2 Looseness = new(0.7f, 0.8f);
    private const float Golden = 0.618034f,
        OtherCut = 0.754878f;

    // In a stage few figures stand for an army, in short loose ranks, and are larger, most of all its bands. Every second one is
    // a little behind the others, and their leaders are farther ahead.
    private const int StageAbreast = 3;
    private const float BandScale = 1.3f,
        StageScale = 1.14f,
        StageStep = 0.22f,
        BehindStageLeaders = 7.4f;
    private static readonly Vector2 StageRoom = new(1.36f, 1.2f);

    // In its fights there is no room beside one another: there is more between the lines, and between both sides.
    private const float StageDepth = 1.4f,
        StageGap = 1;

    // Nobody hides who rides beside a stage's leader, nor the next troop's one.
    private static readonly Vector2 StageSecond = new(-4.2f, -3.4f);

    // Seconds in which an army forms up after a fight, and after one on two sides of a city.
    private const float FormUpSeconds = 1.7f,
        GatherSeconds = 2.3f;

    // The last of an army with so many figures is the wagon with its baggage, so far behind the last rank.
    private const string Baggage = "carriage";
    private const int LargeArmy = 18;
    private const float BeforeBaggage = 4.8f;

    // Units of the formation: the ground below who leads and below a wagon.
    private const float LeadersBreadth = 3.2f,
        WagonsBreadth = 4.4f;

    // Units of the formation: half as broad as the tag below its middle, and a little more.
    private const float TagsHalf = 5;

    // Of the men of a kind, so many look different.
    private const float Others = 0.35f;

    // Around a camp's fire, which burns in the middle: who leads, who keeps watch on one side and then on the other, and everybody else.
    private const float CampSize = 9;

    // With its tents and horses.
    private const float CampsRadius = 11;
    private static readonly Vector2 CampsMiddle = new(0, -0.8f);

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
            // An army's, in a second ring; the last ones are for its engines. Whoever finds no seat is in his tent.
            new(1.7f, -4.6f),
            new(-8.2f, 0.3f),
            new(7.4f, 1.6f),
            new(-2.1f, -4.6f),
            new(-6.3f, -2.9f),
            new(6.2f, -3),
            new(-7.4f, 1.5f),
            new(0, -2),
        ];

    // Milliseconds in which further soldiers come out of their tents.
    private const int CrowdFade = 300;

    /// <summary>How many figures of a line are shown.</summary>
    private enum Crowd
    {
        None,
        Half,
        Full,
    }

    private readonly List<Line> _lines = [];

    // At the start: figures of each appearance, and the soldiers for whom they all stand.
    private readonly Dictionary<EUnitAppearance, int> _drawnUp = [];
    private long _strength;
    private Trooper? _commander,
        _subCommander,
        _bannerMan,
        _baggage;
    private Crowd _crowd;
    private bool _isAttack,
        _isAtCamp,
        _hasOneRun,
        _keepsBack,
        _hunts;
    private int _post,
        _side;

    /// <summary>A line of soldiers.</summary>
    private sealed class Line(EUnitAppearance appearance, IEnumerable<DataCenter.Soldier.DataNode> kinds)
    {
        public readonly EUnitAppearance Appearance = appearance;

        /// <summary>Who is still standing, shown or not.</summary>
        public readonly List<DataCenter.Soldier.DataNode> Kinds = [.. kinds];
        public readonly List<Trooper> Figures = [];
    }

    private bool Marches => !_isAttack && !_isAtCamp;

    /// <summary>When all of them stand in their ranks after a fight.</summary>
    public double FormedUpAt { get; private set; }

    private static TroopFormationRules Rules => TroopResource.Instance.Formations;

    private static bool IsInStage => AdventureFieldStateMachine.Current is not null;

    private bool IsBandOfStage => IsInStage && Provider.GetObjectType() == EFieldObjectType.NPC;

    private float Stature =>
        IsBandOfStage ? BandScale
        : IsInStage ? StageScale
        : 1;

    private bool IsSingleMonster => Provider.GetAppearanceType() == EAppearanceType.SingleMonster;

    private bool IsRaidBoss => Provider.GetObjectType() == EFieldObjectType.RaidBoss;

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
        ApplyTrooperLocalPosition(immediate: true);
    }

    public override void OnLodChanged(ELevelOfDetail level)
    {
        if (ShowLines(FindCrowd(), null))
            ApplyTrooperLocalPosition(immediate: true);
    }

    public override void SetFormation(bool battle, bool immediate)
    {
        // Who celebrates has left his part in it.
        if (_isAttack == battle && _isAtCamp == IsAtCamp(battle) && CurrentAnimation != AnimationType.Salute)
            return;
        if (_isAttack && !battle && !immediate)
            FormedUpAt = GameClock.Time + (HasStormedBothWalls ? GatherSeconds : FormUpSeconds);
        _isAttack = battle;
        _keepsBack &= !battle;
        if (battle)
            foreach (var trooper in AllTroopers)
                trooper.IsBeaten = false;
        ShowLines(FindCrowd(), immediate ? null : CrowdFade);
        Muster(immediate ? null : CrowdFade);
        ApplyTrooperLocalPosition(immediate);
    }

    /// <summary>Its enemy is a large beast, or no longer one.</summary>
    public void Hunt(bool hunts)
    {
        if (_hunts == hunts)
            return;
        _hunts = hunts;
        if (_isAttack)
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>Its soldiers are not seen while they would be in others' way.</summary>
    public void KeepBack(bool keepsBack)
    {
        if (_keepsBack == keepsBack || _isAttack || IsSingleMonster)
            return;
        _keepsBack = keepsBack;
        Muster(CrowdFade);
        ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>On the march and in a fight the slots depend on whether the troop looks to the right or to the left.</summary>
    public override void DirectionChanged()
    {
        // The beaten turn where they stand.
        if (_isAttack && Leader is { IsBeaten: true })
            return;
        if (_side == FindSide() || _isAtCamp || IsSingleMonster)
        {
            if (Marches)
                _bannerMan?.SetLocalPosition(FindBannersSlot(), immediate: false);
            base.DirectionChanged();
        }
        else
            ApplyTrooperLocalPosition(immediate: false);
    }

    // Which of the slots beside who leads is farther up the screen: 1 for the right one, -1 for the left one. On a way up or down the screen that bends to
    // and fro nobody changes his side.
    private int FindSide()
    {
        var aside = Turned(Vector2.UnitY, Provider.GetDirectionDegree()).X;
        if (_side != 0 && MathF.Abs(aside) < Upright)
            return _side;
        return aside > 0 ? -1 : 1;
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
        // The last ones fall when their fight is lost.
        if (wanted.Count == 0 && _isAttack)
            return;
        // The ranks thin as the numbers fall.
        var share = MathUtil.SafeDivide((float)CountAlive(soldiers), _strength, 1);
        foreach (var lines in _lines.ToLookup(static line => line.Appearance))
        {
            var remain = wanted.Where(line => line.Appearance == lines.Key).Sum(static line => line.Count);
            remain = Math.Min(remain, (int)MathF.Ceiling(_drawnUp[lines.Key] * share));
            var standing = lines.Sum(static line => line.Kinds.Count);
            // A band is no army, and a hard blow scatters both.
            var mayRun = Provider.GetObjectType() == EFieldObjectType.NPC || standing - remain >= HardBlow;
            for (; standing > remain; standing--)
                RemoveTrooper(Chance.Of([.. lines.Where(static line => line.Kinds.Count > 0)]), mayRun);
        }
        if (_lines.RemoveAll(static line => line.Kinds.Count == 0) > 0)
            ApplyTrooperLocalPosition(immediate: false);
    }

    public override void Rout()
    {
        DropFlag();
        Fall(1);
        base.Rout();
        _lines.Clear();
        _commander = _subCommander = _bannerMan = _baggage = null;
    }

    /// <summary>
    /// Its last man is lost. The nearest to the enemy go first, then so large a part of the others each time, and with 1 all of them. Every second one
    /// falls, the others run.
    /// </summary>
    public void Fall(float part)
    {
        var soldiers = _lines.SelectMany(static line => line.Figures).OrderByDescending(static one => one.LocalPosition.Y).ToList();
        foreach (var soldier in soldiers[..(int)MathF.Ceiling(soldiers.Count * part)])
        {
            FallOrRun(soldier, mayRun: true);
            foreach (var line in _lines)
                line.Figures.Remove(soldier);
        }
    }

    /// <summary>None is left standing but those who lead: they stumble, and are about to go home.</summary>
    public void Break()
    {
        DropFlag();
        Fall(1);
        _lines.Clear();
        Stumble();
    }

    // Who bears it falls, and it falls beside him.
    private void DropFlag()
    {
        if (_bannerMan is not { } bearer)
            return;
        _bannerMan = null;
        var flag = SkillManager.Instance.PlayEffect("FlagFalls", bearer.Owner.Position);
        if (flag.IsPlaying && flag.Instance.FindBelow<WorldSprite>() is { } cloth)
            cloth.Banner = CampColor;
        DespawnTrooper(bearer, falls: true);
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

    public override Trooper? FindLeader(bool isSecond) => isSecond ? _subCommander : _commander;

    private void InitializeCommanders(int commanderId, int subCommanderId, int? fadeIn)
    {
        var commanders = DataContext.Tables.CommanderBasic;
        if (commanders.GetDataNodeByIndex(commanderId) is not { } commander)
            return;
        _commander = SpawnTrooper(commander.AnimationKey, fadeIn);
        if (IsSingleMonster)
        {
            _commander.Owner.LocalScale *= IsRaidBoss ? 1 : MonsterScale;
            return;
        }
        _commander.Leads = true;
        _commander.Owner.LocalScale *= CommanderScale;
        if (commanders.GetDataNodeByIndex(subCommanderId) is { } sub)
        {
            _subCommander = SpawnTrooper(sub.AnimationKey, fadeIn);
            _subCommander.Leads = true;
            _subCommander.Owner.LocalScale *= SecondScale;
        }
        if (Provider.GetBannerManAnimationKey() is { Length: > 0 } banner)
            _bannerMan = SpawnTrooper(banner, fadeIn);
    }

    public override float Foot => Marches ? FindFootOverTag() - TroopRing.Room : base.Foot;

    // A slanting column reaches much farther down beside it.
    private float FindFootOverTag()
    {
        var lowest = 0f;
        foreach (var trooper in AllTroopers)
            if (MathF.Abs(trooper.Goal.X) < TagsHalf)
                lowest = MathF.Min(lowest, trooper.Goal.Y);
        return lowest;
    }

    protected override bool MayLeap(Trooper trooper) => trooper != _baggage && !Is(trooper, EUnitAppearance.Siege);

    // Monsters are led by men on foot.
    protected override Joy JoyOf(Trooper trooper) =>
        Beasts.Contains(trooper.Who) ? Joy.Howl
        : Is(trooper, EUnitAppearance.Cavalry) ? Joy.Rear
        : Provider.GetObjectType() != EFieldObjectType.NPC && (trooper == _commander || trooper == _subCommander) ? Joy.Rear
        : Joy.Leap;

    private bool Is(Trooper trooper, EUnitAppearance appearance) =>
        _lines.Exists(line => line.Appearance == appearance && line.Figures.Contains(trooper));

    public override (Vector2 Middle, float Radius)? CampGround => _isAtCamp ? (CampsMiddle, CampsRadius) : null;

    public override float BreadthOf(Trooper trooper) =>
        trooper == _commander || trooper == _subCommander ? LeadersBreadth
        : trooper == _baggage ? WagonsBreadth
        : base.BreadthOf(trooper);

    private Crowd FindCrowd()
    {
        if (IsSingleMonster)
            return Crowd.None;
        var kind = Provider.GetObjectType();
        if (Options.Simplification && kind != EFieldObjectType.RallyTroop && !Provider.ConcernsPlayer())
            return Crowd.Half;
        // A part of a band sits around its fire; all come to a fight.
        if (kind == EFieldObjectType.NPC && !_isAttack)
            return Crowd.Half;
        // In the adventure five troops stand below each other on one screen, and from high armies would hide the land.
        var isSmall = IsInStage || CameraManager.Instance.CurrentLod > Rules.ExtendedMaxLod;
        return isSmall && kind is (EFieldObjectType.NPC or EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop)
            ? Crowd.Half
            : Crowd.Full;
    }

    private int CountShown(Line line)
    {
        if (_keepsBack)
            return 0;
        var all = _crowd switch
        {
            Crowd.Full => line.Kinds.Count,
            Crowd.Half => (line.Kinds.Count + 1) / 2,
            _ => 0,
        };
        // Around the fire there is room for two of three.
        return IsAtCamp(_isAttack) ? (2 * all + 2) / 3 : all;
    }

    // Some rest in their tents until the army marches or fights. They step out from beside those who are there, and back again.
    private void Muster(int? fade)
    {
        foreach (var line in _lines)
        {
            for (var i = line.Figures.Count - 1; i >= CountShown(line); i--)
            {
                DespawnTrooper(line.Figures[i], fadeOut: fade);
                line.Figures.RemoveAt(i);
            }
            for (var i = line.Figures.Count; i < CountShown(line); i++)
            {
                var neighbour = i > 0 ? line.Figures[i / 2] : _commander;
                var beside = neighbour is null ? Vector2.Zero : MathUtil.SwizzleXY(neighbour.Owner.LocalPosition);
                line.Figures.Add(Spawn(line.Kinds[i], fade));
                line.Figures[i].StartFrom(beside);
            }
        }
    }

    public override (Trooper? First, Trooper? Last) FindTorchbearers()
    {
        Trooper? first = null,
            last = null;
        // Among monsters that would be a wolf.
        var hasRiders = Provider.GetObjectType() != EFieldObjectType.NPC;
        foreach (var line in _lines)
        {
            var bears = line.Appearance switch
            {
                EUnitAppearance.Siege => false,
                EUnitAppearance.Cavalry => hasRiders,
                _ => true,
            };
            if (!bears || line.Figures.Count == 0)
                continue;
            first ??= line.Figures[0];
            last = line.Figures[^1];
        }
        return (first, last == first ? null : last);
    }

    private Trooper Spawn(DataCenter.Soldier.DataNode kind, int? fadeIn)
    {
        var look = Chance.Unit() < Others ? FieldSprites.FindOtherLook(kind.AnimationKey) : kind.AnimationKey;
        var soldier = SpawnTrooper(look, fadeIn, kind.Id);
        soldier.Owner.LocalScale *= SoldierScale * Stature * Chance.Between(Shortest, Tallest);
        return soldier;
    }

    // True when that is a change.
    private bool ShowLines(Crowd crowd, int? fadeIn)
    {
        if (_crowd == crowd)
            return false;
        _crowd = crowd;
        foreach (var line in _lines)
        {
            Dismiss(line.Figures);
            var step = crowd == Crowd.Half ? 2 : 1;
            for (var i = 0; i < CountShown(line); i++)
                line.Figures.Add(Spawn(line.Kinds[i * step % line.Kinds.Count], fadeIn));
        }
        return true;
    }

    private void Dismiss(List<Trooper> figures)
    {
        foreach (var figure in figures)
            DespawnTrooper(figure);
        figures.Clear();
    }

    private void RemoveTrooper(Line line, bool mayRun)
    {
        var index = Chance.Below(line.Kinds.Count);
        line.Kinds.RemoveAt(index);
        while (line.Figures.Count > CountShown(line))
            Fall(line.Figures, index * line.Figures.Count / (line.Kinds.Count + 1), mayRun);
    }

    private void Fall(List<Trooper> figures, int index, bool mayRun)
    {
        if (index >= figures.Count)
            return;
        var lost = figures[index];
        var (slot, slant, leavesGap) = (lost.LocalPosition, lost.Slant, lost.IsLocked);
        FallOrRun(lost, mayRun);
        figures.RemoveAt(index);
        if (_isAttack && _siege is not null)
            FillPost(lost);
        if (leavesGap)
            CloseGap(slot, slant);
    }

    // Every second man of those who may takes to his heels.
    private void FallOrRun(Trooper soldier, bool mayRun)
    {
        _hasOneRun = !_hasOneRun && mayRun;
        if (_hasOneRun)
            LetRun(soldier);
        else
            DespawnTrooper(soldier, falls: true);
    }

    // Where both sides meet the nearest of the others takes his place.
    private void CloseGap(Vector2 slot, int slant)
    {
        var next = _lines
            .Where(static line => IsFighter(line.Appearance))
            .SelectMany(static line => line.Figures)
            .Where(static one => !one.IsLocked)
            .OrderBy(static one => one.HasDrill)
            .ThenBy(one => Vector2.DistanceSquared(one.LocalPosition, slot))
            .FirstOrDefault();
        if (next is null)
            return;
        next.StandDown();
        next.SetLocalPosition(slot, immediate: false);
        next.IsInFront = !_hunts;
        next.Slant = slant;
        Lock(next);
    }

    // It has an enemy before it.
    private static void Lock(Trooper fighter)
    {
        fighter.IsLocked = true;
        fighter.Pounces = Beasts.Contains(fighter.Who);
        fighter.SetReach(fighter.Pounces ? BeastsLunge : Lunge, Breath);
    }

    private void ApplyTrooperLocalPosition(bool immediate)
    {
        _isAtCamp = IsAtCamp(_isAttack);
        _side = FindSide();
        _commander?.StandOut(_isAttack && !IsSingleMonster && _siege is not null);
        if (_isAtCamp || _isAttack)
            LeaveMarch(immediate);
        if (_isAtCamp)
        {
            SitAroundFire(immediate);
            return;
        }
        foreach (var trooper in AllTroopers)
        {
            (trooper.IsSeated, trooper.Watched, trooper.Duty, trooper.IsInFight) = (false, null, null, _isAttack);
            trooper.StandDown();
        }
        // Raid bosses have movements of their own.
        if (_isAttack && IsSingleMonster && !IsRaidBoss && _commander is { } monster)
        {
            monster.SetReach(MonsterLeap, LeastPatience);
            monster.IsMighty = true;
        }
        if (IsSingleMonster)
            StandAlone(immediate);
        else if (_isAttack && _siege is { } siege)
            DrawUpAtWall(siege, immediate);
        else if (_isAttack)
            DrawUp(immediate);
        else
            FallIn(immediate);
    }

    // In the troop's very place, however many soldiers it counts for.
    private void StandAlone(bool immediate)
    {
        _commander?.SetLocalPosition(Vector2.Zero, immediate);
        Front = IsRaidBoss ? RaidBossReach : MonsterReach;
        UpdateTroopSize(IsRaidBoss ? RaidBossSize : 2 * Front);
    }

    private void DrawUp(bool immediate)
    {
        var looksRight = Turned(Vector2.UnitY, Provider.GetDirectionDegree()).X >= 0;
        var order = new BattleOrder
        {
            Room = IsInStage ? Stature * StageDepth : 1,
            IsShort = IsInStage,
            IsSecond = !looksRight,
            Beast = _hunts ? 2 * ArmsLength + RaidBossReach : 0,
        };
        order.AddChampions(_commander, _subCommander, _bannerMan, ArmsLength - SwordsLength - Lunge / 2 - (IsInStage ? StageGap : 0));
        LetFight(_commander);
        LetFight(_subCommander);
        List<Trooper> riders = [],
            engines = [];
        var hasFront = false;
        foreach (var kind in _lines.GroupBy(static line => line.Appearance))
        {
            var figures = kind.SelectMany(static line => line.Figures).ToList();
            var spacing = RoomOf(kind.Key).X * (IsInStage ? StageShoulders : Shoulders);
            if (!hasFront && IsFighter(kind.Key))
            {
                var most = _hunts ? BattleOrder.MostHunters : 2 * BattleOrder.CountFighters(spacing);
                var front = figures[..Math.Min(figures.Count, most)];
                figures.RemoveRange(0, front.Count);
                if (_hunts)
                    Surround(order, front);
                else
                    SendAhead(order, front, spacing, looksRight);
                hasFront = true;
            }
            if (kind.Key == EUnitAppearance.Cavalry)
                riders = figures;
            else if (kind.Key == EUnitAppearance.Siege)
                engines = figures;
            else if (kind.Key == EUnitAppearance.Archery)
                order.AddArchers(figures, spacing);
            else
                order.AddRanks(figures, spacing);
        }
        order.AddWedges(riders);
        order.AddThrowers(engines);
        Front = order.Depth / 2;
        foreach (var (figure, slot) in order.Slots)
        {
            figure.SetLocalPosition(slot, immediate);
            figure.IsInFront = slot.Y > Front && !_hunts;
        }
        SendOut();
        UpdateTroopSize(order.Depth);
    }

    private static void LetFight(Trooper? leader)
    {
        if (leader is null)
            return;
        Lock(leader);
        leader.IsMighty = true;
    }

    private static void Surround(BattleOrder order, List<Trooper> hunters)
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

    private static bool IsFighter(EUnitAppearance appearance) => appearance is not (EUnitAppearance.Archery or EUnitAppearance.Siege);

    // Who has no enemy before him yet goes at one in turn: two or three at a time, so that one sees between the lines.
    private void SendOut()
    {
        var fighters = _lines
            .Where(static line => IsFighter(line.Appearance))
            .SelectMany(static line => line.Figures)
            .Where(static one => one is { IsLocked: false, HasDrill: false })
            .ToList();
        var patience = MathF.Max(LeastPatience, fighters.Count * PatienceForEach);
        foreach (var fighter in fighters)
            fighter.SetReach(Front + ArmsLength - SwordsLength - fighter.LocalPosition.Y, patience);
    }

    // Ranks of one kind each behind who leads. The middle of the formation is the troop's place.
    private void FallIn(bool immediate)
    {
        List<(List<Trooper> Soldiers, Vector2 Slot, int Rank)> slots = [];
        var (abreast, step, size) = IsInStage ? (StageAbreast, StageStep, 1) : (MarchAbreast, MarchStep, MarchSize);
        // A stage's band is no army: its kinds stand together, close behind their chief.
        var next = IsInStage && !IsBandOfStage ? -BehindStageLeaders : -BehindLeaders;
        var (last, shift, number) = (0f, MarchShift, 0);
        foreach (var kind in _lines.GroupBy(line => IsBandOfStage ? _lines[0].Appearance : line.Appearance))
        {
            var soldiers = kind.SelectMany(static line => line.Figures).ToList();
            if (soldiers.Count == 0)
                continue;
            var room = RoomOf(kind.Key) * RoomBetween(kind.Key);
            // Of two kinds the taller one says how far apart they are.
            if (number > 0)
                next = last - MathF.Max(last - next, room.Y) - BetweenKinds;
            var ranks = (soldiers.Count + abreast - 1) / abreast;
            foreach (var rank in soldiers.Chunk((soldiers.Count + ranks - 1) / ranks))
            {
                number++;
                for (var i = 0; i < rank.Length; i++)
                {
                    var place = new Vector2(room.X * (i - (rank.Length - 1) / 2f + shift), next - i % 2 * step * room.Y);
                    slots.Add((soldiers, IsInStage ? place : place + StrayOf(slots.Count), number));
                }
                (last, next, shift) = (next, next - room.Y, -shift);
            }
        }
        var hasBaggage = slots.Count >= LargeArmy && Provider.GetObjectType() is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop;
        if (hasBaggage)
            last -= BeforeBaggage;
        else
            LeaveBaggage();
        Front = -last / 2;
        LeadOn(immediate);
        foreach (var (soldiers, place, rank) in slots)
        {
            var slot = place + new Vector2(0, Front);
            var soldier = immediate ? soldiers[0] : FindNearest(soldiers, slot);
            soldiers.Remove(soldier);
            soldier.TakeRank(rank, size, immediate);
            soldier.SetLocalPosition(slot, immediate);
        }
        if (hasBaggage)
            BringBaggage(new Vector2(0, -Front), number + 1, immediate);
        UpdateTroopSize(2 * Front);
    }

    // Who leads rides ahead, with the second one beside him.
    private void LeadOn(bool immediate)
    {
        var leader = new Vector2(0, Front);
        var size = IsInStage ? 1 : LeadersMarchSize;
        var side = new Vector2(_side, 1);
        _commander?.TakeRank(0, size, immediate);
        _commander?.SetLocalPosition(leader, immediate);
        _subCommander?.TakeRank(0, size, immediate);
        var second = IsInStage ? StageSecond : Rules.GetTrooperShiftValue(EFormationUnit.SecondaryCommander);
        _subCommander?.SetLocalPosition(leader + second * side, immediate);
        _bannerMan?.SetLocalPosition(FindBannersSlot(), immediate);
        _bannerMan?.SwingsBanner = true;
        _bannerMan?.Skirts = _commander;
    }

    // Beside who leads, so far that neither hides the other: on the side to which the banner flies. On the way up the screen the second one rides there,
    // and it is on the other side.
    private Vector2 FindBannersSlot()
    {
        var degrees = Provider.GetDirectionDegree();
        var isUpwards = DegreeToDirectionIndex(degrees) is 0 or 1 or DirectionCount - 1;
        return SlotOf((isUpwards ? BannerUpwards : BesideBanner) * new Vector2(-_side, 1), degrees) + new Vector2(0, Front);
    }

    private static Vector2 StrayOf(int number) => (new Vector2(number * Golden % 1, number * OtherCut % 1) - new Vector2(0.5f)) * Looseness;

    private void BringBaggage(Vector2 slot, int rank, bool immediate)
    {
        var isNew = _baggage is null;
        _baggage ??= SpawnTrooper(Baggage, immediate ? null : CrowdFade);
        _baggage.TakeRank(rank, 1, immediate: true);
        _baggage.SetLocalPosition(slot, immediate || isNew);
    }

    private void LeaveMarch(bool immediate)
    {
        LeaveBaggage();
        foreach (var trooper in AllTroopers)
            trooper.TakeRank(0, 1, immediate);
    }

    private void LeaveBaggage()
    {
        if (_baggage is { } wagon)
            DespawnTrooper(wagon, fadeOut: CrowdFade);
        _baggage = null;
    }

    // After a fight or a turn nobody crosses the whole army.
    private Trooper FindNearest(List<Trooper> soldiers, Vector2 slot)
    {
        var place = PlaceOf(slot, Provider.GetDirectionDegree(), fights: false);
        return soldiers.MinBy(one => Vector2.DistanceSquared(MathUtil.SwizzleXY(one.Owner.LocalPosition), place))!;
    }

    private static Vector2 RoomBetween(EUnitAppearance appearance) =>
        IsInStage ? StageRoom
        : appearance == EUnitAppearance.Cavalry ? RidersRoom
        : MarchRoom;

    private static Vector2 RoomOf(EUnitAppearance appearance) => Vector2.Abs(Rules.GetTrooperShiftValue(appearance));

    private void SitAroundFire(bool immediate)
    {
        var room = Provider.GetObjectType() == EFieldObjectType.NPC ? 1 : ArmysCamp;
        Sit(_commander, ChiefsSeat * room, Vector2.Zero, immediate);
        Sit(_bannerMan, Posts[_post] * room, null, immediate);
        var seat = 0;
        foreach (var figure in _lines.SelectMany(static line => line.Figures).Prepend(_subCommander))
            if (figure is not null)
                Sit(figure, SeatAt(seat++) * room, Vector2.Zero, immediate);
        Front = CampSize * room / 2;
        UpdateTroopSize(CampSize * room);
    }

    private void Sit(Trooper? figure, Vector2 place, Vector2? watched, bool immediate)
    {
        if (figure is null)
            return;
        figure.StandDown();
        (figure.IsSeated, figure.Watched, figure.Duty, figure.IsInFight) = (true, watched, null, false);
        figure.SetLocalPosition(place, immediate);
    }

    // Who finds no seat stands farther out.
    private static Vector2 SeatAt(int number) => Seats[number % Seats.Length] * (1 + number / Seats.Length * 0.45f);
}
