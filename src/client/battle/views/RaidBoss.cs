using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The view of the raid boss, a dragon. It begins a fight with fire and with its wings; further attacks are drawn by their weights. Blows make it
/// start, and when its enemies are gone it settles down. Its health is shown while the player looks at it.
/// </summary>
public sealed partial class RaidBoss : MonsterTroop
{
    // So many times as large as the dragon of a nest the kingdom's is.
    private const float KingdomsSize = 1.6f;

    // In units of the formation: its paws reach so far below its place, its losses rise behind its wings, above its tail, and half of the ground
    // where it lives.
    private const float BelowPlace = 1.4f;
    private const float HalfLair = 14;
    private static readonly Vector2 AboveTail = new(9.5f, 6.5f);

    // Half its width, and its height to the tips of its wings.
    private static readonly Vector2 BodySize = new(9, 12);

    // Between two attacks, before the first one, and from one start to the next.
    private const float LeastRest = 0.05f;
    private const float LongestRest = 0.2f;
    private const float MeetingSeconds = 0.15f;
    private const float WinceSeconds = 0.9f;

    // It is drawn while so much of the map around it is in view.
    private const float ViewMargin = 40;

    // Fights are short.
    private static readonly AnimationType[] Opening = [AnimationType.SpecialAttack1, AnimationType.SpecialAttack4];

    private DragonBody? _body;
    private AnimationType _act = AnimationType.Idle;
    private double _restsUntil,
        _mayWinceAt;
    private bool _hasFought;
    private int _attacks;
    private AnimationType _lastAttack;

    private FieldObjectRaidBoss? Boss => FieldObjectData as FieldObjectRaidBoss;

    // None is left once its last man has fallen.
    private BattleTroop? Enemy =>
        TroopObjectData is { IsInBattle: true } boss
        && FieldObjectManager.Instance.GetFieldObject(boss.BattleTargetObjectId) is BattleTroop { IsBroken: false } enemy
            ? enemy
            : null;

    protected override bool IsRooted => true;

    /// <summary>Its first attack in this fight, or in the last one, has come to its enemy.</summary>
    public bool HasStruck { get; private set; }

    /// <summary>How much larger than troops a boss of this kind is.</summary>
    public static float SizeOf(FieldObjectCommon? boss) => boss is FieldObjectRaidBoss ? KingdomsSize : 1;

    protected override float Size => base.Size * SizeOf(FieldObjectData);

    public override Vector2 BattleTop => AboveTail * new Vector2(BattleSide, 1) * Size;

    protected override Vector2 Reach => new(HalfLair * Size, base.Reach.Y + BelowPlace * Size);

    /// <summary>What it covers of the map.</summary>
    public Area Body
    {
        get
        {
            var (place, half) = (MathUtil.SwizzleXY(Model.Position), BodySize * Size);
            return new Area(place.X - half.X, place.Y, 2 * half.X, half.Y);
        }
    }

    protected override Area? FindStand(Lens lens) => FightCover.OnScreen(lens, Body);

    /// <summary>It fells the trees below all of its body.</summary>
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

    /// <summary>`draw` runs from 1 to the sum of the weights. Without any the attack is the plain one.</summary>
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
            // Before it is seen, or it would turn round first.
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

    // No beast plants a flag.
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
        // Its figure has fallen.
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
            // What it has begun it ends.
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
            (_restsUntil, HasStruck) = (GameClock.Time + MeetingSeconds, false);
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

    // None twice in a row.
    private AnimationType Draw()
    {
        int[] weights = [.. Boss?.RaidBossNode?.AttackAnimationList.Select(static attack => attack.Prob) ?? []];
        var last = _lastAttack - AnimationType.SpecialAttack1;
        if (last >= 0 && last < weights.Length)
            weights[last] = 0;
        return ChooseAttack(weights, 1 + Chance.Below(Math.Max(1, weights.Sum())));
    }
}
