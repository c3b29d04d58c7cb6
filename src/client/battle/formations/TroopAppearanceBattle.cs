using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A troop that can fight: commander, sub commander and banner, and behind them lines of soldiers that thin out with the losses. In a fight
/// the soldiers stand before them. Monsters at home sit around their fire.
/// </summary>
public sealed class TroopAppearanceBattle : TroopAppearance
{
    // A monster that stands alone is drawn this much larger than a commander, and keeps this much room before it. The raid boss is drawn in
    // its own size, and fights with what comes before its jaws.
    private const float MonsterScale = 3.6f;
    private const float MonsterReach = 4;
    private const float RaidBossSize = 19;

    // Who leads is larger than his soldiers.
    private const float CommanderScale = 1.28f;
    private const float SecondScale = 1.12f;
    private const float BossScale = 2;

    // A zoom changes a wall's width by less than this part: nobody moves for it.
    private const float SameWall = 0.06f;

    // The sine of the angle between an army's way and the screen's height, below which it goes up or down.
    private const float Upright = 0.4f;

    // In a stage few figures stand for an army, and are larger, most of all its bands.
    private const float BandScale = 1.3f;
    private const float StageScale = 1.14f;

    // Seconds in which an army forms up after a fight, and after one on two sides of a city.
    private const float FormUpSeconds = 1.7f;
    private const float GatherSeconds = 2.3f;

    // The last of a large army.
    private const string Baggage = "carriage";

    // Units of the formation: the ground below who leads and below a wagon.
    private const float LeadersBreadth = 3.2f;
    private const float WagonsBreadth = 4.4f;

    // Units of the formation: half as broad as the tag below its middle, and a little more.
    private const float TagsHalf = 5;

    // Milliseconds in which further soldiers come out of their tents.
    private const int CrowdFade = 300;

    private readonly ETroopFormationType _type;
    private readonly TroopLines _lines;
    private Trooper? _commander,
        _subCommander,
        _bannerMan,
        _baggage;

    // How it fights: before a city, or in the open field.
    private Besiegers? _siege;
    private Melee? _melee;
    private bool _isAttack,
        _isAtCamp;

    // How large the beast is that it hunts; 0 for none.
    private float _beast;
    private int _post,
        _side;

    public TroopAppearanceBattle(ITroopDataProvider provider, ETroopFormationType type)
        : base(provider)
    {
        _type = type;
        _lines = new TroopLines(this);
    }

    private bool Marches => !_isAttack && !_isAtCamp;

    /// <summary>When all of them stand in their ranks after a fight.</summary>
    public double FormedUpAt { get; private set; }

    private static TroopFormationRules Rules => TroopResource.Instance.Formations;

    private static bool IsInStage => AdventureFieldStateMachine.Current is not null;

    /// <summary>Monsters, and no army.</summary>
    internal bool IsBand => Provider.GetObjectType() == EFieldObjectType.NPC;

    private bool IsBandOfStage => IsInStage && IsBand;

