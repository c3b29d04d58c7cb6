using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;

namespace Verdanth;

/// <summary>
/// Plays the effects of fights: skills and the marks of their range, buffs, effects that the server asks for, and the dust of troops and
/// figures. Effects grow and shrink with the troops when the camera zooms. Each goes back to its pool when its time is over.
/// </summary>
public sealed class SkillManager : ComponentSingleton<SkillManager>
{
    // Seconds from a skill's start until its effect hits the enemy's figures.
    private const float SecondsToImpact = 0.26f;

    // Each army shows one skill at a time, for this many seconds.
    private const double SkillSeconds = 0.9;

    // A skill that would have to wait longer than this for another one is not shown.
    private const double MostWaitSeconds = 1.8;

    // How high above a leader's feet his hand is, from which things are thrown, in formation units.
    private const float HandHeight = 3;

    // The scale of a range mark for each unit of the skill's range.
    private const float RangeMarkScale = 0.41f;
    private const float RangeMarkSeconds = 1.5f;

    // Seconds that an effect lasts if it has neither a `SkillParticle` nor an emitter.
    private const float DefaultEffectSeconds = 1;

    // Small effects are not played if they are farther outside the camera's view than this, in map units.
    private const float ViewMargin = 10;

    /// <summary>Mirrors an effect that is drawn for a blow from the left, so that it comes from the right.</summary>
    public static readonly Quaternion FromTheRight = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    private readonly BattleThrottler<(ViewRef Caster, ViewRef Target, SkillStartData Skill)> _skillEffectThrottler;
    private readonly BattleThrottler<GlobalEffect> _globalVisualEffectThrottler;
    private readonly Dictionary<string, (Template? Template, float? Seconds)> _templates = [];
    private readonly List<Playing> _playing = [];
    private readonly List<(long Army, double Until)> _turns = [];

    private readonly record struct GlobalEffect(EffectNode Node, Vector3 Place, float Angle, SceneObject? Parent);

    /// <summary>
    /// An effect that is playing. It follows the object `Parent`, and ends when that object is removed or reused. Its size changes with
    /// that of the troops. Only if `MeasuresGround` is true, it keeps its size on the map, as the mark of a skill's range does.
    /// </summary>
    private readonly record struct Playing(
        EffectPlay Play,
        double EndsAt,
        float Scale,
        bool MeasuresGround,
        SceneObject? Parent,
        int ParentUse,
        Vector3 Offset
    );

    public SkillManager()
    {
        _skillEffectThrottler = new(job => AwaitTurn(job.Caster, job.Target, job.Skill), ECancelTolerance.SkillEffect);
        _globalVisualEffectThrottler = new(PlayGlobalEffect, ECancelTolerance.GlobalVisualEffect);
    }

    /// <summary>The effects that are playing now.</summary>
    public IEnumerable<SceneObject> Effects => _playing.Where(static one => one.Play.IsPlaying).Select(static one => one.Play.Instance);

    public static bool IsHighQuality => Options.GraphicQuality != 0;

    public void ApplySkillEffect(FieldObjectBase caster, FieldObjectBase target, SkillStartData skill) =>
        _skillEffectThrottler.Enqueue((new ViewRef(caster), new ViewRef(target), skill), caster.ConcernsPlayer());

    /// <summary>Shows the effect of a buff or debuff on a troop, for as long as the skill's function lasts.</summary>
    public void ApplyAbnormalEffect(FieldObjectBase source, DataCenter.SkillFunction.DataNode function)
    {
        if (function.AbnormalEffectNode is not { LoopEffectId.Length: > 0 } effect || !IsPlayable(source))
            return;
        var owner = new ViewRef(source);
        Util.DelayedCall(Begin, effect.EffectDelay / 1000f);

        void Begin()
        {
            if (owner.View is not BattleTroop troop || !troop.CanShowEffect(effect.BuffEffectType, effect.BuffEffectPriority))
                return;
            // A shield (`MyActive`) covers the whole troop; other effects lie around its leader.
            var leader = effect.BuffEffectType == EBuffEffectType.MyActive ? null : troop.TroopAppearance?.Leader;
            var middle = leader?.Owner ?? troop.Centre;
            var play = PlayEffect(effect.LoopEffectId, middle.Position, parent: middle, seconds: function.Duration);
            troop.AddBuffEffect(play, effect.BuffEffectType, effect.BuffEffectPriority);
        }
    }

