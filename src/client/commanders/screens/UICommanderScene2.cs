/*
 * Runs the commanders' main screen on top of the stage and the busy handling of
 * `UICommanderBaseScene`. A pick in the list is only stored; `OnFrame` takes it up once the screen
 * accepts input, and `SelectCommander` preloads it before `ShowCommander` makes it current. That
 * leads to `UpdateProperty`, which redraws the values and calls `OnOwnedChanged` for the parts
 * that depend on the player's belongings. The buttons open other screens or popups, except for
 * summoning, which sends a request and keeps the screen busy until it has ended.
 */
using ClientNetwork;
using static Verdanth.CommanderSceneSetting;

namespace Verdanth;

/// <summary>
/// The commanders' main screen: the list, the selected commander on the stage, that commander's values, and the buttons that improve them.
/// </summary>
public sealed class UICommanderScene2 : UICommanderBaseScene
{
    [Required]
    private UICommanderList2 _commanderList;

    [Required]
    private UIORVEKButton _cbLevel,
        _cbGrade,
        _cbAbility,
        _cbBlessing,
        _cbSkill,
        _cbSummon;
    private Reddot? _abilityReddot,
        _blessingReddot,
        _skillReddot,
        _summonReddot;
    private SceneObject? _abilityLock;
    private Label? _abilityCondition;
    private UICommanderSpeech? _speech;
    private UICommanderSheet? _sheet;
    private UICommanderGrade? _commanderGrade;
    private UICommanderLevel? _commanderLevel;
    private UICommanderExp? _commanderExp;
    private UICommanderCost? _summonCost;
    private List<SceneObject> _trSummon = [],
        _trUnsummon = [];

