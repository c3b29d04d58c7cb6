using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The view of monsters that one troop can attack: a band before its camp, or a single beast.</summary>
public sealed class NpcTroop : MonsterTroop
{
    private const double FireSeconds = 1;

    // Seconds until the tents of a beaten band are gone: nobody sees through them for long. The ground below them takes longer.
    private const float TentsFade = 0.3f;

    // Its fire burns at the band's place: so far above that are its tents, in units of the formation, and so far around it no tree stands.
    private const float CampDepth = 3.4f;
    internal const float CampReach = 6.5f;

    private const double SecondsAtPost = 7;

    // From this level on a camp is a fenced one, and then a stronghold.
    private const int FencedFrom = 4;
    private const int StrongholdFrom = 7;

    // How many camps of each size look different, from the smallest on.
    private static readonly int[] Forms = [4, 3, 2];

    // Units in which there is seldom more than one camp.
    private const float CampSpacing = 40;

    // How much of the formation's ground one with a few tents has worn, and one with a fence.
    private const float TentsGround = 13;
    private const float FencedGround = 17;
    private const float GroundStrength = 0.85f;
    private static readonly Vector2 TrailStart = new(3.6f, -2.4f);

    private readonly TweenSlot _fireFade = new(),
        _homeFade = new();

    /// <summary>The tents, and the fire, which goes out while the band fights.</summary>
    [Required]
    private WorldSprite _camp = null!,
        _fire = null!;

    /// <summary>All that stays where it is while the band steps aside and grows for a fight.</summary>
    [Required]
    private SceneObject _home = null!;

    /// <summary>Below the camp and its band.</summary>
    [Required]
    private WorldSprite _ground = null!;

    /// <summary>On which the band comes and goes.</summary>
    [Required]
    private WorldSprite _trail = null!;

    /// <summary>A finger on the camp means the band.</summary>
    [Required]
    private AreaCircle _campTouch = null!;

    private EffectManager.EffectItem? _spawnEffect;

    private FieldObjectNpcTroop? NpcObjectData => FieldObjectData as FieldObjectNpcTroop;

    private DataCenter.NpcLevel.DataNode? LevelNode => NpcObjectData?.LevelNode;

    private bool IsAtHome => TroopObjectData is { IsWandering: false } && NpcObjectData?.NpcType != ENPCType.Adventure;

    private bool HasCamp => GetAppearanceType() == EAppearanceType.Default && IsAtHome;

    protected override bool HasLair => GetAppearanceType() == EAppearanceType.SingleMonster && IsAtHome;

    public override Sprite? HomeGround => HasCamp ? _ground.Sprite : base.HomeGround;

    /// <summary>The camp behind it needs room too.</summary>
    public override float DecoRadius => _camp.Owner.Active ? MathF.Max(base.DecoRadius, CampReach * Size) : base.DecoRadius;

    public override bool IsAtCamp() => _camp.Owner.Active && !IsTroopMove();

    public override bool IsShowRageGuage => LevelNode?.IsShowRageGauge ?? true;

    public override EAppearanceType GetAppearanceType() => LevelNode?.AppearanceType ?? EAppearanceType.Default;

    public override bool IsStagesBoss => AdventureFieldStateMachine.Current?.Stage.Enemies.Boss?.ObjectId == GetObjectId();

    public override string? GetBannerManAnimationKey() => LevelNode?.BannermanAnimationKey ?? base.GetBannerManAnimationKey();

    public override bool FixedDirection() => NpcObjectData?.NpcType == ENPCType.Totem;

    /// <summary>A monster that only comes into view has been there for a while: it shows no highlight but one that lasts.</summary>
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
            FadeBehind(_camp, TentsFade, Ease.Linear);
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

    // It follows the monster, and stays where that was last.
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

    /// <summary>Neighbours look different, and each looks the same whenever it is seen.</summary>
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
        _camp.Owner.LocalPosition = new Vector3(0, CampDepth, 0);
        _ground.Owner.Active = _trail.Owner.Active = _camp.Owner.Active;
        _ground.Color = _trail.Color = GetGroundColor(place).WithAlpha(GroundStrength);
        _trail.Mirror = luck > 0.5f;
        _trail.Owner.LocalPosition = new Vector3(_trail.Mirror ? TrailStart.X : -TrailStart.X, TrailStart.Y, 0);
        _ground.Size = new Vector2(size == 1 ? TentsGround : FencedGround, 0);
    }

    // Camp, ground and path come with the band, and not before it.
    private void FadeHome(float alpha)
    {
        _camp.Alpha = Lair.Alpha = alpha;
        _ground.Alpha = _trail.Alpha = GroundStrength * alpha;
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

    // Another one in each square of the map beside this one, as far as there are enough.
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