    /// <summary>
    /// Plays a small effect of a troop or a figure, such as dust, sparks or arrows. `ahead` moves the effect in the direction of `angle`,
    /// in addition to the offset that the table sets for the effect.
    /// </summary>
    public void GlobalVisualEffect(EffectNode effect, SceneObject source, float angle, bool concernsPlayer, float ahead = 0)
    {
        var offset = (effect.OffsetNode?.EffectOffset ?? Vector3.Zero) + new Vector3(ahead, 0, 0);
        var place = source.Position + Vector3.Transform(offset * Troop.ZoomFactor, Turn(angle));
        GlobalVisualEffect(effect, place, angle, concernsPlayer, effect.AttachParent == true ? source : null);
    }

    public void GlobalVisualEffect(EffectNode effect, Vector3 place, float angle, bool concernsPlayer, SceneObject? parent = null)
    {
        if (IsHighQuality && CameraManager.Instance.ViewBox2D.Grown(ViewMargin).Contains(MathUtil.SwizzleXY(place)))
            _globalVisualEffectThrottler.Enqueue(new GlobalEffect(effect, place, angle, parent), concernsPlayer);
    }

    public void SC_BATTLE_EFFECT_OBJECT(SC_BATTLE_EFFECT_OBJECT message)
    {
        if (!IsHighQuality || !BattleManager.IsNearEnough || Options.Simplification)
            return;
        var row = DataContext.Tables.BattleEffect.GetDataNodeByIndex(message.battleEffectTId);
        if (row is not null && FieldObjectManager.Instance.GetFieldObject(message.targetObjectId) is { } view)
            PlayEffect(row.Path, view.Centre.Position, parent: view.Centre);
    }

    public void SC_BATTLE_EFFECT_POSITION(SC_BATTLE_EFFECT_POSITION message)
    {
        if (DataContext.Tables.BattleEffect.GetDataNodeByIndex(message.battleEffectTId) is { } row)
            PlayEffect(row.Path, new Vector3(message.position, 0));
    }

    /// <summary>
    /// Plays a template on the map. With 0 `seconds` the effect lasts as long as its template says. With a `parent` it moves along with
    /// that object, and ends when the object is removed.
    /// </summary>
    public EffectPlay PlayEffect(
        string address,
        Vector3 place,
        float angle = 0,
        float scale = 1,
        SceneObject? parent = null,
        float seconds = 0,
        bool measuresGround = false
    )
    {
        if (!_templates.TryGetValue(address, out var known))
            known.Template = Assets.Get<Template>(address).EndWith(Life).Value;
        if (known.Template is null)
        {
            _templates[address] = known;
            return default;
        }
        var instance = ObjectPool.Take(known.Template, Owner, place);
        instance.LocalRotation = Turn(angle);
        instance.LocalScale = new Vector3(measuresGround ? scale : scale * Troop.ZoomFactor);
        instance.Find<SkillParticle>()?.PlayEffect();
        known.Seconds ??= GetLength(instance);
        _templates[address] = known;

        var play = new EffectPlay(instance);
        var endsAt = GameClock.Time + (seconds > 0 ? seconds : known.Seconds.Value);
        _playing.Add(
            new Playing(play, endsAt, scale, measuresGround, parent, parent?.Use.Number ?? 0, place - (parent?.Position ?? place))
        );
        return play;
    }

