using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// One figure of a troop. Its appearance gives it a slot; it runs there by itself, turns step by step, and throws the particles of what it
/// does. Places are relative to the troop, in units of the formation.
/// </summary>
public sealed class Trooper : Figure, IPooled
{
    // Units a second: of a twin who steps out of the one it copies, and the least of anybody.
    private const float TwinSpeed = 5,
        LeastSpeed = 4;

    // Farther from its slot than this, a figure hurries.
    private const float FarAway = 8;

    private const float FallSeconds = 0.9f,
        FallDegrees = 80;

    // By AnimationType.
    private static readonly string[] Actions = ["walk", "strike", "idle", "salute", "strike", "strike", "strike", "strike"];

    private readonly TweenSlot _fade = new(),
        _attack = new();
    private readonly ConditionNode?[] _particles = new ConditionNode?[Actions.Length];
    private ITroopDataProvider? _provider;
    private string _soldierId = "";
    private Vector2 _place,
        _target,
        _way;
    private bool _isUnderWay,
        _isTwin;
    private int _facing = -1;
    private AnimationType _reserved = AnimationType.Idle;
    private double _clipEndsAt;
    private int _clipsPlayed;

    /// <summary>Its slot before the troop's turn: x to the right, y ahead.</summary>
    public Vector2 LocalPosition { get; private set; }

    /// <summary>Its slot does not turn with the troop.</summary>
    public bool IsSeated { get; set; }

    /// <summary>It fights among others, close to them.</summary>
    public bool IsInCrowd { get; set; }

    /// <summary>While it stands it looks there, and not where the troop does.</summary>
    public Vector2? Watched { get; set; }

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    public bool IsUnderWay => _isUnderWay;

    /// <summary>Where it stands or is on its way to, from the troop's middle.</summary>
    public Vector2 Goal => _target;

    /// <summary>Where `UnitUpdater` lists it; -1 when it does not.</summary>
    internal int UpdaterIndex { get; set; } = -1;

    /// <summary>Joins a troop. With a soldier's id it throws the particles of that kind.</summary>
    public void Initialize(ITroopDataProvider provider, string animationKey, string soldierId = "")
    {
        _provider = provider;
        Who = animationKey;
        Pace = Chance.Between(0.95f, 1.05f);
        KeepsStep = provider.GetObjectType() is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop;
        SetSoldierId(soldierId);
        UnitUpdater.Instance.InsertTrooperUpdater(this);
    }

    /// <summary>Joins a troop as the twin of one of its figures, on that one's place.</summary>
    public void CloneData(ITroopDataProvider provider, Trooper other)
    {
        Initialize(provider, other.Who, other._soldierId);
        _isTwin = true;
        _reserved = other._reserved;
        LocalPosition = other.LocalPosition;
        _target = other._place;
        UpdatePositionImmediate();
        Play(other.CurrentAnimation, other._facing >= 0 ? other._facing : GetWantedFacing());
    }

    public void SetLocalPosition(Vector2 slot, bool immediate)
    {
        LocalPosition = slot;
        _target = IsSeated ? slot : TroopAppearance.PlaceOf(slot, _provider?.GetDirectionDegree() ?? 0, IsInCrowd);
        if (immediate)
        {
            UpdatePositionImmediate();
            return;
        }
        _isUnderWay = !Geometry.Same(_target, _place);
        if (_isUnderWay && UpdaterIndex >= 0)
            UnitUpdater.Instance.SetUnderWay(this);
    }

    /// <summary>Runs to its slot from there, as seen from the troop's middle.</summary>
    public void StartFrom(Vector2 place)
    {
        MoveTo(place);
        SetLocalPosition(LocalPosition, immediate: false);
    }

    public void UpdatePositionImmediate()
    {
        _isUnderWay = false;
        MoveTo(_target);
    }

    public void UpdatePosition(float seconds)
    {
        if (!_isUnderWay || Book.IsPaused)
            return;
        var distance = Vector2.Distance(_place, _target);
        var speed = _isTwin ? TwinSpeed : MathF.Max(LeastSpeed, _provider!.GetSpeed());
        var step = speed * seconds * (distance > FarAway ? MathF.Sqrt(distance) : 1);
        if (distance <= step)
        {
            _isTwin = false;
            UpdatePositionImmediate();
            return;
        }
        _way = (_target - _place) / distance;
        MoveTo(_place + _way * step);
    }

    /// <summary>Turns by one of the eight facings, and takes up the reserved animation once it has reached its slot.</summary>
    public void UpdateDirection(double now)
    {
        if (Book.IsPaused)
            return;
        var animation = _isUnderWay ? AnimationType.Move : _reserved;
        var wanted = GetWantedFacing();
        var facing = _facing < 0 ? wanted : TroopAppearance.GetInterpolatedIndex(_facing, wanted);
        if (facing != _facing || animation != CurrentAnimation)
            Play(animation, facing);
        else if (now >= _clipEndsAt)
            EndClip(now);
    }

    public void SetAnimationForce(AnimationType animation)
    {
        _reserved = animation;
        Play(animation, GetWantedFacing());
    }

    public void SetAnimationInterpolation(AnimationType animation) => _reserved = animation;

    public void SetPauseAnim(bool isPause) => Book.IsPaused = isPause;

    public void ChangeCampColor(Color color) => Sprite.Banner = color;

    public void CommanderLevelup(bool isSubCommander) =>
        ShowParticle(FindParticle(isSubCommander ? "Troop_LevelUp_SubCommander" : "Troop_LevelUp_Commander"), 0);