    /// <summary>By how much larger than on the map its men are.</summary>
    internal float Stature =>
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
        _lines.Form(Rules.CreateTroopersData(_type, soldiers), soldiers);
        _lines.Muster(FindCrowd(), _commander, fadeIn);
        ApplyTrooperLocalPosition(immediate: true);
    }

    public override void OnLodChanged(ELevelOfDetail level)
    {
        if (_lines.Muster(FindCrowd(), _commander, null))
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
        _lines.ShowAll();
        if (battle)
            foreach (var trooper in AllTroopers)
                trooper.March.IsBeaten = false;
        // The rest of a band leaps up from behind those who sit around the fire: while they faded in, all were seen as a pale heap.
        _lines.Muster(FindCrowd(), _commander, immediate || battle && IsBand ? null : CrowdFade);
        ApplyTrooperLocalPosition(immediate);
    }

    /// <summary>Until it fights or camps it shows no more soldiers. To be called before it is seen.</summary>
    public void ShowFew(int most)
    {
        _lines.ShowFew(most);
        ApplyTrooperLocalPosition(immediate: true);
    }

    /// <summary>
    /// Its soldiers are those who stood for them in another army, and wait there until they fall in as it marches on. Who leads them comes out from
    /// behind who leads that one.
    /// </summary>
    public void ComeOutOf(TroopAppearanceBattle other, float secondsBehind)
    {
        ComeOut(Vector2.Zero, secondsBehind);
        foreach (var trooper in AllTroopers)
        {
            var isSoldier = trooper.Kind is not null;
            var man = TakeNearest([.. isSoldier ? other._lines.Figures : other.AllTroopers], trooper);
            trooper.StartFrom(PlaceOf(man) + (isSoldier ? Vector2.Zero : TrooperExit.BehindHim));
            if (!isSoldier)
                continue;
            trooper.StandAs(man);
            trooper.FadeIn(0);
            other._lines.GiveUp(man);
        }
        if (!other._isAttack)
            other.ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>
    /// Its men stand where others of their kind did, and form up from then on. For whom there was none is not shown, and who is left over goes behind
    /// the nearest one.
    /// </summary>
    public void TakePlaces(List<Trooper> others, double from)
    {
        var leaders = AllTroopers.Count - SoldiersShown;
        ShowFew(Math.Max(0, others.Count - leaders));
        from = Math.Max(from, GameClock.Time);
        FormedUpAt = from + FormUpSeconds;
        List<Trooper> replaced = [];
        foreach (var trooper in AllTroopers)
        {
            if (others.Count == 0 || trooper == _baggage)
            {
                trooper.TakePlace(trooper.Goal * Throng, from, null);
                trooper.FadeIn(CrowdFade, (float)(from - GameClock.Time));
                continue;
            }
            var other = TakeNearest(others, trooper);
            replaced.Add(other);
            trooper.TakePlace(PlaceOf(other), from, other);
            trooper.FadeIn(0);
        }
        foreach (var other in others)
            other.Exit.HideBehind(replaced.MinBy(one => Vector2.DistanceSquared(PlaceOf(one), PlaceOf(other)))!);
    }

    /// <summary>
    /// In a fight it stands before a city's wall, or both front ones, as many units of the formation wide as one sees it; 0 for an open
    /// field.
    /// </summary>
    public void Storm(float wall, bool takesBoth)
    {
        var isSame = _siege is { Order: var order }
            ? order.TakesBoth == takesBoth && MathF.Abs(wall / order.Wall - 1) < SameWall
            : wall == 0;
        if (isSame)
            return;
        if (wall == 0)
            _siege = null;
        else if (_siege is null)
            _siege = new Besiegers(_lines, new SiegeOrder(wall, takesBoth));
        else
            _siege.Order = new SiegeOrder(wall, takesBoth);
        if (_isAttack)
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>In its last fight it stood before both front walls of a city.</summary>
    public bool HasStormedBothWalls => _siege is { Order.TakesBoth: true };

    /// <summary>He climbs, pushes the ram or waits for that.</summary>
    public bool IsAtWall(Trooper one) => _siege?.Storms(one) == true;

    /// <summary>Its enemy is a beast, so many times as large as that of a nest; with 0 it is none.</summary>
    public void Hunt(float beast)
    {
        if (_beast == beast)
            return;
        _beast = beast;
        if (_isAttack)
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>On the march and in a fight the slots depend on whether the troop looks to the right or to the left.</summary>
    public override void DirectionChanged()
    {
        // The beaten turn where they stand.
        if (_isAttack && Leader is { March.IsBeaten: true })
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

    // Which of the slots beside who leads is farther up the screen: 1 for the right one, -1 for the left one. On a way up or down the
    // screen that bends to and fro nobody changes his side.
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
        _post++;
        Sit(_bannerMan, Camp.FindPost(_post), null, immediate: false);
    }

    private CampOrder Camp => new(isArmys: !IsBand);

    /// <summary>Some of its men are in their tents.</summary>
    internal bool Rests => IsAtCamp(_isAttack);

    private bool IsAtCamp(bool battle) => !battle && !IsSingleMonster && Provider.IsAtCamp();

    public override void UpdateFormation(IReadOnlyList<SoldierData> soldiers)
    {
        if (IsSingleMonster)
            _commander?.ExpectFall();
        var wanted = Rules.SoldierDataToTrooperFormation(_type, soldiers);
        // The last ones fall when their fight is lost.
        if (wanted.Count == 0 && _isAttack)
            return;
        if (_lines.Thin(wanted, soldiers))
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>He has fallen: where he was needed another one takes his place.</summary>
    internal void Replace(Trooper lost)
    {
        if (!_isAttack)
            return;
        if (_siege is not null)
            _siege.FillPost(lost);
        else
            _melee?.CloseGap(lost);
    }

    public override void Rout()
    {
        DropFlag();
        Fall(1);
        base.Rout();
        _lines.Clear();
        _commander = _subCommander = _bannerMan = _baggage = null;
    }

    /// <summary>Its last man is lost: see `TroopLines.Fall`.</summary>
    public void Fall(float part) => _lines.Fall(part);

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

    public override void ChangeCampColor(Color color)
    {
        base.ChangeCampColor(color);
        if (IsBand)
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
        _commander = SpawnTrooper(commander.AnimationKey, fadeIn, leads: !IsSingleMonster);
        if (IsSingleMonster)
        {
            _commander.Owner.LocalScale *= IsRaidBoss ? 1 : MonsterScale;
            return;
        }
        _commander.Owner.LocalScale *= Provider.IsStagesBoss ? BossScale : CommanderScale;
        if (commanders.GetDataNodeByIndex(subCommanderId) is { } sub)
        {
            _subCommander = SpawnTrooper(sub.AnimationKey, fadeIn, leads: true);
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

    protected override bool MayLeap(Trooper trooper) => trooper != _baggage && !_lines.Has(trooper, EUnitAppearance.Siege);

    // Monsters are led by men on foot.
    protected override Joy JoyOf(Trooper trooper) =>
        TroopLines.IsBeast(trooper) ? Joy.Howl
        : _lines.Has(trooper, EUnitAppearance.Cavalry) ? Joy.Rear
        : !IsBand && (trooper == _commander || trooper == _subCommander) ? Joy.Rear
        : Joy.Leap;

    public override (Vector2 Middle, float Radius)? CampGround => _isAtCamp ? CampOrder.Ground : null;

    public override float BreadthOf(Trooper trooper) =>
        trooper == _commander || trooper == _subCommander ? LeadersBreadth
        : trooper == _baggage ? WagonsBreadth
        : base.BreadthOf(trooper);

    private TroopLines.Crowd FindCrowd()
    {
        var kind = Provider.GetObjectType();
        if (IsSingleMonster || Options.Simplification && kind != EFieldObjectType.RallyTroop)
            return TroopLines.Crowd.None;
        // A part of a band sits around its fire; all come to a fight.
        if (kind == EFieldObjectType.NPC && !_isAttack)
            return TroopLines.Crowd.Half;
        // In the adventure five troops stand below each other on one screen, and from high armies would hide the land.
        var isSmall = IsInStage || CameraManager.Instance.CurrentLod > Rules.ExtendedMaxLod;
        return isSmall && kind is (EFieldObjectType.NPC or EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop)
            ? TroopLines.Crowd.Half
            : TroopLines.Crowd.Full;
    }

    /// <summary>Without who leads them.</summary>
    public int SoldiersShown => _lines.Figures.Count();

    /// <summary>The same with all who are not shown at the moment.</summary>
    public int SoldiersStanding => _lines.Standing;

    public override (Trooper? First, Trooper? Last) FindTorchbearers() => _lines.FindTorchbearers();

    private void ApplyTrooperLocalPosition(bool immediate)
    {
        _isAtCamp = IsAtCamp(_isAttack);
        _side = FindSide();
        if (_isAtCamp || _isAttack)
            LeaveMarch(immediate);
        if (_isAtCamp)
        {
            SitAroundFire(immediate);
            return;
        }
        foreach (var trooper in AllTroopers)
            trooper.TakeRole(new TrooperRole { IsInFight = _isAttack });
        // Raid bosses have movements of their own.
        if (_isAttack && IsSingleMonster && !IsRaidBoss && _commander is { } monster)
            Melee.Send(monster);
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
        Front = IsRaidBoss ? Melee.BeastsReach : MonsterReach;
        UpdateTroopSize(IsRaidBoss ? RaidBossSize : 2 * Front);
    }

    private void DrawUp(bool immediate)
    {
        _melee = new Melee(_lines, IsInStage, _beast);
        var looksRight = Turned(Vector2.UnitY, Provider.GetDirectionDegree()).X >= 0;
        var depth = _melee.DrawUp(_commander, _subCommander, _bannerMan, Stature, looksRight, immediate);
        Front = depth / 2;
        UpdateTroopSize(depth);
    }

    private void DrawUpAtWall(Besiegers siege, bool immediate)
    {
        siege.DrawUp(_commander, _subCommander, _bannerMan, immediate);
        Front = SiegeOrder.Middle;
        UpdateTroopSize(2 * SiegeOrder.Middle);
    }

    // The middle of the formation is the troop's place.
    private void FallIn(bool immediate)
    {
        var order = new MarchOrder(IsInStage, IsBandOfStage);
        // A stage's band is no army: its kinds stand together.
        foreach (var (kind, soldiers) in _lines.GroupByKind(asOne: IsBandOfStage))
            order.AddRanks(soldiers, kind);
        var hasBaggage = order.IsLarge && Provider.GetObjectType() is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop;
        if (hasBaggage)
            order.AddBaggage();
        else
            LeaveBaggage(immediate);
        Front = order.Front;
        LeadOn(order, immediate);
        foreach (var (soldiers, slot, rank) in order.Slots)
        {
            var soldier = immediate ? soldiers[0] : FindNearest(soldiers, slot);
            soldiers.Remove(soldier);
            soldier.TakeRank(rank, order.Size, immediate);
            soldier.SetLocalPosition(slot, immediate);
        }
        if (hasBaggage)
            BringBaggage(new Vector2(0, -Front), order.Ranks + 1, immediate);
        UpdateTroopSize(2 * Front);
    }

    private void LeadOn(MarchOrder order, bool immediate)
    {
        var leader = new Vector2(0, Front);
        _commander?.TakeRank(0, order.LeadersSize, immediate);
        _commander?.SetLocalPosition(leader, immediate);
        _subCommander?.TakeRank(0, order.LeadersSize, immediate);
        var second = order.FindSecond(Rules.GetTrooperShiftValue(EFormationUnit.SecondaryCommander), _side);
        _subCommander?.SetLocalPosition(leader + second, immediate);
        _bannerMan?.SetLocalPosition(FindBannersSlot(), immediate);
        _bannerMan?.March.TakeBanner(_commander);
    }

    private Vector2 FindBannersSlot() => new Vector2(0, Front) + MarchOrder.FindBanner(Provider.GetDirectionDegree(), _side, IsInStage);

    private void BringBaggage(Vector2 slot, int rank, bool immediate)
    {
        var isNew = _baggage is null;
        _baggage ??= SpawnTrooper(Baggage, immediate ? null : CrowdFade);
        _baggage.TakeRank(rank, 1, immediate: true);
        _baggage.SetLocalPosition(slot, immediate || isNew);
    }

    private void LeaveMarch(bool immediate)
    {
        LeaveBaggage(immediate);
        foreach (var trooper in AllTroopers)
            trooper.TakeRank(0, 1, immediate);
    }

    private void LeaveBaggage(bool immediate)
    {
        if (_baggage is { } wagon)
            DespawnTrooper(wagon, fadeOut: immediate ? null : CrowdFade);
        _baggage = null;
    }

    // After a fight or a turn nobody crosses the whole army.
    private Trooper FindNearest(List<Trooper> soldiers, Vector2 slot)
    {
        var place = PlaceOf(slot, Provider.GetDirectionDegree(), fights: false);
        return soldiers.MinBy(one => Vector2.DistanceSquared(MathUtil.SwizzleXY(one.Owner.LocalPosition), place))!;
    }

    private void SitAroundFire(bool immediate)
    {
        var camp = Camp;
        Sit(_commander, camp.Chief, Vector2.Zero, immediate);
        Sit(_bannerMan, camp.FindPost(_post), null, immediate);
        var seat = 0;
        foreach (var figure in _lines.Figures.Prepend(_subCommander))
            if (figure is not null)
                Sit(figure, camp.FindSeat(seat++), Vector2.Zero, immediate);
        Front = camp.Size / 2;
        UpdateTroopSize(camp.Size);
    }

    private void Sit(Trooper? figure, Vector2 place, Vector2? watched, bool immediate)
    {
        if (figure is null)
            return;
        figure.TakeRole(new TrooperRole { IsSeated = true, Watched = watched });
        figure.SetLocalPosition(place, immediate);
    }
}