    protected override void OnLateFrame()
    {
        if (_playing.Count == 0)
            return;
        var (now, zoomFactor, kept) = (GameClock.Time, Troop.ZoomFactor, 0);
        for (var i = 0; i < _playing.Count; i++)
        {
            var one = _playing[i];
            var hasLostParent = one.Parent is { } parent && (parent.IsDead || parent.Use.Number != one.ParentUse);
            if (now >= one.EndsAt || hasLostParent)
                one.Play.Stop();
            if (!one.Play.IsPlaying)
                continue;
            _playing[kept++] = one;
            one.Play.Instance.LocalScale = new Vector3(one.MeasuresGround ? one.Scale : one.Scale * zoomFactor);
            if (one.Parent is not null)
                one.Play.Instance.LocalPosition = one.Parent.Position + one.Offset;
        }
        _playing.RemoveRange(kept, _playing.Count - kept);
    }

    private static bool IsPlayable(FieldObjectBase caster)
    {
        var isLeftOut = Options.Simplification && caster.GetObjectType() == EFieldObjectType.UserTroop && !caster.IsMine();
        return IsHighQuality && BattleManager.IsNearEnough && !isLeftOut;
    }

    private static float GetLength(SceneObject effect) =>
        effect.Find<SkillParticle>()?.LifeTime
        ?? effect.FindAllBelow<Emitter>().Select(static emitter => emitter.LongestDuration).DefaultIfEmpty(DefaultEffectSeconds).Max();

    private static Quaternion Turn(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(angle));

    private static float GetAngle(FieldObjectBase from, FieldObjectBase to)
    {
        var way = to.GetWorldPosition() - from.GetWorldPosition();
        return way == Vector2.Zero ? 0 : float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
    }

    private void PlayGlobalEffect(GlobalEffect effect)
    {
        if (effect.Parent is not { ActiveInTree: false })
            PlayEffect(effect.Node.EffectResource, effect.Place, effect.Angle, effect.Node.Scale, effect.Parent);
    }

    private void AwaitTurn(ViewRef caster, ViewRef target, SkillStartData skill)
    {
        var isOnEnemy =
            DataContext.Tables.SkillCore.GetDataNodeByIndex(skill.skillTemplateId)?.SkillEffectNode.EffectLocation
            == ESkillEffectLocation.Enemy;
        var army = isOnEnemy ? skill.targetObjectId : skill.casterObjectId;
        var now = GameClock.Time;
        _turns.RemoveAll(turn => turn.Until <= now);
        var last = _turns.FindLastIndex(turn => turn.Army == army);
        var wait = last < 0 ? 0 : _turns[last].Until - now;
        if (wait > MostWaitSeconds)
            return;
        _turns.Add((army, now + wait + SkillSeconds));
        if (wait == 0)
            PlaySkill(caster.View, target.View, skill);
        else
            Util.DelayedCall(() => PlaySkill(caster.View, target.View, skill), (float)wait).EndWith(Life);
    }

    private void PlaySkill(FieldObjectBase? caster, FieldObjectBase? target, SkillStartData skill)
    {
        // An army that has already been beaten shows no more skills of its enemies.
        if (caster is null || target is null or BattleTroop { IsBroken: true } || !IsPlayable(caster))
            return;
        if (DataContext.Tables.SkillCore.GetDataNodeByIndex(skill.skillTemplateId) is not { } row)
            return;
        var leader = FindLeader(caster, skill.commanderId);
        if (caster is BattleTroop { TroopAppearance: not null } troop)
            ColorShapes(PlayEffect("LeaderCalls", leader.Position, parent: leader), troop);
        // Awakenings that only give stats have no effect of their own.
        var awakened = skill.isAwaken ? FindAwakenedEffect(skill.commanderId) : null;
        var address = awakened is { Length: > 0 } ? awakened : row.SkillEffectNode.EffectId;
        if (row.SkillEffectNode.EffectId.Length > 0)
            ColorShapes(PlaySkillEffect(address, row.SkillEffectNode, caster, target, leader.Position), caster);
        if (row.SkillEffectNode.EffectLocation == ESkillEffectLocation.Enemy)
        {
            (target as BattleTroop)?.TroopAppearance?.TakeSkill(SecondsToImpact);
            if (caster.IsMine())
                CameraManager.Instance.Tremble(SecondsToImpact);
        }
        ShowRange(row.TargetEffectNode, caster, target);
    }

