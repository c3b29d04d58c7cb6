/*
 * Spawns, moves and fights the tutorial's troops, steers the camera and plays effects, each as the
 * handler of a named script action. `AddFieldActions` ties actions to handlers; those that concern
 * a troop find it with `Named`, and cells become map positions through `PlaceOf`. Troops and
 * fights live in `Battles`, which `LeaveBattleField` clears, while attached effects are kept here
 * until `EndEffects` stops them. Changes of field, and camera moves between the two views, close
 * the curtain first, jump behind it and then open it.
 */
using System.Numerics;
using DataCenter;
using static DataCenter.EForcedTutorialAction;

namespace Verdanth;

// The script's actions on the map. Positions are given as cells of the city's grid, wherever the city is; only `TutorialCityMove` takes a
// position on the map.
public sealed partial class ForcedTutorialManager
{
    private const float CityCameraDistance = 112;

    /// <summary>
    /// Holds only effects attached to an object, under the script's `targetObjId`; one id may have
    /// several. Effects that are not attached end by their duration and need no entry.
    /// </summary>
    private readonly List<(long ObjectId, EffectManager.EffectItem Effect)> _tutorialEffects = [];

    private static ForcedTutorialBattleManager Battles => ForcedTutorialBattleManager.Instance;
    private static CameraManager View => CameraManager.Instance;
    /// <summary>
    /// Guards both changes of field, so entering twice or leaving twice only opens the curtain.
    /// </summary>
    private static bool IsInBattleField => FieldManager.Instance.GetCurrFieldStateMachine() is ForcedTutorialBattleFieldStateMachine;

