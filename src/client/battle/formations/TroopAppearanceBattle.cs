using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A troop that can fight: the leader, the second commander and the banner, and behind them lines of soldiers that thin out with the
/// losses. In a fight the soldiers stand before their leaders. Monsters in their camp sit around the fire. Lengths are in formation units.
/// </summary>
public sealed class TroopAppearanceBattle : TroopAppearance
{
    // A giant's figure is enlarged by this factor, but the raid boss's is not.
    private const float GiantScale = 3.6f;

    // From a giant's middle to its front.
    private const float GiantReach = 4;

    // The diameter of the area in which a touch selects the raid boss.
    private const float RaidBossSize = 19;

    // The figures of leaders are enlarged by these factors.
    private const float CommanderScale = 1.28f;
    private const float SecondScale = 1.12f;
    private const float StageBossScale = 2;

    // The camera's zoom changes the width of a city's wall in small steps. The army before the wall moves its figures only if the width has
    // changed by at least this part of it.
    private const float SameWallPart = 0.06f;

    // An army marches up or down the screen while the sine of the angle between its direction and the vertical is below this.
    private const float UprightSine = 0.4f;

    // In the adventure few figures stand for an army. They are drawn larger, by these factors.
    private const float StageMonsterScale = 1.3f;
    private const float StageArmyScale = 1.14f;

    // How long an army takes after a fight to get back into its marching order, in seconds. After an attack on both front walls of a city
    // the way is longer.
    private const float FormUpSeconds = 1.7f;
    private const float FormUpFromBothWallsSeconds = 2.3f;

    // The drawing of the wagon behind a large army.
    private const string Baggage = "carriage";

    // Widths of the ground below a figure.
    private const float LeaderBreadth = 3.2f;
    private const float WagonBreadth = 4.4f;

    // Half the width of the name tag below the troop, with a little room.
    private const float TagHalfWidth = 5;

    // Milliseconds in which figures fade in or out when the troop shows more or fewer of its soldiers, for example when it leaves its camp.
    private const int CrowdFadeMilliseconds = 300;

    private readonly ETroopFormationType _type;
    private readonly TroopLines _lines;
    private Trooper? _commander,
        _subCommander,
        _bannerMan,
        _baggage;

    // How the army storms a city. Stays after the fight, until the next one; null if the last fight was elsewhere.
    private Besiegers? _siege;

    private Melee? _melee;
    private bool _isAttack,
        _isAtCamp;

    // The size of the dragon or giant that the army attacks, 1 for the dragon of a nest; 0 when it attacks neither.
    private float _beastSize;

    private int _post,
        _side;

    public TroopAppearanceBattle(ITroopDataProvider provider, ETroopFormationType type)
        : base(provider)
    {
        _type = type;
        _lines = new TroopLines(this);
    }

    private bool Marches => !_isAttack && !_isAtCamp;

    /// <summary>The time at which all figures stand in their ranks after a fight.</summary>
    public double FormedUpAt { get; private set; }

    private static TroopFormationRules Rules => TroopResource.Instance.Formations;

    private static bool IsInStage => AdventureFieldStateMachine.Current is not null;

    /// <summary>Whether the troop is a band of monsters, not a player's army.</summary>
    internal bool IsBand => Provider.GetObjectType() == EFieldObjectType.NPC;

    private bool IsBandOfStage => IsInStage && IsBand;

