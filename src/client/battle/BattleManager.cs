using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows the fights that the server decides: signals when a fight begins, changes or ends, and turns blows, heals and skills into numbers,
/// words, effects and sounds. It calculates no results. Nothing is shown for an object without a view.
/// </summary>
public sealed class BattleManager : ComponentSingleton<BattleManager>
{
    private readonly BattleThrottler<BattleFloatingUIData> _shieldThrottler = new(ShowBattleFloating, ECancelTolerance.Shield);
    private readonly BattleThrottler<(BattleFloatingUIData, int)> _healThrottler = new(ShowBattleFloatingDelay, ECancelTolerance.Heal);
    private readonly BattleThrottler<(BattleFloatingUIData, int)> _skillDamageThrottler = new(
        ShowBattleFloatingDelay,
        ECancelTolerance.SkillDamage
    );
    private readonly BattleThrottler<ViewRef> _battleSoundThrottler = new(PlayBattleSound, ECancelTolerance.Sound);
    private readonly BattleThrottler<SkillEffectData> _addSkillEffectThrottler = new(
        AddSkillEffectInternal,
        ECancelTolerance.AddSkillEffect
    );

    // After a fight, messages about other news wait for this many seconds, so that the fight's result shows first. The result of a rally
    // comes late, since the troop of the rally's leader must first leave the rally.
    private const float NewsHoldSeconds = 2;

    // The result of the player's last rally. The rally's view is removed soon after the fight, so the leader's troop shows the result once
    // it has come out.
    private (long? TroopId, Signal<FieldObjectBase> Result)? _rallysResult;

    /// <summary>Raised when a fight begins, sometimes twice for one fight.</summary>
    public Signal<FieldObjectBase> OnBattleStarted { get; } = new();
    public Signal<FieldObjectBase> OnBattleChanged { get; } = new();
    public Signal<FieldObjectBase> OnBattleEnded { get; } = new();

    // `OnBattleResultVictory` and `OnBattleResultDefeat` are raised only for the player's own troops, rallies and city.
    public Signal<FieldObjectBase> OnBattleResultVictory { get; } = new();
    public Signal<FieldObjectBase> OnBattleResultDefeat { get; } = new();

    public Signal<SC_BATTLE_TEXT> OnBattleText { get; } = new();

    /// <summary>Raised when a commander in any player's troop uses a skill.</summary>
    public Signal<(Troop Troop, int CommanderId)> OnSkillStarted { get; } = new();

