using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The view of a troop that can fight: a formation, the dust of its fights, and the effects of the buffs on it.</summary>
public class BattleTroop : Troop
{
    // Units of the formation between its front and the line on which it meets the enemy's.
    private const float ArmsLength = 2.5f;

    // To meet the enemy, figures stand at most this far before the troop's place, and get there at this speed.
    private const float MostAdvance = 4,
        AdvanceSpeed = 9;

    // On a march two armies leave so much room between their middles, in units of the formation, and so much to a city's walls. They look
    // for it so often.
    private const float Apart = 7.5f,
        FromWalls = 1.7f;
    private const float FarthestLook = 60;
    private const float SecondsBetweenLooks = 0.4f;

    private static readonly BattleThrottler<BattleTroop> ShowBattleEffectThrottler = new(
        static troop => troop.StartBattleEffect(),
        ECancelTolerance.TroopShowBattleEffect
    );

    // Where armies fight the grass is soon gone: in units of the formation beyond its figures, and how strongly it shows.
    private const float WornRim = 3.5f,
        WornStrength = 0.65f,
        WearSeconds = 1.6f;

    private static readonly Color Earth = Color.Parse("#c8ac74"),
        Sand = Color.Parse("#d4a468"),
        Snow = Color.Parse("#b2c4de");

    private readonly TweenSlot _wear = new();

    /// <summary>The ground below a fight, with what was dropped there.</summary>
    [Required]
    private WorldSprite _worn = null!;