    /// <summary>The size of the soldiers' figures, as a multiple of their usual size on the map.</summary>
    internal float Stature =>
        IsBandOfStage ? StageMonsterScale
        : IsInStage ? StageArmyScale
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
        // Figures that celebrate have left their slots, so they must go back even when the formation stays the same.
        if (_isAttack == battle && _isAtCamp == IsAtCamp(battle) && CurrentAnimation != AnimationType.Salute)
            return;
        if (_isAttack && !battle && !immediate)
            FormedUpAt = GameClock.Time + (HasStormedBothWalls ? FormUpFromBothWallsSeconds : FormUpSeconds);
        _isAttack = battle;
        _lines.ShowAll();
        if (battle)
            foreach (var trooper in AllTroopers)
                trooper.March.IsBeaten = false;
        // When monsters leave their campfire for a fight, those that were hidden appear at once. Many figures that fade in close together
        // would look like a pale heap.
        _lines.Muster(FindCrowd(), _commander, immediate || battle && IsBand ? null : CrowdFadeMilliseconds);
        ApplyTrooperLocalPosition(immediate);
    }

    /// <summary>Shows at most this many soldiers until the troop fights or camps. Call it before the troop is seen.</summary>
    public void ShowFew(int most)
    {
        _lines.ShowFew(most);
        ApplyTrooperLocalPosition(immediate: true);
    }

    /// <summary>
    /// Takes over figures of another army as its own soldiers. They wait where they stand, and take their slots as this army marches on.
    /// Its leaders come out from behind those of the other army.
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
    /// Puts the figures where those of another army stand, each in place of one of its kind. They form up from the time `from` on. Soldiers
    /// without such a place are not shown. The other army's spare figures disappear behind the nearest figure of this one.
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
                trooper.FadeIn(CrowdFadeMilliseconds, (float)(from - GameClock.Time));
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
    /// Sets the city's wall before which the army stands in a fight. `wall` is its width as seen on the screen, in formation units, or 0 on
    /// an open field. With `takesBoth`, the army attacks both front walls.
    /// </summary>
    public void Storm(float wall, bool takesBoth)
    {
        var isSame = _siege is { Order: var order }
            ? order.TakesBoth == takesBoth && MathF.Abs(wall / order.Wall - 1) < SameWallPart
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

    /// <summary>Whether the army stood before both front walls of a city in its last fight.</summary>
    public bool HasStormedBothWalls => _siege is { Order.TakesBoth: true };

    /// <summary>Whether a figure climbs the wall, pushes the ram or waits for its turn to do so.</summary>
    public bool IsAtWall(Trooper one) => _siege?.Storms(one) == true;

    /// <summary>Sets the size of the dragon or giant that the army attacks: 1 for the dragon of a nest, 0 for other enemies.</summary>
    public void Hunt(float beast)
    {
        if (_beastSize == beast)
            return;
        _beastSize = beast;
        if (_isAttack)
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>
    /// Called when the troop has turned. On the march and in a fight, the slots depend on whether the troop looks to the right or to the
    /// left.
    /// </summary>
    public override void DirectionChanged()
    {
        // Figures of a beaten army turn where they stand.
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

    // Returns the side of the leader that is farther up the screen: 1 for his right, -1 for his left. While the troop marches nearly
    // straight up or down, it keeps the side that it had. Otherwise figures would change sides again and again on a winding way.
    private int FindSide()
    {
        var aside = Turned(Vector2.UnitY, Provider.GetDirectionDegree()).X;
        if (_side != 0 && MathF.Abs(aside) < UprightSine)
            return _side;
        return aside > 0 ? -1 : 1;
    }

    /// <summary>Sends the camp's guard to the other side of the camp.</summary>
    public void ChangePost()
    {
        if (!_isAtCamp)
            return;
        _post++;
        Sit(_bannerMan, Camp.FindPost(_post), null, immediate: false);
    }

    private CampOrder Camp => new(isArmys: !IsBand);

    /// <summary>Whether the troop camps, with some of its soldiers in their tents.</summary>
    internal bool Rests => IsAtCamp(_isAttack);

    private bool IsAtCamp(bool battle) => !battle && !IsSingleMonster && Provider.IsAtCamp();

    public override void UpdateFormation(IReadOnlyList<SoldierData> soldiers)
    {
        if (IsSingleMonster)
            _commander?.ExpectFall();
        var wanted = Rules.SoldierDataToTrooperFormation(_type, soldiers);
        // In a fight, the last figures stay until the fight is lost.
        if (wanted.Count == 0 && _isAttack)
            return;
        if (_lines.Thin(wanted, soldiers))
            ApplyTrooperLocalPosition(immediate: false);
    }

    /// <summary>
    /// Called when a figure has fallen. If it stood in the first rank of a fight, or had a task at a city's wall, another figure takes its
    /// place.
    /// </summary>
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

    /// <summary>Lets this part of the soldiers' figures fall or flee: see `TroopLines.Fall`.</summary>
    public void Fall(float part) => _lines.Fall(part);

    /// <summary>Lets all soldiers fall or flee, and lets the leaders stumble before they go home.</summary>
    public void Break()
    {
        DropFlag();
        Fall(1);
        _lines.Clear();
        Stumble();
    }

    // Lets the bearer of the banner fall, and the banner beside him.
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
            _commander.Owner.LocalScale *= IsRaidBoss ? 1 : GiantScale;
            return;
        }
        _commander.Owner.LocalScale *= Provider.IsStagesBoss ? StageBossScale : CommanderScale;
        if (commanders.GetDataNodeByIndex(subCommanderId) is { } sub)
        {
            _subCommander = SpawnTrooper(sub.AnimationKey, fadeIn, leads: true);
            _subCommander.Owner.LocalScale *= SecondScale;
        }
        if (Provider.GetBannerManAnimationKey() is { Length: > 0 } banner)
            _bannerMan = SpawnTrooper(banner, fadeIn);
    }

    public override float Foot => Marches ? FindFootOverTag() - TroopRing.Room : base.Foot;

    // Returns the lowest point of the figures right above the troop's name tag. Figures to the left or right of the tag do not count: in a
    // column that marches at a slant, they may stand much farther down.
    private float FindFootOverTag()
    {
        var lowest = 0f;
        foreach (var trooper in AllTroopers)
            if (MathF.Abs(trooper.Goal.X) < TagHalfWidth)
                lowest = MathF.Min(lowest, trooper.Goal.Y);
        return lowest;
    }

    protected override bool MayLeap(Trooper trooper) => trooper != _baggage && !_lines.Has(trooper, EUnitAppearance.Siege);

    // When an army celebrates a victory, horses rear up under their riders. A player's leaders ride as well, but the leaders of monsters
    // are on foot.
    protected override Joy JoyOf(Trooper trooper) =>
        TroopLines.IsBeast(trooper) ? Joy.Howl
        : _lines.Has(trooper, EUnitAppearance.Cavalry) ? Joy.Rear
        : !IsBand && (trooper == _commander || trooper == _subCommander) ? Joy.Rear
        : Joy.Leap;

    public override (Vector2 Middle, float Radius)? CampGround => _isAtCamp ? CampOrder.Ground : null;

    public override float BreadthOf(Trooper trooper) =>
        trooper == _commander || trooper == _subCommander ? LeaderBreadth
        : trooper == _baggage ? WagonBreadth
        : base.BreadthOf(trooper);

    private TroopLines.Crowd FindCrowd()
    {
        var kind = Provider.GetObjectType();
        if (IsSingleMonster || Options.Simplification && kind != EFieldObjectType.RallyTroop)
            return TroopLines.Crowd.None;
        // At most half of a band's monsters are shown until it fights.
        if (kind == EFieldObjectType.NPC && !_isAttack)
            return TroopLines.Crowd.Half;
        // Half of the figures are shown in the adventure, where five troops share the height of the screen, and from far away, where armies
        // would hide the land.
        var isSmall = IsInStage || CameraManager.Instance.CurrentLod > Rules.ExtendedMaxLod;
        return isSmall && kind is (EFieldObjectType.NPC or EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop)
            ? TroopLines.Crowd.Half
            : TroopLines.Crowd.Full;
    }

    /// <summary>The number of soldiers' figures that are shown now.</summary>
    public int SoldiersShown => _lines.Figures.Count();

    /// <summary>The number of soldiers' figures, with those that are not shown now.</summary>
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
        // A giant leaps at its enemies. The raid boss has attacks of its own instead.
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

    // Puts the giant in the troop's middle. It is the only figure, however many soldiers the troop has.
    private void StandAlone(bool immediate)
    {
        _commander?.SetLocalPosition(Vector2.Zero, immediate);
        Front = IsRaidBoss ? Melee.BeastsReach : GiantReach;
        UpdateTroopSize(IsRaidBoss ? RaidBossSize : 2 * Front);
    }

    private void DrawUp(bool immediate)
    {
        _melee = new Melee(_lines, IsInStage, _beastSize);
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

    // Forms the ranks for a march. Their middle is the troop's position.
    private void FallIn(bool immediate)
    {
        var order = new MarchOrder(IsInStage, IsBandOfStage);
        // In the adventure, monsters of all kinds march as if they were of one kind.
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
        _baggage ??= SpawnTrooper(Baggage, immediate ? null : CrowdFadeMilliseconds);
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
            DespawnTrooper(wagon, fadeOut: immediate ? null : CrowdFadeMilliseconds);
        _baggage = null;
    }

    // Returns the soldier nearest to the slot, so that none crosses the whole army after a fight or a turn.
    private Trooper FindNearest(List<Trooper> soldiers, Vector2 slot)
    {
        var place = PlaceOf(slot, Provider.GetDirectionDegree(), fights: false);
        return soldiers.MinBy(one => Vector2.DistanceSquared(MathUtil.SwizzleXY(one.Owner.LocalPosition), place))!;
    }

    private void SitAroundFire(bool immediate)
    {
        var camp = Camp;
        Sit(_commander, camp.LeaderSlot, Vector2.Zero, immediate);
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
