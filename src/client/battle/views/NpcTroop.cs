using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The view of monsters that a troop can attack without a rally: a band before its camp, or a single beast.</summary>
public sealed class NpcTroop : MonsterTroop
{
    private const double FireSeconds = 1;

    // Seconds in which a beaten band's tents fade out. It is short, as half-faded tents look wrong; the ground below them takes longer.
    private const float TentFadeSeconds = 0.3f;

    // How far up the map from the band's fire its tents are, in formation units.
    private const float TentDistance = 3.4f;

    // No tree stands nearer than this to a camp's fire, in formation units.
    internal const float CampReach = 6.5f;

    private const double SecondsAtPost = 7;

    // The level from which on a camp has a fence.
    private const int FencedFrom = 4;

    // The level from which on a camp is a stronghold.
    private const int StrongholdFrom = 7;

    // How many different pictures there are for each size of camp, from the smallest size on.
    private static readonly int[] Forms = [4, 3, 2];

    // The map is divided into squares of this length, in map units. Camps in neighbouring squares have different pictures, and a square
    // seldom has more than one camp.
    private const float CampSpacing = 40;

    // The width of the worn ground below a camp without a fence, in formation units.
    private const float TentsGround = 13;

    // The width of the worn ground below a camp with a fence, in formation units.
    private const float FencedGround = 17;

    // The opacity of the worn ground and the trail.
    private const float GroundAlpha = 0.85f;

    // From a camp's fire to where the camp's trail begins, in formation units.
    private static readonly Vector2 TrailStart = new(3.6f, -2.4f);

    private readonly TweenSlot _fireFade = new(),
        _homeFade = new();

    // The tents, and the fire, which goes out while the band fights.
    [Required]
    private WorldSprite _camp,
        _fire;

    // The parent of the parts that don't move in a fight. The band itself steps aside then, and is drawn larger.
    [Required]
    private SceneObject _home;

    // The worn ground below the camp and its band.
    [Required]
    private WorldSprite _ground;

    // The trail on which the band comes and goes.
    [Required]
    private WorldSprite _trail;

    // The area around the camp in which a touch selects the band.
    [Required]
    private AreaCircle _campTouch;

    private EffectManager.EffectItem? _spawnEffect;

    private FieldObjectNpcTroop? NpcObjectData => FieldObjectData as FieldObjectNpcTroop;

    private DataCenter.NpcLevel.DataNode? LevelNode => NpcObjectData?.LevelNode;

    private bool IsAtHome => TroopObjectData is { IsWandering: false } && NpcObjectData?.NpcType != ENPCType.Adventure;

    private bool HasCamp => GetAppearanceType() == EAppearanceType.Default && IsAtHome;

    protected override bool HasLair => GetAppearanceType() == EAppearanceType.SingleMonster && IsAtHome;

    public override Sprite? HomeGround => HasCamp ? _ground.Sprite : base.HomeGround;

    /// <summary>
    /// The radius of the ground that other troops march around while the band fights. It includes the camp behind the band.
    /// </summary>
    public override float DecoRadius => _camp.Owner.Active ? MathF.Max(base.DecoRadius, CampReach * Size) : base.DecoRadius;

    public override bool IsAtCamp() => _camp.Owner.Active && !IsTroopMove();

    public override bool IsShowRageGuage => LevelNode?.IsShowRageGauge ?? true;

    public override EAppearanceType GetAppearanceType() => LevelNode?.AppearanceType ?? EAppearanceType.Default;

    public override bool IsStagesBoss => AdventureFieldStateMachine.Current?.Stage.Enemies.Boss?.ObjectId == GetObjectId();

    public override string? GetBannerManAnimationKey() => LevelNode?.BannermanAnimationKey ?? base.GetBannerManAnimationKey();

    public override bool FixedDirection() => NpcObjectData?.NpcType == ENPCType.Totem;

    /// <summary>
    /// Plays the effect that marks a new monster. If the monster was there before and only comes into view, the effect is played only if it
    /// is a lasting one.
    /// </summary>
    public override void PostInitialize(FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.PostInitialize(reason);
        if (
            FindHighlight(EHighlightEffectType.Spawn) is { } effect
            && (effect.IsLoop || reason != FieldObjectCommon.EObjectSpawnReason.InOfViewSync)
        )
            _spawnEffect = PlayEffect(effect.EffectId, effect.IsLoop);
    }

