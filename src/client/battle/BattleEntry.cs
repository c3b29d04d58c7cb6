/*
 * Carries the server's battle messages to the field objects they name, and carries battle and
 * troop signals on to the floating interface above those objects. `Bind` covers the first half: it
 * finds each object by its id and calls it or raises its signal, while texts and effects go to
 * `BattleManager` and `SkillManager`. `BindFloating` covers the second half: it turns signals of
 * `BattleManager` and `TroopManager` into triggers for one `UIFloatingEventControl`. `Answer`
 * supplies the conditions that can be asked about an object. The class holds no state of its own,
 * so everything is read from the singletons when it is needed.
 */
using static Verdanth.EFloatingEventConditionType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Troops as they are seen on the map, and their fights.</summary>
internal sealed class BattleEntry : GameFeature
{
    /// <summary>
    /// Read anew on each use, so no handler keeps hold of an earlier instance.
    /// </summary>
    private static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;

    protected override void Bind()
    {
        On<SC_TROOP_DAMAGE>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnSC_TROOP_DAMAGE(data))
        );
        On<SC_TROOP_SKILL_DAMAGE>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnSC_TROOP_SKILL_DAMAGE(data))
        );
        // Shields and heals raise the object's signal directly, whereas both kinds of damage go
        // through a method of the object.
        On<SC_TROOP_SHIELD>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnShield.Raise(data))
        );
        On<SC_TROOP_HEAL>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnHealed.Raise(data))
        );
        // The entry is looked up by its caster, so it is dropped if the caster is unknown, even
        // when the client knows the target.
        On<SC_START_SKILL>(message =>
            Tell(message.data, static one => one.casterObjectId, static (one, data) => one.OnStartSkill.Raise(data))
        );
        On<SC_ADD_SKILL_EFFECT>(message =>
            Tell(message.data, static one => one.ownerObjectId, static (one, data) => one.OnAddSkillEffect.Raise(data))
        );
        // The message is passed on as it came. The listener in `BindBattles` looks up its words
        // and its speaker.
        On<SC_BATTLE_TEXT>(message => BattleManager.Instance.OnBattleText.Raise(message));
        On<SC_BATTLE_EFFECT_OBJECT>(message => SkillManager.Instance.SC_BATTLE_EFFECT_OBJECT(message));
        On<SC_BATTLE_EFFECT_POSITION>(message => SkillManager.Instance.SC_BATTLE_EFFECT_POSITION(message));
        On<SC_FIELD_OBJECT_BATTLE_WIN>(message => Objects.GetFieldObject(message.winObjectId.objectId)?.OnSC_FIELD_OBJECT_BATTLE_WIN());
        // Only the first call depends on the winner being known. The win over the city is
        // announced in any case, since its names come with the message.
        On<SC_FIELD_OBJECT_BATTLE_WIN_CITY>(message =>
        {
            Objects.GetFieldObject(message.winObjectId.objectId)?.OnSC_FIELD_OBJECT_BATTLE_WIN();
            UISceneManager.Instance.StartFieldBattleWinCity(message.targetAllianceInitial, message.targetCharacterName);
        });
        // One fight can have several losers. An unknown one is skipped, and the rest are still
        // told.
        On<SC_FIELD_OBJECT_BATTLE_LOSE>(message =>
        {
            foreach (var id in message.targetIds)
                Objects.GetFieldObject(id.objectId)?.OnSC_FIELD_OBJECT_BATTLE_LOSE();
        });
    }

    /// <summary>
    /// `LoadFloaters` goes through the rows of a table, so the tables must be loaded before this
    /// runs.
    /// </summary>
    public override void Start() => BattleManager.Instance.LoadFloaters();

    public override void BindFloating(UIFloatingEventControl floating)
    {
        BindBattles(floating);
        BindTroops(floating);
    }

    private static void BindBattles(UIFloatingEventControl floating)
    {
        var battles = BattleManager.Instance;
        floating.On(battles.OnBattleStarted, BattleStart);
        floating.On(battles.OnBattleChanged, BattleUpdate);
        floating.On(battles.OnBattleEnded, BattleEnd);
        floating.On(battles.OnBattleResultVictory, FieldObjectBattleResultVictory);
        floating.On(battles.OnBattleResultDefeat, FieldObjectBattleResultDefeat);
        // The signal carries a pair, which is taken apart here: the troop is the object of the
        // trigger, and the commander's id goes along as its argument.
        battles.OnSkillStarted.Listen(floating.Life, cast => floating.ExecuteTrigger(TroopSkillStart, cast.Troop, cast.CommanderId));
        battles.OnBattleText.Listen(
            floating.Life,
            message =>
            {
                var words = DataCenter.DataContext.Tables.BattleText.GetDataNodeByIndex(message.battleTextTId);
                // Needs both a table row and a view. `FieldObjectManager` gives the view, while
                // `Objects` gives the data behind it, so a text for an object without a view is
                // dropped.
                if (words is not null && FieldObjectManager.Instance.GetFieldObject(message.targetObjectId) is { } speaker)
                    floating.ExecuteTrigger(BattleText, speaker, words);
            }
        );
    }

    private static void BindTroops(UIFloatingEventControl floating)
    {
        var troops = TroopManager.Instance;

        floating.On(troops.OnTroopSelected, TroopSelect);
        floating.On(troops.OnTroopDeselected, TroopDeselect);
        floating.On(troops.OnTroopGrabbed, TroopGrab);
        floating.On(troops.OnTroopGrabReleased, TroopGrabRelease);
        // The other two values are dropped, because the trigger only says that something changed.
        // Whether the troop stays now is answered by the `TroopStay` condition.
        troops.OnTroopStayChanged.AddListener((troop, _, _) => floating.ExecuteTrigger(TroopStayChanged, troop)).EndWith(floating.Life);
        troops
            .OnTroopStateChanged.AddListener(
                (troop, state) =>
                {
                    // States for which `TriggerOf` returns null change without a trigger.
                    if (TriggerOf(state) is { } trigger)
                        floating.ExecuteTrigger(trigger, troop);
                }
            )
            .EndWith(floating.Life);
    }

    /// <summary>
    /// The predicates are stored here and not evaluated, so an answer reflects the object's state
    /// when the question is asked.
    /// </summary>
    public override void Answer(FloatingFacts facts)
    {
        facts.Kind<FieldObjectUserTroop>(TroopUser);
        facts.Kind<FieldObjectNpcTroop>(TroopNpc);
        facts.Kind<FieldObjectRallyTroop>(TroopRally);
        facts.Kind<FieldObjectScoutTroop>(TroopScout);
        facts.Kind<FieldObjectAssistCarriage>(TroopAssistCarriage);
        facts.Kind<FieldObjectRallyNpc>(TroopRallyNPC);
        facts.Kind<FieldObjectRaidBoss>(TroopRaidBoss);
        // Registered for troops in general, so a troop that is not a scout gets false.
        facts.Of<FieldObjectTroop>(
            ScoutTroopInProgress,
            static troop => troop is FieldObjectScoutTroop { ScoutState: EScoutState.InProgress }
        );
        facts.Of<FieldObjectTroop>(ScoutTroopWaiting, static troop => troop is FieldObjectScoutTroop { ScoutState: EScoutState.Waiting });
        facts.Of<FieldObjectTroop>(TroopStateMoving, static troop => troop.CurrentTroopState == TroopState.Moving);
        facts.Of<FieldObjectTroop>(TroopStateReturningHome, static troop => troop.CurrentTroopState == TroopState.ReturningHome);
        facts.Of<FieldObjectTroop>(TroopStateDefeating, static troop => troop.CurrentTroopState == TroopState.Defeating);
        // Looks at the troop's state, which must be `Attacking`. `TroopInBattle` below reads
        // `IsInBattle` instead, so the two are separate questions.
        facts.Of<FieldObjectTroop>(TroopBattleStateInBattle, static troop => troop.CurrentTroopState == TroopState.Attacking);
        facts.Of<FieldObjectTroop>(TroopSelected, static troop => TroopManager.Instance.IsSelected(troop.ObjectId));
        // The exact opposite of `TroopSelected`, so one of the two holds at any time.
        // `TroopGrabbed` and `TroopUngrabbed` form the same kind of pair.
        facts.Of<FieldObjectTroop>(TroopDeselected, static troop => !TroopManager.Instance.IsSelected(troop.ObjectId));
        facts.Of<FieldObjectTroop>(TroopGrabbed, static troop => TroopManager.Instance.IsGrabbed(troop.ObjectId));
        facts.Of<FieldObjectTroop>(TroopUngrabbed, static troop => !TroopManager.Instance.IsGrabbed(troop.ObjectId));
        facts.Of<FieldObjectTroop>(TroopInBattle, static troop => troop.IsInBattle);
        facts.Of<FieldObjectTroop>(TroopStay, static troop => troop.IsStay);
        facts.Of<FieldObjectTroop>(TroopIsMine, static troop => troop.IsMine());
        // Asks the same as `TroopInBattle`, but also of objects that are not troops.
        facts.Of<FieldObjectCommon>(IsInBattle, static one => one.IsInBattle);
    }

    /// <summary>
    /// Triggers mark the moment of a change, unlike the similarly named conditions in `Answer`:
    /// entering `Moving` gives `TroopStateMovingChanged`, while `TroopStateMoving` holds as long as
    /// the state lasts.
    /// </summary>
    private static EFloatingEventTriggerType? TriggerOf(TroopState state) =>
        state switch
        {
            TroopState.Moving => TroopStateMovingChanged,
            TroopState.Attacking => TroopStateAttackingChanged,
            TroopState.Holding => TroopStateHoldingChanged,
            TroopState.Staying => TroopStateStayingChanged,
            TroopState.ReturningHome => TroopStateReturningChanged,
            TroopState.Defeating => TroopStateDefeatingChanged,
            _ => null,
        };

    // Calls `tell` for each entry whose object the client knows; entries of other objects are skipped.
    private static void Tell<T>(List<T> data, Func<T, long> id, Action<FieldObjectCommon, T> tell)
    {
        // Entries are handled in the order of the list, and an object named twice is told twice.
        // The lookup is made just before each call, so it takes account of what earlier entries
        // have changed.
        foreach (var one in data)
            if (Objects.GetFieldObject(id(one)) is { } target)
                tell(target, one);
    }
}