    // Returns the figure of the commander who uses the skill, or the middle of a caster without figures, such as a building.
    private static SceneObject FindLeader(FieldObjectBase caster, int commanderId)
    {
        if (caster is not BattleTroop { TroopAppearance: { } shown, TroopObjectData: { } data })
            return caster.Centre;
        return shown.FindLeader(isSecond: commanderId != 0 && commanderId == data.SecondaryCommanderId)?.Owner ?? caster.Centre;
    }

    // Gives the pictures in the effect the colour of the caster's side.
    private static void ColorShapes(EffectPlay effect, FieldObjectBase caster)
    {
        if (!effect.IsPlaying)
            return;
        var colour =
            (caster as BattleTroop)?.CampColor
            ?? TroopResource.Instance.GetCampColor(RelationshipHelper.GetShownRelationship(caster.FieldObjectData));
        foreach (var shape in effect.Instance.FindAllBelow<WorldSprite>())
            shape.Banner = colour;
    }

    private static string? FindAwakenedEffect(int commanderId)
    {
        var tables = DataContext.Tables;
        var skillId = tables.CommanderBasic.GetDataNodeByIndex(commanderId)?.AwakenSkillNode?.AwakenSkillId;
        var coreId = tables.CommanderSkillLevel.DataList.FirstOrDefault(level => level.CommanderSkillId == skillId)?.SkillId;
        return coreId is null ? null : tables.SkillCore.GetDataNode(coreId)?.SkillEffectNode.EffectId;
    }

    private EffectPlay PlaySkillEffect(
        string address,
        DataCenter.SkillCore.SkillEffectNode effect,
        FieldObjectBase caster,
        FieldObjectBase target,
        Vector3 leader
    )
    {
        var (angle, radius) = effect.EffectDirection switch
        {
            ESkillEffectDirection.ToEnemy => (GetAngle(caster, target), target.GetRadius()),
            ESkillEffectDirection.ToMe => (GetAngle(target, caster), caster.GetRadius()),
            _ => (0, 0),
        };
        var place = (effect.EffectLocation == ESkillEffectLocation.Enemy ? target : caster).Centre.Position;
        var play = PlayEffect(address, place + Vector3.Transform(new Vector3(radius * effect.EffectPosition, 0, 0), Turn(angle)), angle);
        var isFromTheRight = caster.Centre.Position.X > target.Centre.Position.X;
        if (play.IsPlaying && effect.EffectDirection == ESkillEffectDirection.None && isFromTheRight)
            play.Instance.LocalRotation = FromTheRight;
        if (play.IsPlaying)
            play.Instance.Find<SkillParticle>()?.ThrowFrom(leader + new Vector3(0, HandHeight * Troop.ZoomFactor, 0));
        return play;
    }

    private void ShowRange(DataCenter.SkillCore.TargetEffectNode range, FieldObjectBase caster, FieldObjectBase target) =>
        ShowRange(
            range.RangeType,
            range.Range,
            caster.Centre,
            GetAngle(caster, target),
            RelationshipHelper.GetShownRelationship(caster.FieldObjectData)
        );

    /// <summary>
    /// Marks on the ground how far a skill reaches, in the colour of its caster's side. A skill with one target has no mark.
    /// </summary>
    public void ShowRange(ESkillRangeType type, float range, SceneObject caster, float angle, ERelationship side)
    {
        var settings = TroopResource.Instance;
        if (settings.GetSkillRange(type) is not { } sprite)
            return;
        var mark = PlayEffect(
            settings.SkillRangeTemplate.Address,
            caster.Position,
            angle,
            range * RangeMarkScale,
            caster,
            RangeMarkSeconds,
            measuresGround: true
        );
        if (!mark.IsPlaying || mark.Instance.FindBelow<WorldSprite>() is not { } shape)
            return;
        shape.Sprite = sprite;
        shape.Size = shape.Size with { Y = shape.Size.X * TroopAppearance.Flatness };
        shape.Color = settings.SkillRangeColor.Get(side, Color.White).WithAlpha(shape.Alpha);
    }
}