    public override void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        var fadeOut = GameStarter.GameWillExit ? null : FieldObjectResource.Instance.GetFadeOut(GetObjectType(), reason);
        if (fadeOut is { } time)
        {
            FadeBehind(_trail, time / 1000f, Ease.Linear);
            FadeBehind(_ground, time / 1000f, Ease.Linear);
            FadeBehind(_camp, TentFadeSeconds, Ease.Linear);
        }
        base.Deinitialize(reason);
        _spawnEffect?.Stop();
        _spawnEffect = null;
        if (FindHighlight(EHighlightEffectType.Despawn) is { } effect)
            PlayEffect(effect.EffectId, isLoop: false);
    }

    private DataCenter.NpcLevel.HighlightEffectNode? FindHighlight(EHighlightEffectType type)
    {
        var effect = LevelNode?.GetHighlightEffectNode(type);
        return effect is not null && EffectManager.Instance.CheckPlayableSkillEffect() == true ? effect : null;
    }

    // Plays an effect that follows the monster. Once the monster is gone, the effect stays at its last position.
    private EffectManager.EffectItem PlayEffect(string effectId, bool isLoop)
    {
        var self = new ViewRef(this);
        var place = Owner.Position;
        return EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                EffectId = effectId,
                Looping = isLoop,
                Duration = isLoop ? EffectManager.InfiniteLifeTime : 0,
                InitialLocalScale = new Vector3(ZoomFactor),
                StartPosition = () => self.View?.Owner.Position ?? place,
            }
        );
    }

    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        _camp.Owner.Active = HasCamp;
        Lair.Owner.Active = HasLair;
        base.CreateAppearance(troop, until);
        _fireFade.Complete();
        ShowCamp(troop);
        _homeFade.Kill();
        FadeHome(IsNew ? 0 : 1);
        if (IsNew)
            _homeFade.Start(() => Tween.Float(Use, () => _camp.Alpha, FadeHome, 1, SecondsToCome));
        ApplySize();
        if (_camp.Owner.Active)
            Observable
                .Interval(TimeSpan.FromSeconds(SecondsAtPost))
                .Subscribe(until, _ => (TroopAppearance as TroopAppearanceBattle)?.ChangePost());
    }

    /// <summary>
    /// Returns the picture of a band's camp. Neighbouring camps look different, and each camp looks the same whenever it is seen.
    /// </summary>
    public static Sprite? GetCamp(FieldObjectTroop troop)
    {
        var size = GetCampSize(troop.GetLevel());
        return FieldSprites.Get($"map/camp-{size}-{1 + FormAt(troop.GetWorldPosition(), Forms[size - 1])}");
    }

    private void ShowCamp(FieldObjectTroop troop)
    {
        var place = troop.GetWorldPosition();
        var (size, luck) = (GetCampSize(troop.GetLevel()), Noise.At((int)place.X, (int)place.Y, 4));
        _camp.Sprite = GetCamp(troop);
        _camp.Owner.LocalPosition = new Vector3(0, TentDistance, 0);
        _ground.Owner.Active = _trail.Owner.Active = _camp.Owner.Active;
        _ground.Color = _trail.Color = GetGroundColor(place).WithAlpha(GroundAlpha);
        _trail.Mirror = luck > 0.5f;
        _trail.Owner.LocalPosition = new Vector3(_trail.Mirror ? TrailStart.X : -TrailStart.X, TrailStart.Y, 0);
        _ground.Size = new Vector2(size == 1 ? TentsGround : FencedGround, 0);
    }

    // Sets the opacity of the camp, the lair, the ground and the trail, which all appear together with the band.
    private void FadeHome(float alpha)
    {
        _camp.Alpha = Lair.Alpha = alpha;
        _ground.Alpha = _trail.Alpha = GroundAlpha * alpha;
    }

    protected override void ApplySize()
    {
        base.ApplySize();
        _campTouch.Enabled =
            _camp.Owner.Active && TroopObjectData?.CurrentBattleState == EBattleState.Idle && GetVisualState() == EVisualState.ZoomInOut;
        if (!_campTouch.Enabled || _camp.Sprite is not { } drawing)
            return;
        _campTouch.Radius = drawing.Drawn.Width / 2 / WorldSprite.PointsToUnit * _camp.Owner.LocalScale.X * Size;
        _campTouch.Offset = new Vector2(0, _camp.Owner.LocalPosition.Y * Size);
    }

    // Returns which of `forms` pictures a camp at `place` has. Camps in neighbouring squares of the map look different if there are enough
    // pictures.
    private static int FormAt(Vector2 place, int forms) =>
        Math.Abs((int)MathF.Floor(place.X / CampSpacing) + 2 * (int)MathF.Floor(place.Y / CampSpacing)) % forms;

    private static int GetCampSize(int level) =>
        level switch
        {
            >= StrongholdFrom => 3,
            >= FencedFrom => 2,
            _ => 1,
        };

    protected override void BattleStateChanged(EBattleState state)
    {
        base.BattleStateChanged(state);
        var alpha = state == EBattleState.Idle && FieldObjectData is { IsDefeated: false } ? 1 : 0;
        ApplySize();
        _fireFade.Start(() => Tween.Float(Use, () => _fire.Alpha, value => _fire.Alpha = value, alpha, FireSeconds));
    }

    protected override void MoveModel(Vector2 shift)
    {
        base.MoveModel(shift);
        _home.LocalPosition = new Vector3(-shift / Size, 0);
        _home.LocalScale = new Vector3(new Vector2(ZoomFactor / Size), 1);
    }
}