    /// <summary>
    /// Written by the list and emptied by `OnFrame`, so of several picks made while the screen is
    /// busy only the last one counts.
    /// </summary>
    private CommanderData? _reservedSelectCommanderData;

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => ("DefaultScene", null);

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _commanderList.ItemSelectEvent.Listen(_subscriptions, commander => _reservedSelectCommanderData = commander);
        _commanderExp?.OnExpUpClicked.Listen(_subscriptions, UICommanderExpUpPopup.Open);
        OnTap(_cbLevel, OnLevelClicked);
        OnTap(_cbGrade, () => OpenCommanderScene(UIType.Grade, "CommanderGradeScene"));
        OnTap(_cbSkill, () => OpenCommanderScene(UIType.Skill, "CommanderSkillScene"));
        OnTap(_cbBlessing, () => OpenCommanderScene(UIType.Blessing, "CommanderBlessingScene"));
        OnTap(_cbAbility, OnAbilityClicked);
        OnTap(_cbSummon, () => RunBusy(Summon));
    }

    protected override void HandleInitialize()
    {
        // The list comes first because the base call may ask `GetFirstCommander`, which reads the
        // list's entry 0. The selection is marked after that call, when `Commander` is set.
        _commanderList.Initialize(ECommanderListContextType.CommanderScene);
        base.HandleInitialize();
        _commanderList.CommanderSelect(Commander);
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => UpdateProperty());
    }

    protected override CommanderData GetFirstCommander() => _commanderList.GetCommanderData(0) ?? base.GetFirstCommander();

    // Shows the commander picked last. While the screen is busy, the pick waits.
    protected override void OnFrame()
    {
        if (_reservedSelectCommanderData is not { } picked || !CanInput())
            return;
        // Emptied before loading starts, so that a value found here during `SelectCommander` can
        // only be a newer pick.
        _reservedSelectCommanderData = null;
        if (picked != Commander)
            RunBusy(_ => SelectCommander(picked));
    }

    private async Task SelectCommander(CommanderData picked)
    {
        // Holds what is preloaded until the stage has been given the commander. It is tied to the
        // screen as well, in case that closes during the load.
        var loaded = new Lifetime().EndWith(_disposables);
        await CommanderScene3DFullBehaviour.Preload(picked.DataNode, UIType.Main, loaded);
        // A newer pick makes this one obsolete: tap A, then B while A loads, and A is skipped.
        // Once the busy state ends, `OnFrame` starts on B.
        if (_reservedSelectCommanderData is null)
        {
            _speech?.Silence();
            ShowCommander(picked);
        }
        _disposables.Remove(loaded);
        loaded.Dispose();
    }

    protected override void UpdateProperty()
    {
        _sheet?.SetData(Commander, showPreview: true);
        _commanderGrade?.Set(Commander.Grade);
        _commanderLevel?.SetData(Commander);
        _commanderExp?.SetData(Commander);
        _trSummon.SetActiveSafe(Commander.IsSummoned);
        _trUnsummon.SetActiveSafe(!Commander.IsSummoned);

        // Decides which of two buttons is active: grade if the next grade can be had now,
        // otherwise level, which is dimmed at the highest level.
        var canGradeUp = !Commander.IsMaxGrade() && Commander.CanUpgradeNextGrade();
        _cbGrade.SetActiveSafe(canGradeUp);
        _cbLevel.SetActiveSafe(!canGradeUp);
        _cbLevel.State = NormalIf(!Commander.IsMaxLevel());
        _cbAbility.State = NormalIf(Commander.IsAbilityLockReleased());
        _abilityLock.SetActiveSafe(!Commander.IsAbilityLockReleased());
        _abilityCondition.SetTextSafe(StringUtil.FormatUI("AbilityUnlockCondition", Commander.DataNode?.AbilityUnlockLevel));
        OnOwnedChanged();

        _summonReddot?.UpdateReddotBinding(new HasCommanderSummonReddot { Id = Commander.Id });
        _abilityReddot?.UpdateReddotBinding(new HasCommanderAbilityReddot { Id = Commander.Id });
        _skillReddot?.UpdateReddotBinding(new HasCommanderSkillReddot { Id = Commander.Id });
        _blessingReddot?.UpdateReddotBinding(new HasCommanderBlessingReddot { Id = Commander.Id });
    }

    protected override void OnOwnedChanged()
    {
        _summonCost?.SetData(Commander.GetSummonStatueItem());
        _cbSummon.State = NormalIf(Commander.CanSummon());
    }

    private void OnLevelClicked()
    {
        if (Commander.IsMaxLevel())
            UIToastManager.Instance.ShowToast("CommanderLevelUp_MaxLevel");
        else
            UICommanderExpUpPopup.Open(Commander);
    }

    private void OnAbilityClicked()
    {
        // Opens directly rather than through `OpenCommanderScene`, so this screen doesn't fade out
        // and the stage's view doesn't move first.
        if (Commander.IsAbilityLockReleased())
            UISceneManager.Instance.OpenScene("CommanderAbilityScene", HandOver);
        else
            UIToastManager.Instance.ShowToast("FailedAbilityLocked");
    }

    private async Task Summon(CancellationToken token)
    {
        // Held until the method ends, on the early returns and on an exception too.
        using var offersWait = PackageManager.Instance.CRM.LockUpdate();
        if (!Commander.CanSummon())
        {
            UIToastManager.Instance.ShowToast("Fail_GodSummonNotAlready");
            return;
        }
        // The request names one inventory entry by its object id, so the first entry of that
        // statue is used.
        if (InventoryManager.Instance.GetItemListById(Commander.GetSummonStatueItem()!.Id) is not [var statues, ..])
            return;
        var request = new CS_COMMANDER_SUMMON { commanderTemplateId = Commander.TemplateId, itemObjectId = statues.ItemObjectId };
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_SUMMON>(request);
        token.ThrowIfCancellationRequested();
        if (reply?.result != EResultCS.Success)
            return;
        // `Commander` is still the one of the request, since `OnFrame` takes no pick while the
        // screen is busy.
        await UIPubScene.ShowNewCommanderSceneOnly(Commander.Id);
        token.ThrowIfCancellationRequested();
        _speech?.Silence();
    }
}
