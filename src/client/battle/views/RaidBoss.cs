using System.Numerics;

namespace Verdanth;

/// <summary>
/// The view of a dragon: the raid boss, or the monster of a dragon's nest. In a fight it first attacks with fire and then with its wings.
/// After that the raid boss chooses its attacks at random, by their weights, and a nest's dragon only breathes fire. The raid boss's health
/// shows while the player looks at it.
/// </summary>
public sealed partial class RaidBoss : MonsterTroop
{
    // How many times as large as a nest's dragon the raid boss is.
    private const float RaidBossSize = 1.6f;

    // How far below the dragon's position its paws reach, in formation units.
    private const float BelowPlace = 1.4f;

    // Half the width of the ground where the dragon lives, in formation units.
    private const float HalfLair = 14;

    // From the dragon's position to where the numbers of its losses begin: behind its wings and above its tail, in formation units.
    private static readonly Vector2 AboveTail = new(9.5f, 6.5f);

    // Half the dragon's width, and its height up to the tips of its wings, in formation units.
    private static readonly Vector2 BodySize = new(9, 12);

    // Seconds between two attacks.
    private const float LeastRest = 0.05f;
    private const float LongestRest = 0.2f;

    // Seconds from the beginning of a fight to the first attack.
    private const float SecondsToFirstAttack = 0.15f;

    // The least number of seconds from one wince of the dragon to the next.
    private const float WinceSeconds = 0.9f;

    // The dragon's body is drawn up to this far outside the camera's view, in map units.
    private const float ViewMargin = 40;

    // The first attacks of each fight: fire, and then wings. They are not chosen at random, since a short fight might then end without
    // them.
    private static readonly AnimationType[] Opening = [AnimationType.SpecialAttack1, AnimationType.SpecialAttack4];

    private DragonBody? _body;
    private AnimationType _act = AnimationType.Idle;
    private double _restsUntil,
        _mayWinceAt;
    private bool _hasFought;
    private int _attacks;
    private AnimationType _lastAttack;

    private FieldObjectRaidBoss? Boss => FieldObjectData as FieldObjectRaidBoss;

    // The army that the dragon fights. Null without one, and once the army's last soldier has fallen.
    private BattleTroop? Enemy =>
        TroopObjectData is { IsInBattle: true } boss
        && FieldObjectManager.Instance.GetFieldObject(boss.BattleTargetObjectId) is BattleTroop { IsBroken: false } enemy
            ? enemy
            : null;

    protected override bool IsRooted => true;

    /// <summary>
    /// Whether the first attack of this fight has reached the enemy. Stays true after the fight, until the next one begins.
    /// </summary>
    public bool HasStruck { get; private set; }

    /// <summary>Returns how many times as large as usual this boss is.</summary>
    public static float SizeOf(FieldObjectCommon? boss) => boss is FieldObjectRaidBoss ? RaidBossSize : 1;

    protected override float Size => base.Size * SizeOf(FieldObjectData);

    public override Vector2 BattleTop => AboveTail * new Vector2(BattleSide, 1) * Size;

    protected override Vector2 Reach => new(HalfLair * Size, base.Reach.Y + BelowPlace * Size);

    /// <summary>The part of the map that the dragon's body covers.</summary>
    public Area Body
    {
        get
        {
            var (place, half) = (MathUtil.SwizzleXY(Model.Position), BodySize * Size);
            return new Area(place.X - half.X, place.Y, 2 * half.X, half.Y);
        }
    }

    protected override Area? FindStand(Lens lens) => FightCover.OnScreen(lens, Body);