    private void AddFieldActions()
    {
        On(NpcSpawn, static given => Arm(Battles.SpawnNpcTroop((int)given.Id("templateId"), PlaceOf(given), given.Id("objectId")), given));
        On(
            UserTroopSpawn,
            static given =>
                Arm(
                    Battles.SpawnUserTroop(
                        (int)given.Id("soldierTemplateId"),
                        given.Id("soldierAmount"),
                        PlaceOf(given),
                        given.Id("objectId")
                    ),
                    given
                )
        );
        On(TroopDespawn, static given => Battles.DespawnTroop(given.Id("objectId")));
        On(TroopMove, static given => Battles.MoveTroop(given.Id("sourceObjId"), given.Id("targetObjId"), 0, 0));
        On(EForcedTutorialAction.Battle, static given => Battles.Battle(given.Id("sourceObjId"), given.Id("targetObjId")));
        // A troop that is gone has no destination, so the wait ends instead of holding up the
        // script. The next waits treat a missing object the same way.
        On(WaitMoveEnd, static (given, token) => Wait.Until(() => Named(given)?.Destination is null, token));
        On(WaitBattleStart, static (given, token) => Wait.Until(() => Named(given)?.FieldObj.IsInBattle ?? true, token));
        On(WaitBattleEnd, EndBattle);
        // The ratio must fall below the limit: with `hpRatio` 0.5, a troop at exactly half keeps
        // the script waiting.
        On(
            WaitBelowHpRatio,
            static (given, token) =>
                Wait.Until(() => Named(given) is not { } one || one.FieldObj.GetHpRatio() < given.Number("hpRatio"), token)
        );
        On(Invincible, static given => Named(given)?.Invincible = given.Id("invincible") > 0);
        On(AttackEarlyWarning, ShowWarning);
        On(TrackingFieldObject, Track);
        On(OrganizeTroopConfirm, ConfirmTroop);
        // While some fog is left this writes null, which also drops a value that an earlier action
        // put into `_clearEarly`.
        On(CheckFogAllCleared, given => _clearEarly = FogManager.Instance.FogData.IsAllCleared ? given.Whole(0) : null);
        On(
            WaitNpcDespawn,
            static async (_, token) =>
            {
                // The lock is released when the wait ends, and also when it is cancelled.
                using var camera = View.LockCamera(nameof(WaitNpcDespawn));
                await Wait.Until(static () => FieldObjectContextManager.Instance.GetTutorialNPC() is null, token);
            }
        );
        // The troops are copied into a list first, so a request that changes the troop collection
        // cannot disturb the loop.
        On(
            UserTroopReturn,
            static _ => TroopManager.Instance.GetPlayerUserTroops().ToList().ForEach(static troop => troop.RequestMoveToHome())
        );
        On(FocusNpc, TouchNpc);
        On(
            CheckWorldView,
            static (_, _) =>
                View.CurrentViewCity.CurrentValue is null
                    ? Task.CompletedTask
                    : CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field)
        );
        // The position is read once, so the camera goes to where the object stands now and does
        // not follow it; `Track` does that.
        On(
            FocusFieldObject,
            (given, token) => Named(given) is { } one ? MoveCamera(one.FieldObj.GetWorldPosition(), given, token) : Task.CompletedTask
        );
        On(FocusFieldCoord, (given, token) => MoveCamera(PlaceOf(given), given, token));
        On(BattleBattleTextNpc, Shout);
        On(BattleFxPlay, PlayEffect);
        On(BattleFxEnd, EndEffects);
        On(TutorialCityMove, EnterBattleField);
        On(TutorialCityMoveOut, (_, token) => LeaveBattleField(token));
    }

    private static ClientControlFieldObject? Named(TutorialParameter given) => Battles.GetClientControlFieldObject(given.Id("objectId"));

    /// <summary>
    /// Needs the city's `Tiler`, and throws without one.
    /// </summary>
    private static Vector2 PlaceOf(TutorialParameter given) =>
        MathUtil.SwizzleXY(Construction.Tiler!.GridPositionToWorldPosition(new GridPosition((int)given.Id("x"), (int)given.Id("y"))));

    // Sets a new troop's strength, its side and its direction. The script gives damage in percent.
    private static void Arm(ClientControlFieldObject? spawned, TutorialParameter given)
    {
        if (spawned is null)
            return;
        // A script value of 25 becomes 0.25, which `TutorialBattle` hands to the opponent's
        // `TakeDamage` for each blow; the skill's value is used the same way when a skill is cast.
        spawned.NormalDamagePerTurn = given.Number("noramlDamagePerTurn") / 100;
        spawned.SkillDamagePerTurn = given.Number("skillDamagePerTurn") / 100;
        // Added after each blow the troop strikes. Its skill is cast in the first turn that begins
        // with enough rage, so at 50 per turn, starting from 0, a skill that costs 100 comes in
        // the third turn of blows.
        spawned.RagePointPerTurn = (int)given.Id("ragePointPerTurn");
        // Without a name the troop keeps the relationship it was spawned with; a name that cannot
        // be parsed gives `None`.
        if (given["relationship"] is { Length: > 0 } name)
            spawned.Relationship = Enum.TryParse<ERelationship>(name, ignoreCase: true, out var relationship)
                ? relationship
                : ERelationship.None;
        (spawned.FieldObj as FieldObjectTroop)?.SetDirection((int)given.Number("angle"));
    }

    /// <summary>
    /// Looks the troop up again after the fight, since it may be gone by then. Only a player's
    /// troop with soldiers left leads to the victory; for an NPC or a beaten troop the step just
    /// ends.
    /// </summary>
    private async Task EndBattle(TutorialParameter given, CancellationToken token)
    {
        await Wait.Until(() => !Battles.IsInBattle(Named(given)), token);
        if (Named(given)?.FieldObj is FieldObjectUserTroop { CurSoldierAmount: > 0 } && CurrentTemplate is { } won)
            await Celebrate(won, token);
    }

    // Tells the server that the player has won the fight of this row, and shows the victory. The server pays for the fight, so it is told
    // before the row's last lines are spoken. The counters wait until the rewards have flown to them.
    private async Task Celebrate(DataCenter.TutorialForced.DataNode won, CancellationToken token)
    {
        const float SecondsBeforeBanner = 0.9f;
        // Enemy ids without a row in the table are dropped by `OfType`, so they add no spoils.
        var enemies = won.GetEnemyIds().Select(DataContext.Tables.NpcLevel.GetDataNodeByIndex).OfType<DataCenter.NpcLevel.DataNode>();
        var spoils = enemies.SelectMany(static enemy => enemy.DisplayRewardList).ToList();
        // Owns the locks on the currency counters. It is disposed on every way out, so a cancelled
        // celebration does not leave them locked.
        using var held = new Lifetime();
        foreach (var one in spoils)
            if (one.StuffType == EStuffType.Currency && Enum.TryParse<ECurrencyType>(one.StuffId, out var type))
                TrailEffectManager.Instance.LockCurrencyAmountText(type).EndWith(held);
        Tell(won.TemplateId);
        ShowWarning(new TutorialParameter("show:false"));
        Windows.TutorialToggleHUDUIAnchor("topright", true);
        await Wait.Seconds(SecondsBeforeBanner, token);
        await UIVictory.Show(spoils, token);
    }

    private static void ShowWarning(TutorialParameter given)
    {
        var warnings = EarlyWarningManager.Instance.CategoryRotation;
        if (given.Flag("show"))
            warnings.ShowEffect(EEarlyWarningCategory.Attack);
        else
            warnings.DeactiveOrCancelEffect();
    }

    /// <summary>
    /// The tracking target is set only after the camera has arrived, so the two do not compete. If
    /// the script is cancelled on the way, the wait is given up and no target is set. For an
    /// unknown id, null is passed on as the target.
    /// </summary>
    private static async Task Track(TutorialParameter given, CancellationToken token)
    {
        var target = Named(given)?.FieldObj;
        if (target is not null)
            await CameraSettingResource.Instance.TryCameraAction(target).WaitAsync(token);
        View.SetCameraTrackingTarget(target);
    }

    // Presses the march button for the player.
    private static async Task ConfirmTroop(TutorialParameter given, CancellationToken token)
    {
        // Waits for the fully opened state, so the button is not pressed while the window is still
        // opening.
        await TutorialScreen.Expect(
            static () => Windows.GetOpenedUI<UIOrganizeTroopPopup>() is { State: UIBase.EState.Opened },
            "the formation",
            token
        );
        var popup = Windows.GetOpenedUI<UIOrganizeTroopPopup>()!;
        popup.MarchButton.OnClick.Raise();
        await TutorialScreen.Expect(() => popup.IsClosingOrClosed, "the march", token);
    }

    private async Task TouchNpc(TutorialParameter given, CancellationToken token)
    {
        if (Named(given)?.FieldObj is not { } npc)
            return;
        // The position is passed as a function, so `Touch` can read it anew if the NPC moves. The
        // selection itself is made by the next line, not by the player's finger.
        await Lead().Touch(npc.GetWorldPosition, given.Number("delay"), token);
        npc.OnSelect2(Vector2.Zero);
    }

    // Moves the camera. Between the views of city and map, clouds hide the change: on the tutorial's field much of the land is seen beside
    // the city, and it looks different in the two views.
    private async Task MoveCamera(Vector2 place, TutorialParameter given, CancellationToken token)
    {
        var (distance, seconds) = (given.Number("cameraDistance"), given.Number("delay"));
        // Compares the view of the current camera with the view that belongs to the new distance.
        // If both are city or both are map, moving and zooming run together over `delay` seconds;
        // otherwise the camera jumps behind the curtain and `delay` is not used.
        if (LODViewResource.IsVillageView(View.CurrentLod) == LODViewResource.IsVillageView(View.GetLODByDistance(distance)))
        {
            await Task.WhenAll(View.MoveToTarget(place, seconds), View.Zoom(distance, seconds));
            return;
        }
        var curtain = Lead().Curtain;
        await curtain.Close(token);
        View.SetViewPointOnField(place, teleport: true);
        View.DistanceFromViewPoint = distance;
        await curtain.Open(token);
    }

    /// <summary>
    /// Raises the event on the client itself. A key without a row in the table shows nothing.
    /// </summary>
    private static void Shout(TutorialParameter given)
    {
        if (DataContext.Tables.BattleText.GetDataNode(given[1]) is { } row)
            BattleManager.Instance.OnBattleText.Raise(
                new SC_BATTLE_TEXT { targetObjectId = given.Whole(0), battleTextTId = row.TemplateId }
            );
    }

    private void PlayEffect(TutorialParameter given)
    {
        var (targetId, isAttached, loops) = (given.Id("targetObjId"), given.Flag("attachToTarget"), given.Flag("looping"));
        var target = Battles.GetClientControlFieldObject(targetId)?.FieldObj;
        var view = target is null ? null : FieldObjectManager.Instance.GetFieldObject(target.ObjectId);
        // Gives up when a named or needed target has no view, and when a looping effect is not
        // attached, since `EndEffects` could not find it to stop it. With `targetObjId` 0, not
        // attached and not looping, the effect plays at the cell `x`, `y`; with `targetObjId` 7
        // and no such object, nothing plays.
        if (view is null && (isAttached || targetId != 0) || loops && !isAttached)
            return;
        // Taken once, so an effect that is not attached stays where the target stood when it
        // began.
        var place = new Vector3(target?.GetWorldPosition() ?? PlaceOf(given), 0);
        var effect = EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                EffectId = given["effectId"],
                SpaceType = EffectManager.EParticleSpaceType.LocalSpace,
                Looping = loops,
                CheckDurationOnly = loops,
                Duration = loops ? EffectManager.InfiniteLifeTime : given.Number("duration"),
                AttachedTransform = isAttached ? view!.Owner : null,
                StartPosition = isAttached ? null : () => place,
            }
        );
        // A looping effect has no end of its own, so this entry is the only way to stop it from
        // here.
        if (isAttached)
            _tutorialEffects.Add((targetId, effect));
    }

    private void EndEffects(TutorialParameter given)
    {
        // The effects are stopped before their entries go, because the entries hold the references
        // needed to stop them.
        foreach (var (_, effect) in _tutorialEffects.Where(one => one.ObjectId == given.Whole(0)))
            effect.ReserveForceStop();
        _tutorialEffects.RemoveAll(one => one.ObjectId == given.Whole(0));
    }

    private async Task EnterBattleField(TutorialParameter given, CancellationToken token)
    {
        var curtain = Lead().Curtain;
        if (!IsInBattleField && FieldManager.Instance.TryGetFieldStateContext(EClientFieldType.ForcedTutorialBattle, out var context))
        {
            // The order matters: the clouds must cover the screen before anything changes, the
            // context must hold the city's position before the field is entered, and the city is
            // added to the new field before the camera turns to it.
            await curtain.Close(token);
            ((ForcedTutorialBattleFieldContext)context).CityPosotion = new Vector2(given.Number("x"), given.Number("y"));
            FieldManager.Instance.Enter(
                FieldManager.FieldEntryData.CreateEntryParam(given.Whole(1), EClientFieldType.ForcedTutorialBattle)
            );
            Battles.AddMyCity();
            ShowCity();
        }
        await curtain.Open(token);
    }

    private async Task LeaveBattleField(CancellationToken token)
    {
        var curtain = Lead().Curtain;
        if (IsInBattleField)
        {
            VillageManager.Instance.MyVillage?.ExpectPictures();
            await curtain.Close(token);
            // Troops and fights are cleared while the battle field is still the current one; only
            // then is it left.
            Battles.Clear();
            FieldManager.Instance.Exit();
            ShowCity();
        }
        await curtain.Open(token);
    }

    // Turns the camera to the city. Called while clouds hide the screen.
    private static void ShowCity()
    {
        // Tracking ends first, as a target set by `Track` could otherwise pull the camera away
        // from the city again.
        View.StopTracking();
        View.SetViewPointOnField(MathUtil.SwizzleXY(VillageManager.Instance.MyVillagePosition), teleport: true);
        View.DistanceFromViewPoint = CityCameraDistance;
    }
}