    /// <summary>Whether the camera is near enough to show numbers and effects.</summary>
    public static bool IsNearEnough =>
        LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, CameraManager.Instance.CurrentLod);

    public static bool IsInBattle(FieldObjectBase? view) => view?.IsInBattle() ?? false;

    public void BattleStarted(FieldObjectCommon data)
    {
        if (ViewOf(data.ViewId) is not { } view)
            return;
        // `SoundManager` starts a troop's fighting sound itself, when the troop's state changes.
        if (view is not Troop)
            _battleSoundThrottler.Enqueue(new ViewRef(view), view.ConcernsPlayer());
        OnBattleStarted.Raise(view);
    }

    public void BattleChanged(FieldObjectCommon data) => Raise(OnBattleChanged, data);

    public void BattleEnded(FieldObjectCommon data, FieldObjectCommon.BattleEndResult result)
    {
        if (result == FieldObjectCommon.BattleEndResult.Lose)
            foreach (var winner in data.Attackers)
                (ViewOf(winner) as BattleTroop)?.Won();
        if (!data.IsTroop)
            SoundManager.Instance.OnStopAttack(data);
        Raise(OnBattleEnded, data);
    }

    public void BattleResultVictory(FieldObjectCommon data) => ShowResult(OnBattleResultVictory, data);

    public void BattleResultDefeat(FieldObjectCommon data) => ShowResult(OnBattleResultDefeat, data);

    private void ShowResult(Signal<FieldObjectBase> result, FieldObjectCommon data)
    {
        Util.DelayedCall(UIToastManager.Instance.HoldNews().Dispose, NewsHoldSeconds);
        if (data is FieldObjectRallyTroop rally)
            _rallysResult = (rally.StationData?.leaderObjectId, result);
        else
            Raise(result, data);
    }

    /// <summary>Shows the result of the player's last rally over `troop`, if that is the troop of the rally's leader.</summary>
    public void ShowRallysResult(FieldObjectBase troop)
    {
        if (_rallysResult is not { } ended || ended.TroopId != troop.GetObjectId())
            return;
        _rallysResult = null;
        ended.Result.Raise(troop);
    }

    public void Damaged(long targetId, long damage)
    {
        if (BattleFloatingUIData.Create(ViewOf(targetId), EBattleFloatingCategory.NormalAttack, damage) is { } number)
            ShowBattleFloating(number);
    }

    public void Shield(long targetId, long amount)
    {
        if (BattleFloatingUIData.Create(ViewOf(targetId), EBattleFloatingCategory.Shield, amount) is { } number)
            _shieldThrottler.Enqueue(number, ConcernsPlayer(targetId));
    }

    public void Healed(long targetId, int skillTemplateId, long amount)
    {
        if (BattleFloatingUIData.Create(ViewOf(targetId), EBattleFloatingCategory.Heal, amount) is { } number)
            _healThrottler.Enqueue((number, skillTemplateId), ConcernsPlayer(targetId));
    }

    public void SkillDamaged(long targetId, int skillTemplateId, long damage)
    {
        if (BattleFloatingUIData.Create(ViewOf(targetId), EBattleFloatingCategory.Skill, damage) is { } number)
            _skillDamageThrottler.Enqueue((number, skillTemplateId), ConcernsPlayer(targetId));
    }

    public void AddSkillEffect(SkillEffectData effect) => _addSkillEffectThrottler.Enqueue(effect, ConcernsPlayer(effect.ownerObjectId));

    public void StartSkill(SkillStartData skill)
    {
        if (ViewOf(skill.casterObjectId) is not { FieldObjectData: { } data } caster || ViewOf(skill.targetObjectId) is not { } target)
            return;
        SkillManager.Instance.ApplySkillEffect(caster, target, skill);
        SoundManager.Instance.OnStartSkill(data, skill.commanderId);
        if (caster is BattleTroop troop && data.FieldObjectType == EFieldObjectType.UserTroop)
            OnSkillStarted.Raise((troop, skill.commanderId));
    }

    /// <summary>Loads the templates of the floating words and keeps them loaded, so that no fight waits for them.</summary>
    public void LoadFloaters()
    {
        foreach (var look in DataContext.Tables.UIBattleFloater.DataList.SelectMany(static row => row.WidgetInfoNode.IdentificationList))
            if (look.TemplatePath is { Length: > 0 } address)
                Assets.Get<Template>(address).EndWith(Life);
    }

    private static FieldObjectBase? ViewOf(long id) => FieldObjectManager.Instance.GetFieldObject(id);

    private static bool ConcernsPlayer(long id) => ViewOf(id)?.ConcernsPlayer() ?? false;

    private static void Raise(Signal<FieldObjectBase> signal, FieldObjectCommon data)
    {
        if (ViewOf(data.ViewId) is { } view)
            signal.Raise(view);
    }

    private static void PlayBattleSound(ViewRef place)
    {
        if (place.View?.FieldObjectData is { IsInBattle: true } data)
            SoundManager.Instance.OnStartAttack(data);
    }

    private static void ShowBattleFloating(BattleFloatingUIData floater)
    {
        if (!IsNearEnough || floater.Target.View is not { } view || view is not Troop && !view.IsInBattle())
            return;
        if (floater.IsSimpleDamageText)
            DamageTextUpdater.Instance.RequestDamageText(floater);
        else if (UIFloatingManager.Instance.GetFloating(view, EFloatingId.FieldObjectBattle) is UIFieldObjectBattleFloating words)
            words.AddBattleEffectData(floater);
    }

    // Shows how many soldiers have fallen to a skill, or were healed by it. The table's delay lets the number appear when the skill's
    // effect strikes.
    private static void ShowBattleFloatingDelay((BattleFloatingUIData Floater, int SkillTemplateId) job)
    {
        if (DataContext.Tables.SkillCore.GetDataNodeByIndex(job.SkillTemplateId) is not { } skill)
            return;
        var milliseconds = skill.SkillEffectNode.BattleFloaterDelay;
        if (milliseconds > 0)
            Util.DelayedCall(() => ShowBattleFloating(job.Floater), milliseconds / 1000f);
        else
            ShowBattleFloating(job.Floater);
    }

    private static void AddSkillEffectInternal(SkillEffectData effect)
    {
        var tables = DataContext.Tables;
        if (
            ViewOf(effect.ownerObjectId) is not { } owner
            || tables.SkillCore.GetDataNodeByIndex(effect.skillTemplateId) is not { } skill
            || tables.SkillFunctionSet.GetDataNodeByIndex(effect.functionSetTemplateId) is not { } set
            || tables.SkillFunction.GetDataNodeByIndex(effect.functionTemplateId) is not { } function
            || !skill.FunctionSetList.Any(one => one.Id == set.Id && one.FunctionList.Any(part => part.Id == function.Id))
        )
            return;
        if (function is { FunctionType: ESkillFunctionType.StatAdd, BattleFloaterNode.BattleFloaterType: { } category })
        {
            var name = StringTable.GetStatNameString(function.FunctionArgument ?? "") ?? "";
            if (BattleFloatingUIData.Create(owner, category, text: name) is not { } word)
                return;
            ShowBattleFloating(word);
        }
        SkillManager.Instance.ApplyAbnormalEffect(owner, function);
    }
}