    /// <summary>Returns the ground below the dragon's whole body, where a fight fells the trees. Null outside of fights.</summary>
    public override Glade? FindGlade() =>
        IsFighting ? Glade.OfBeast(MathUtil.SwizzleXY(Model.Position), BodySize.X * Size) with { IsFelled = true } : null;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        data.OnBattleChanged.Listen(Use, _ => Wince());
    }

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        IndicatorManager.Instance.HideTroopRaidBossHP(Boss);
        base.Deinitialize(reason);
    }

    protected override void Fall()
    {
        base.Fall();
        if (_body is { } body)
            Live(body);
    }

    /// <summary>
    /// Returns the attack for the random number `draw`, which is from 1 to the sum of the weights. Without weights it is the plain attack.
    /// </summary>
    public static AnimationType ChooseAttack(IReadOnlyList<int> weights, int draw)
    {
        for (var place = 0; place < weights.Count; place++)
        {
            draw -= weights[place];
            if (draw <= 0 && weights[place] > 0)
                return AnimationType.SpecialAttack1 + Math.Min(place, 3);
        }
        return AnimationType.Attack;
    }

    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        Lair.Owner.Active = HasLair;
        base.CreateAppearance(troop, until);
        _body = ObjectPool.Take("DragonBody", Model, shown: false)?.Find<DragonBody>();
        if (_body is { } shown)
        {
            // Set before the dragon appears, or the dragon would first be seen turning round.
            shown.LooksLeft = LooksLeft;
            TakePlace(shown);
        }
        (_act, _hasFought, HasStruck, _attacks, _restsUntil, _mayWinceAt) = (AnimationType.Idle, false, false, 0, 0, 0);
        until.OnEnd(() =>
        {
            if (_body is { IsDead: false } body)
                ObjectPool.Keep(body.Owner);
            (_body, _aloft) = (null, 0);
        });
    }

    // A dragon plants no flag after a victory.
    protected override void Cheer() { }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_body is { } body)
            Live(body);
        if (IsDeinitializing || GameStarter.GameWillExit || Boss is not { RaidBossNode: { } row } boss)
            return;
        var isNear = boss.IsLookedAt && CameraManager.Instance.CurrentLod < FieldObjectResource.Instance.RaidBossHpHideLOD;
        if (isNear && UISceneManager.Instance.CurrentUIScene is UIHUD)
            IndicatorManager.Instance.ShowTroopRaidBossHP(boss);
        else
            IndicatorManager.Instance.HideTroopRaidBossHP(boss);
    }

    private void Live(DragonBody body)
    {
        // The dragon is beaten: its figure has been removed.
        if (TroopAppearance is not { AllTroopers.Count: > 0 })
        {
            _body = null;
            if (!body.Owner.Active)
                Appear(body);
            body.Fall(FieldObjectManager.Instance.CurrentFieldChangeFieldObjectData?.Parents.Get(FieldTransform.EFlag.OtherTrooper)?.Owner);
            return;
        }
        body.IsSeen = CameraManager.Instance.ViewBox2D.Grown(ViewMargin).Contains(MathUtil.SwizzleXY(Model.Position));
        if (Fly(body))
            return;
        body.LooksLeft = LooksLeft;
        var enemy = Enemy;
        body.IsRoused = enemy is not null;
        var isOver = body.ActsFor >= DragonActs.SecondsOf(_act);
        if (enemy is null)
        {
            // The dragon ends the attack that it has begun, even without an enemy.
            if (_hasFought && !isOver)
            {
                Strike(body, null);
                return;
            }
            if (_hasFought)
                Begin(body, AnimationType.Salute);
            else if (_act != AnimationType.Idle && isOver)
                Begin(body, AnimationType.Idle);
            (_hasFought, _attacks) = (false, 0);
            return;
        }
        if (!_hasFought)
            (_restsUntil, HasStruck) = (GameClock.Time + SecondsToFirstAttack, false);
        _hasFought = true;
        if (_act is AnimationType.Idle or AnimationType.Salute)
        {
            if (GameClock.Time >= _restsUntil)
                Attack(body, enemy);
            return;
        }
        Strike(body, enemy.TroopAppearance);
        if (!isOver)
            return;
        _restsUntil = GameClock.Time + Chance.Between(LeastRest, LongestRest);
        Begin(body, AnimationType.Idle);
    }

    private void Begin(DragonBody body, AnimationType act)
    {
        _act = act;
        body.Begin(act);
        _strikes = 0;
        _flame = default;
        _burnt.Clear();
    }

    private void Wince()
    {
        if (_body is not { } body || Enemy is null || !HasComeUp || GameClock.Time < _mayWinceAt)
            return;
        _mayWinceAt = GameClock.Time + WinceSeconds;
        body.Wince();
    }

    private void Attack(DragonBody body, BattleTroop enemy)
    {
        _lastAttack = _attacks < Opening.Length ? Opening[_attacks] : Draw();
        _attacks++;
        Begin(body, _lastAttack);
        if (_lastAttack is AnimationType.Attack or AnimationType.SpecialAttack1 && enemy.TroopAppearance is { } men)
            LetLeadersEvade(men);
    }

    // Chooses the next attack at random, but never the same one twice in a row. A nest's dragon has no weights, so its attack is always the
    // plain one.
    private AnimationType Draw()
    {
        int[] weights = [.. Boss?.RaidBossNode?.AttackAnimationList.Select(static attack => attack.Prob) ?? []];
        var last = _lastAttack - AnimationType.SpecialAttack1;
        if (last >= 0 && last < weights.Length)
            weights[last] = 0;
        return ChooseAttack(weights, 1 + Chance.Below(Math.Max(1, weights.Sum())));
    }
}