    private readonly Dictionary<EBuffEffectType, (int Priority, EffectPlay Play)> _buffEffects = [];
    private ETroopFormationType _formation;
    private ConditionNode? _battleEffect;
    private float _untilEffect;
    private int _effectsPlayed;
    private float _untilLook;
    private Vector2 _detour;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        TroopObjectData?.OnMoveRequested.Listen(Use, _ => SoundManager.Instance.OnMarchStartTroop(TroopObjectData));
    }

    /// <summary>An effect gives way only to one of its type with a smaller number.</summary>
    public bool CanShowEffect(EBuffEffectType type, int priority) =>
        TroopAppearance is not null
        && (!_buffEffects.TryGetValue(type, out var shown) || !shown.Play.IsPlaying || priority < shown.Priority);

    public void AddBuffEffect(EffectPlay play, EBuffEffectType type, int priority)
    {
        RemoveBuffEffect(type);
        _buffEffects[type] = (priority, play);
    }

    public void RemoveBuffEffect(EBuffEffectType type)
    {
        if (_buffEffects.Remove(type, out var shown))
            shown.Play.Stop();
    }

    protected override TroopAppearance MakeAppearance() => new TroopAppearanceBattle(this, _formation);

    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        base.CreateAppearance(troop, until);
        var appearance = TroopAppearance!;
        troop.OnSoldiersChanged.Listen(until, appearance.UpdateFormation);
        troop.OnBattleStateChanged.Listen(until, change => BattleStateChanged(change.New));
        troop.OnTroopUpdate.Listen(until, UpdateTroop);
        troop.OnBattleEnded.Listen(until, end => EndBattle(end.Result));
        troop.OnLevelup.Listen(until, commander => appearance.CommanderLevelup(commander.TemplateId == troop.SecondaryCommanderId));
        until.OnEnd(ClearEffects);
        _wear.Kill();
        ShowWorn(0);
        BattleStateChanged(troop.CurrentBattleState);
        _detour = FindDetour();
        Model.LocalPosition = new Vector3(GetShift(), 0);
    }

    /// <summary>Nobody fights in the trees: they give way to it for as long.</summary>
    public override float DecoRadius => MathF.Max(base.DecoRadius, GetRadius());

    protected virtual void BattleStateChanged(EBattleState state)
    {
        if (state == EBattleState.Battle)
        {
            ShowBattleEffectThrottler.Enqueue(this, ConcernsPlayer());
            DecoUpdater.Instance.AddFieldObjectToCullDeco(this);
            WearGround();
            return;
        }
        if (_worn.Owner.Active)
            _wear.Start(() => Tween.Float(Use, () => _worn.Alpha, ShowWorn, 0, WearSeconds / 4));
        _battleEffect = null;
        GiveTreesBack();
    }

    private void WearGround()
    {
        if (TroopAppearance is not { } appearance)
            return;
        var ahead = TroopAppearance.Turned(Vector2.UnitY, GetDirectionDegree());
        var half = appearance.HalfSize;
        _worn.Color = GetGroundColor(GetWorldPosition()).WithAlpha(_worn.Alpha);
        _worn.Owner.LocalPosition = new Vector3(ahead * WornRim / 2, 0);
        _worn.Size =
            2
            * new Vector2(
                MathF.Abs(ahead.X) * half.Y + MathF.Abs(ahead.Y) * half.X + WornRim,
                MathF.Abs(ahead.Y) * half.Y + MathF.Abs(ahead.X) * half.X + WornRim / 2
            );
        _wear.Start(() => Tween.Float(Use, () => _worn.Alpha, ShowWorn, WornStrength, WearSeconds));
    }

    private void ShowWorn(float alpha)
    {
        _worn.Alpha = alpha;
        _worn.Owner.Active = alpha > 0;
    }

    /// <summary>Of bare ground, by the land that a place lies in.</summary>
    protected static Color GetGroundColor(Vector2 place)
    {
        if (TerrainManager.Instance.IsGreen(place))
            return Earth;
        return TerrainManager.Instance.GetThemeTypeToPosition(place) == ThemeType.Desert ? Sand : Snow;
    }

    private void GiveTreesBack()
    {
        if (!DoesOccludeDeco)
            DecoUpdater.Instance?.RemoveFieldObjectToCullDeco(this);
    }

    protected virtual void EndBattle(FieldObjectCommon.BattleEndResult result) { }

    private void ClearEffects()
    {
        _battleEffect = null;
        GiveTreesBack();
        foreach (var (_, play) in _buffEffects.Values)
            play.Stop();
        _buffEffects.Clear();
        if (!IsDead)
            Model.LocalPosition = default;
    }

    private void StartBattleEffect()
    {
        if (_battleEffect is not null || TroopAppearance is null || TroopObjectData?.CurrentBattleState != EBattleState.Battle)
            return;
        var row = DataContext.Tables.GlobalVisualEffects.GetDataNode(this.IsMine() ? "My_Troop_Attack" : "Enemy_Troop_Attack");
        if (row?.ConditionList.FirstOrDefault() is not { EffectEnd: > 0 } effect)
            return;
        _battleEffect = effect;
        _untilEffect = effect.EffectEnd;
        _effectsPlayed = 0;
    }

    private void UpdateTroop(float seconds)
    {
        StepToBattleLine(seconds);
        if (_battleEffect is not { } effect || FieldObjectData is not { IsDefeated: false } || _effectsPlayed == effect.EffectLoop)
            return;
        _untilEffect -= seconds;
        if (_untilEffect > 0)
            return;
        _untilEffect = effect.EffectEnd;
        _effectsPlayed++;
        if (effect.GetVisualEffect() is { } drawn)
            SkillManager.Instance.GlobalVisualEffect(
                drawn,
                Model,
                TroopAppearance.ToEffectAngle(GetDirectionDegree()),
                ConcernsPlayer(),
                BattleLine
            );
    }

    private float BattleLine => (TroopAppearance?.Front ?? 0) + ArmsLength;

    private void StepToBattleLine(float seconds)
    {
        // The beaten stay where they fell.
        if (FieldObjectData is { IsDefeated: true } && !IsTroopMove())
            return;
        _untilLook -= seconds;
        if (_untilLook <= 0)
            (_untilLook, _detour) = (SecondsBetweenLooks * Chance.Between(0.8f, 1.2f), FindDetour());
        var here = MathUtil.SwizzleXY(Model.LocalPosition);
        var way = GetShift() - here;
        if (way == Vector2.Zero)
            return;
        var step = AdvanceSpeed * Size * seconds;
        Model.LocalPosition = new Vector3(here + (way.Length() <= step ? way : Geometry.Direction(way) * step), 0);
    }

    private Vector2 GetShift() => IsTroopMove() ? _detour : GetBattleShift();

    // Armies on the same way pass beside each other, and none walks over the roofs of a city that it only passes or has just left.
    private Vector2 FindDetour()
    {
        if (!IsTroopMove() || TroopObjectData is not { } troop || DoesOccludeDeco)
            return Vector2.Zero;
        var (place, ahead) = (GetWorldPosition(), Geometry.Direction(troop.GetCurrentDirection()));
        var room = 2 * GetRadius();
        var detour = FindRoomToTarget(troop, place) * -ahead;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            var way = place - view.GetWorldPosition();
            if (way.LengthSquared() > FarthestLook * FarthestLook)
                continue;
            if (view is City city)
                detour += city.FindWayAround(place + detour, ahead, FromWalls * Size);
            else if (view is BattleTroop { DoesOccludeDeco: false } other && other != this && way.LengthSquared() < room * room)
                detour += new Vector2(ahead.Y, -ahead.X) * FindStepAside(other, ahead);
        }
        return detour;
    }

    // Its front waits before the enemy's figures until the fight begins.
    private float FindRoomToTarget(FieldObjectTroop troop, Vector2 place)
    {
        if (FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is not BattleTroop target)
            return 0;
        var room = target.BattleReach + BattleLine * Size;
        return MathF.Max(0, room - Vector2.Distance(place, target.GetWorldPosition()));
    }

    // To its right, or below 0 to its left: half of the room that is lacking between the two.
    private float FindStepAside(BattleTroop other, Vector2 ahead)
    {
        var toRight = Vector2.Dot(GetWorldPosition() - other.GetWorldPosition(), new Vector2(ahead.Y, -ahead.X));
        var lacking = MathF.Max(0, Apart * Size - MathF.Abs(toRight)) / 2;
        if (MathF.Abs(toRight) > Size)
            return MathF.Sign(toRight) * lacking;
        // On the same line each keeps to the right of whoever comes towards it. Of two who go the same way, one goes right and one left.
        var isTowards = !other.IsTroopMove() || Vector2.Dot(other.TroopObjectData!.GetCurrentDirection(), ahead) < 0;
        return isTowards || GetObjectId() < other.GetObjectId() ? lacking : -lacking;
    }

    // The server keeps enemies a fixed way apart, while formations grow with the camera's distance. The figures make up for that, so that
    // the two fronts touch at every zoom.
    private Vector2 GetBattleShift()
    {
        if (TroopObjectData is not { CurrentBattleState: EBattleState.Battle } troop || IsTroopMove())
            return Vector2.Zero;
        if (FieldObjectManager.Instance.GetFieldObject(troop.BattleTargetObjectId) is not { } enemy)
            return Vector2.Zero;
        var way = enemy.GetWorldPosition() - GetWorldPosition();
        var room = enemy is Troop ? way.Length() / 2 : way.Length() - enemy.BattleReach;
        return Geometry.Direction(way) * MathF.Min(MostAdvance, room - BattleLine * Size);
    }
}