    public void FadeIn(int milliseconds) => Fade(0, 1, milliseconds / 1000f);

    /// <summary>Stays behind where it stands, fades and goes back to its pool.</summary>
    public void FadeOut(int milliseconds)
    {
        LeaveTroop();
        Fade(Sprite.Alpha, 0, milliseconds / 1000f).OnEnd(Keep);
    }

    /// <summary>Falls over backwards, lies for a moment and goes back to its pool.</summary>
    public void Dead()
    {
        ShowParticle(FindParticle("Trooper_Common_Dead"), 0);
        LeaveTroop();
        SetPauseAnim(true);
        var degrees = Sprite.Mirror ? -FallDegrees : FallDegrees;
        _fade.Start(() => Tween.Float(Use, static () => 0, Fall, 1, FallSeconds).Ease(Ease.Linear).OnEnd(Keep));

        void Fall(float part)
        {
            Owner.LocalAngles = new Vector3(0, 0, degrees * MathF.Min(1, part * 5));
            Sprite.Alpha = MathF.Min(1, 2 - 2 * part);
        }
    }

    public void OnReused() { }

    public void OnReturn()
    {
        LetGo();
        SetSoldierId("");
        SetPauseAnim(false);
        Book.Close();
        Sprite.Alpha = 1;
        _place = _target = _way = LocalPosition = default;
        _isUnderWay = _isTwin = false;
        IsSeated = false;
        Watched = null;
        _reserved = CurrentAnimation = AnimationType.Idle;
        _facing = -1;
    }

    protected override void OnDestroyed() => LetGo();

    private void MoveTo(Vector2 place)
    {
        _place = place;
        Owner.LocalPosition = new Vector3(place, 0);
    }

    // While the troop stands, a figure that changes its slot looks where it runs.
    private int GetWantedFacing()
    {
        if (_provider is null || _provider.FixedDirection())
            return 0;
        if (!_isUnderWay && Watched is { } watched)
            return TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(_place, watched));
        var runsAlone = _isUnderWay && !_isTwin && _way != Vector2.Zero && !_provider.IsTroopMove();
        return TroopAppearance.DegreeToDirectionIndex(runsAlone ? MathUtil.GetDegree(Vector2.Zero, _way) : _provider.GetDirectionDegree());
    }

    private void Play(AnimationType animation, int facing)
    {
        CurrentAnimation = animation;
        _facing = facing;
        Show(Actions[(int)animation], facing, animation >= AnimationType.SpecialAttack1 ? SpecialAttack.PictureSeconds : null);
        _clipsPlayed = 0;
        _clipEndsAt = GameClock.Time + ClipSeconds * Chance.Between(0.5f, 1f);
        MoveBy(animation);
    }

    // A special attack carries the figure away from its place and back.
    private void MoveBy(AnimationType attack)
    {
        _attack.Kill();
        MoveTo(_place);
        if (attack <= AnimationType.SpecialAttack1)
            return;
        var ahead = TroopAppearance.Turned(Vector2.UnitY, _provider?.GetDirectionDegree() ?? 0);
        _attack.Start(() => Tween.Float(Use, static () => 0, Shift, 1, ClipSeconds).Ease(Ease.Linear));

        void Shift(float part) => Owner.LocalPosition = new Vector3(_place + SpecialAttack.GetShift(attack, ahead, part), 0);
    }

    private double ClipSeconds => Book.Interval * Book.Pictures.Count;

    private void EndClip(double now)
    {
        _clipEndsAt = now + ClipSeconds;
        _clipsPlayed++;
        if (_particles[(int)CurrentAnimation] is { } particle && (particle.EffectLoop < 0 || _clipsPlayed <= particle.EffectLoop))
            ShowParticle(particle, TroopAppearance.ToEffectAngle(_provider!.GetDirectionDegree()));
        _provider!.OnAnimationEnd();
    }

    private void SetSoldierId(string soldierId)
    {
        _soldierId = soldierId;
        for (var i = 0; i < _particles.Length; i++)
            _particles[i] = soldierId.Length == 0 ? null : FindParticle(KnownTexts.Of($"Trooper_{soldierId}_{(AnimationType)i}"));
    }

    private static ConditionNode? FindParticle(string id) =>
        DataContext.Tables.GlobalVisualEffects.GetDataNode(id)?.ConditionList.FirstOrDefault();

    private void ShowParticle(ConditionNode? condition, float angle)
    {
        if (_provider is not null && condition?.GetVisualEffect() is { } effect)
            SkillManager.Instance.GlobalVisualEffect(effect, Owner, angle, _provider.ConcernsPlayer());
    }

    private Tween<float> Fade(float from, float to, float seconds)
    {
        Sprite.Alpha = from;
        return _fade.Start(() => Tween.Float(Use, () => from, alpha => Sprite.Alpha = alpha, to, seconds).Ease(Ease.Linear));
    }

    // The troop's view may be somebody else's in the next frame.
    private void LeaveTroop()
    {
        LetGo();
        var (place, scale) = (Owner.Position, Owner.Scale);
        Owner.SetParent(
            FieldObjectManager.Instance.CurrentFieldChangeFieldObjectData?.Parents.Get(FieldTransform.EFlag.OtherTrooper)?.Owner
        );
        Owner.Position = place;
        Owner.Scale = scale;
    }

    private void LetGo()
    {
        _provider = null;
        if (UnitUpdater.IsCreated)
            UnitUpdater.Instance.RemoveTrooperUpdater(this);
        UpdaterIndex = -1;
    }

    private void Keep()
    {
        if (!Owner.IsParked)
            ObjectPool.Keep(Owner);
    }
}
