/*
 * Guides the player through a memorial's stages, with everything shown derived from `State`.
 * `HandleInitialize` binds the buttons and listens to the memorial, and each change of it runs
 * `UpdateProperty`, which picks the reward and the buttons that fit. Digging out is a direct
 * request to the server in `Discover`, whereas restoring and waking both go through `SendScout`.
 * The wait option is kept in `ScoutManager`, not in the panel.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The panel of a memorial: its kind, its state, and the button for the next step, which is to dig it out, restore it or wake it.
/// </summary>
public sealed class UIFieldObjectMemorialLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _state;

    [Required]
    private Label _txtmDescription,
        _txtmHoldPosition;

    // The reward for digging the memorial out or for restoring it, whichever comes next. Hidden once the memorial is restored.
    [Required]
    private SceneObject _rewardObj;

    [Required]
    private UIBaseItemList _rewards;

    [Required]
    private UIORVEKButton _btnDiscover,
        _btnRestore,
        _btnMemorialActivatingOrDeactive,
        _btnMemorialStatInfo;

    [Required]
    private Toggle _btnScoutWaitOption;

    private FieldObjectMemorial? Memorial => TargetFieldObject as FieldObjectMemorial;

    /// <summary>
    /// The help text follows the same split as the map's panels. Without a memorial the text for
    /// the time before restoring is used.
    /// </summary>
    protected override string? InfoText =>
        StringTable.GetUILayerPopupHelpString(
            Memorial is { IsRestored: true }
                ? "UIFieldObjectMemorialAfterRestoreLayerPopup"
                : "UIFieldObjectMemorialBeforeRestoreLayerPopup"
        );

    // The panel always shows the memorial's name. On the map the name is only shown once the memorial is restored.
    protected override string GetTitle(FieldObjectCommon one) =>
        Memorial is { } memorial ? StringTable.GetMemorialNameString(memorial.Node.Id) ?? "" : base.GetTitle(one);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Memorial is not { } memorial)
            return;
        memorial.OnUpdate.Listen(_disposables, _ => UpdateProperty());
        OnClick(_btnDiscover, () => Discover(memorial).Forget());
        OnClick(_btnRestore, () => SendScout(memorial));
        OnClick(_btnMemorialActivatingOrDeactive, () => SendScout(memorial));
        OnClick(_btnMemorialStatInfo, static () => UIManager.Instance.OpenPopupAsync("UIMemorialInfoPopup"));
        // The stored choice is put on the toggle before the listener is added, so that only later
        // changes by the player are written back.
        _btnScoutWaitOption.SetQuietly(ScoutManager.WillBeWaitAfterScout);
        _btnScoutWaitOption.Changed.Listen(_disposables, static isOn => ScoutManager.WillBeWaitAfterScout = isOn);
        // The cast drops the fraction: a waiting time of 90 seconds is shown as 1 minute.
        var minutes = (int)ScoutManager.GetWaitingTime().TotalMinutes;
        _txtmHoldPosition.Text = StringUtil.FormatUI("UIFogExplorationLayerPopup_ScoutWaitingOptionNoitce", minutes);
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        UpdateInfo();
        if (Memorial is not { State: var state } memorial)
            return;
        _state.Show(StringTable.GetUIString($"MemorialState_{(int)state}"));
        _txtmDescription.Text = StringTable.GetMemorialDescString(memorial.Node.Id);

        var isBuried = state == EMemorialState.Excavatable;
        var (found, restored) = (memorial.Node.MemorialExcavateRewardNode, memorial.Node.MemorialRestoreRewardNode);
        // Only a buried memorial shows the excavation reward; any other state selects the
        // restoring one. A restored memorial selects it too, but the row is hidden just below.
        DisplayReward reward = isBuried
            ? new(0, found.StuffType, found.StuffId, found.StuffAmount)
            : new(0, restored.StuffType, restored.StuffId, restored.StuffAmount);
        _rewardObj.Active = !memorial.IsRestored;
        ShowRewards(_rewards, [reward]);

        _btnDiscover.Owner.Active = isBuried;
        _btnMemorialStatInfo.Owner.Active = memorial.IsRestored;
        ShowWork(_btnRestore, EMemorialState.Restorable, EMemorialState.Restoring);
        ShowWork(_btnMemorialActivatingOrDeactive, EMemorialState.Deactive, EMemorialState.Activating);
        // The pattern covers both states, so `!IsVisiting` applies to each. The option appears
        // only when a scout can still be sent, not while the work is under way.
        _btnScoutWaitOption.Owner.Active = !IsVisiting && state is EMemorialState.Restorable or EMemorialState.Deactive;
        ShowActions(EAction.None);

        // Shows a button while its step is due or begun, and dims it once begun. For
        // `_btnRestore`, `Restorable` gives a normal button, `Restoring` a dimmed one, and
        // `Active` hides it.
        void ShowWork(UIORVEKButton button, EMemorialState due, EMemorialState begun)
        {
            button.Owner.Active = state == due || state == begun;
            button.State = state == due ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        }
    }

    /// <summary>
    /// Asks the server to dig the memorial out and shows the reward only if it succeeds. On a
    /// failed or missing reply the panel stays as it is.
    /// </summary>
    private async Task Discover(FieldObjectMemorial memorial)
    {
        var reply = await NetworkManager.Instance.Send<SC_MEMORIAL_EXCAVATED_REWARD>(
            new CS_MEMORIAL_EXCAVATED_REWARD { spawnTemplateId = memorial.SpawnTemplateId }
        );
        if (reply is not { result: EResultCS.Success })
            return;
        UIRewardSystem.Instance.ShowMessageToast(reply.rewardList);
        // The panel's target may have changed during the wait. The reward toast is still due then,
        // but the trails and the closing belong only to the memorial that was dug out.
        if (Memorial != memorial)
            return;
        // The trails start at the first reward item, so they must be launched before the panel
        // closes.
        foreach (var stuff in reply.rewardList)
            TrailEffectManager.Instance.TrailOnStuffAcquire(_rewards.GetItem(0)?.Owner, stuff.type, stuff.templateId, stuff.amount);
        Close();
    }

    /// <summary>
    /// Checks from the most basic condition on: without an observation post the toast names the
    /// level needed to build one, then any refusal for this memorial is shown. Only if both pass
    /// does the dispatch window open.
    /// </summary>
    private static void SendScout(FieldObjectMemorial memorial)
    {
        if (ScoutManager.ObservationPost is null)
            UIToastManager.Instance.ShowToastFormat(
                "FailedNoneObservationPostNotMemorialRestore",
                ConstructionManager.Instance.GetNextLevelForMoreBuild(EBuildingType.ObservationPost, 0)
            );
        else if (ScoutManager.GetMemorialRefusal(memorial) is { } refusal)
            UIToastManager.Instance.ShowToast(refusal);
        else
            ScoutManager.Instance.OpenDispatch(memorial);
    }
}
