/*
 * Runs single tutorial actions by hand against a live game and realm, and checks their effect on
 * troops, camera, main screen, locks and scouts. Most tests call WaitAtLine, which plays the story
 * up to an untapped line of a chosen template; that line holds the script still while Do starts an
 * action and waits for its end. Two tests instead follow the story to a certain order within a
 * template. Actions that are meant to stay pending are started through TutorialAction directly,
 * since Do would wait for them and fail. Nearly all tests end by asserting that no errors were
 * logged.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;
using static DataCenter.EForcedTutorialAction;

namespace Verdanth.Tests;

/// <summary>
/// Tests the tutorial's actions that its script does not use yet. They are run while one of the script's lines waits for a tap.
/// </summary>
public sealed class ScriptActionTests : NewcomerTest
{
    /// <summary>
    /// Both constants open a parameter list of `key:value` pairs. The same ids also appear as plain
    /// numbers in lookups and in `sourceObjId` or `targetObjId`, so they must be changed together.
    /// </summary>
    private const string Raiders = "objectId:-201";
    private const string Ours = "objectId:-202";

    /// <summary>
    /// Must be set before WaitAtLine, because its call to Begin already starts the game and the
    /// realm.
    /// </summary>
    private bool _isGrown;

    protected override bool Grown => _isGrown;

    private static ForcedTutorialBattleManager Battles => ForcedTutorialBattleManager.Instance;
    private static UIHUD Hud => (UIHUD)UISceneManager.Instance.CurrentUIScene!;

    [Fact]
    public void Troops_fight_until_they_are_hurt_and_two_blows_show_as_one()
    {
        WaitAtLine(template: 1);
        Do(NpcSpawn, $"{Raiders},templateId:9101,x:30,y:-30,noramlDamagePerTurn:5");
        Do(UserTroopSpawn, $"{Ours},soldierTemplateId:11,soldierAmount:100,x:10,y:-10,noramlDamagePerTurn:5");
        Do(UserTroopSpawn, "objectId:-203,soldierTemplateId:11,soldierAmount:100,x:10,y:-20,noramlDamagePerTurn:5");
        var (raiders, ours) = (Battles.GetClientControlFieldObject(-201)!.FieldObj, Battles.GetClientControlFieldObject(-202)!.FieldObj);
        Assert.Same(raiders, FieldObjectContextManager.Instance.GetTutorialNPC());
        Do(FocusFieldCoord, "x:30,y:-30,delay:0.5,cameraDistance:280");
        Assert.InRange((CameraManager.Instance.ViewPointOnField - raiders.GetWorldPosition()).Length(), 0, 1);

        Do(Invincible, $"{Ours},invincible:1");
        // Both troops must have arrived before either fights, so that their blows can fall
        // together.
        foreach (var id in (int[])[-202, -203])
        {
            Do(TroopMove, $"sourceObjId:{id},targetObjId:-201");
            Do(WaitMoveEnd, $"objectId:{id}");
        }
        // Listening starts before the first battle action, so no blow goes unrecorded. Each entry
        // is the number of attackers in one blow; the distinct values being just 2 means that
        // every blow named both troops, and none came as two separate blows.
        List<int> attackers = [];
        raiders.OnDamaged.Listen(blow => attackers.Add(blow.attackerIdList.Count));
        Do(EForcedTutorialAction.Battle, "sourceObjId:-202,targetObjId:-201");
        Do(EForcedTutorialAction.Battle, "sourceObjId:-203,targetObjId:-201");
        Do(WaitBattleStart, Ours);
        Assert.True(ours.IsInBattle);
        // The action ends once the ratio is down to 0.6. The range below reaches to 0.4 because
        // further damage may land before the check, while the invincible troop must still have its
        // full 100 soldiers.
        Do(WaitBelowHpRatio, $"{Raiders},hpRatio:0.6");
        Assert.InRange(raiders.GetHpRatio(), 0.4, 0.6);
        Assert.Equal(100, ours.CurSoldierAmount);
        Assert.Equal([2], attackers.Distinct());

        // Started without Do, which would wait here for a despawn that only the later TroopDespawn
        // brings about.
        var gone = Tutorial.TutorialAction(WaitNpcDespawn, "", default);
        Assert.False(gone.IsCompleted);
        Do(TroopDespawn, Raiders);
        Await(() => gone.IsCompleted);
        Assert.False(ours.IsInBattle);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_formed_troop_can_be_sent_for_the_player()
    {
        Begin();
        // Follow tests its condition before each tap, so the line of order 8 is still up when the
        // action runs.
        Follow(static () => Tutorial.CurrentOrder == 8 && Line is not null);
        Do(OrganizeTroopConfirm);
        Assert.False(UIManager.Instance.HasOpened<UIOrganizeTroopPopup>());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_effect_loops_on_a_troop_until_it_is_ended()
    {
        WaitAtLine(template: 1);
        Do(NpcSpawn, $"{Raiders},templateId:9101,x:8,y:-8,noramlDamagePerTurn:5");
        Do(FocusFieldObject, $"{Raiders},delay:0.5,cameraDistance:280");
        Await(static () => FieldObjectManager.Instance.GetFieldObject(-201) is not null);
        var view = FieldObjectManager.Instance.GetFieldObject(-201)!.Owner;
        // The active children before the effect are the baseline: one more after ten seconds shows
        // that the effect is attached and still running, and a return to the baseline shows that
        // it has ended.
        var parts = view.Children.Count(static one => one.Active);
        Do(BattleFxPlay, "effectId:monster_rise,targetObjId:-201,looping:true,attachToTarget:true");
        Runtime.Run(10);
        Assert.Equal(parts + 1, view.Children.Count(static one => one.Active));
        Do(BattleFxEnd, "-201");
        Await(() => view.Children.Count(static one => one.Active) == parts);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_search_finds_the_tutorials_enemy_and_a_waiting_action_ends_from_outside()
    {
        Begin();
        Follow(static () => Tutorial.CurrentOrder == 5);
        var raiders = FieldObjectContextManager.Instance.GetTutorialNPC()!.GetWorldPosition();
        // Moves the camera away first; otherwise it might already be near the raiders and the wait
        // after the search would prove nothing.
        Do(FocusFieldCoord, "x:0,y:0,delay:0.2,cameraDistance:280");
        Runtime.Run(5);
        FieldObjectManager.Instance.Search(DataContext.Tables.FieldObjectSearch.DataList[0]).Forget();
        Await(() => (CameraManager.Instance.ViewPointOnField - raiders).Length() < 5);

        // A failed result must leave the tutorial at order 5, while the reply after it, with its
        // result left at the default, moves it to 6.
        InRealm(static player => player.Send(new SC_TUTORIAL_FORCED_NPCSPAWN { result = EResultCS.FailedInvalidTutorial }));
        Assert.Equal(5, Tutorial.CurrentOrder);
        InRealm(static player => player.Send(new SC_TUTORIAL_FORCED_NPCSPAWN()));
        Await(static () => Tutorial.CurrentOrder == 6, 1);
        // The action fits but the name does not, so order 6 must survive five frames. Only the
        // matching `Npc_Attack` moves it to 7.
        Tutorial.ClearStep(EForcedTutorialAction.GuideEffect, "Another");
        Runtime.Step(5);
        Assert.Equal(6, Tutorial.CurrentOrder);
        Tutorial.ClearStep(EForcedTutorialAction.GuideEffect, "Npc_Attack");
        Await(static () => Tutorial.CurrentOrder == 7, 1);

        // The next step points at a button that is not on the screen, so the template begins again.
        Await(() => Restarts.Count == 1);
        // Reaching template 2 shows that the template can still be played through after it began
        // again.
        Follow(static () => Tutorial.CurrentTemplate!.TemplateId == 2);
    }

    [Fact]
    public void The_main_screen_is_taken_apart_and_contents_are_locked()
    {
        WaitAtLine(template: 2);
        Do(ToggleHUDUIAnchor, "BottomRight,true");
        Do(HamburgerMenu, "true");
        // The names are laid out in reverse sibling order: with `items` at index 4, `mail` is at
        // 3. The unknown name is skipped without an error.
        Do(SetHudBottomRight, "Inventory,mail,Nonsense");
        Assert.Equal(Seen("items")!.SiblingIndex - 1, Seen("mail")!.SiblingIndex);
        Do(HamburgerMenu, "false");
        Assert.False(UIManager.Instance.IsOpenedHudMainMenu);

        var corner = Hud.Owner.Child("TopLeft")!;
        Do(HudCustomActive, "TopLeft,alloff");
        Assert.DoesNotContain(corner.Children, static one => one.Active);
        // After `alloff` has hidden every child, exactly the named one returns. Its name is read
        // from the corner itself, and the unknown one after the semicolon changes nothing.
        Do(HudCustomActive, $"TopLeft,ON,{corner.Children[0].Name};Nonsense");
        Assert.Single(corner.Children, static one => one.Active);

        var contents = ContentsManager.Instance;
        Do(LockContents, "Mail");
        Assert.False(contents.TryCheckUnlock(EContentsType.Mail));
        Do(ClearLockContents);
        Assert.True(contents.TryCheckUnlock(EContentsType.Mail));
        // The command is written in lower case here but checked as the enum's `Package`, so its
        // case must not matter.
        Do(LockShortcutCommand, "package,Bazaar");
        Assert.False(contents.TryCheckUnlock(ShortcutManager.EShortcutCommand.Package, "Bazaar"));
        Do(ClearLockShortcutCommand);
        Assert.True(contents.TryCheckUnlock(ShortcutManager.EShortcutCommand.Package, "Bazaar"));

        Do(EnterConstructionMode, "Orchard");
        Do(ChangeConstructionCategory, $"{(int)EBuildingCategory.Military}");
        Await(() => Seen("Build_Hospital") is not null);
        Do(CloseCustomUI, nameof(UIBuildingConstructionLayerPopup));
        Await(() => Seen("Build_Hospital") is null);
        Do(WaitVillageView);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Items_can_be_used_until_the_step_ends_and_work_is_waited_for()
    {
        WaitAtLine(template: 5);
        // An action whose parameter cannot be read uses a default.
        Do(LockShortcutCommand, "Nonsense");
        using (var patience = new CancellationTokenSource())
        {
            // Started without Do because it has to stay pending: two seconds pass without its
            // completion, and then the token is cancelled so that the wait does not linger into
            // the steps below.
            var watch = Tutorial.TutorialAction(CheckTimeJob, "Research,3", patience.Token);
            Runtime.Run(2, 0.1);
            Assert.False(watch.IsCompleted);
            patience.Cancel();
        }
        Assert.Equal(5, Tutorial.CurrentTemplate!.TemplateId);
        Follow(static () => Tutorial.CurrentOrder == 7);
        // Counted at order 7, before the player is led to use the item; on reaching order 8
        // exactly one must be gone.
        var owned = InventoryManager.Instance.GetItemHaveAmount("Accelerate_ALL_1M");
        Follow(static () => Tutorial.CurrentOrder == 8);
        Assert.Equal(owned - 1, InventoryManager.Instance.GetItemHaveAmount("Accelerate_ALL_1M"));
    }

    [Fact]
    public void A_scout_is_sent_a_troop_called_home_and_a_template_ends_early_without_fog()
    {
        _isGrown = true;
        WaitAtLine(template: 7);
        Do(CheckScoutUI);
        var scout = ScoutManager.Instance.Scouts[0];
        ScoutManager.Instance.ExploreNearestFog(scout, isChosen: false).Forget();
        Await(() => Seen("explore") is not null);
        // The click is raised on the button itself, so no finger has to reach it while the
        // script's line is up.
        Seen("explore")!.Find<UIORVEKButton>()!.OnClick.Raise();
        Await(static () => UIManager.Instance.HasOpened<UIScoutProcessionLayerPopup>());
        Runtime.Run(1, 0.1);
        // With the scout's window now open, the action sends the scout off, which shows as
        // MoveToTarget. The call at the start of the test only had to complete.
        Do(CheckScoutUI);
        Await(() => scout.State == EScoutState.MoveToTarget);

        // A spot 20 away from the city keeps the troop outside, so that UserTroopReturn has one to
        // call home.
        var outside = MyCharacterContextManager.Instance.CityPosition + new System.Numerics.Vector2(0, -20);
        FieldObjectPathUtil.RequestTroopMake(1, 0, [new() { templateId = 11, amount = 10 }], outside, 0, true, null).Forget();
        Runtime.Run(10);
        Assert.Single(TroopManager.Instance.GetPlayerUserTroops());
        Do(UserTroopReturn);
        Await(static () => !TroopManager.Instance.GetPlayerUserTroops().Any());

        // Under fog the action completes but leaves the forced tutorial running. Once the fog is
        // cleared, the same call ends it.
        Do(CheckFogAllCleared, "7");
        Assert.True(Tutorial.Force);
        Cheat("FogAllClear");
        Do(CheckFogAllCleared, "7");
        Await(static () => !Tutorial.Force);
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// Starts game and realm itself, so it has to come first in a test. The line it stops at is
    /// left untapped.
    /// </summary>
    private void WaitAtLine(int template)
    {
        Begin();
        Follow(() => Tutorial.CurrentTemplate?.TemplateId == template && Line is not null);
    }

    private void Do(EForcedTutorialAction action, string parameter = "")
    {
        // The default token cannot be cancelled, so an action that hangs fails through Await's 30
        // seconds, with its name and parameter in the message. IsCompleted is also true for a
        // failed action; GetResult then throws its exception, which would otherwise go unnoticed.
        var done = Tutorial.TutorialAction(action, parameter, default);
        Await(() => done.IsCompleted, what: $"{action} {parameter}");
        done.GetAwaiter().GetResult();
        Runtime.Step(2);
    }
}
