/*
 * Shows the monster that the player can call next, with its rewards, its price and the likely
 * outcome of a fight. `Fill` sets `_node`, binds the handlers and calls `UpdateProperty`, which
 * runs again on each `OnUpdateVozizid`. Cleared level and spawn state are read from `EventData`
 * each time, so the page holds no copy that could grow stale. `Challenge` and `Search` send their
 * requests and give the object in the reply to `FieldObjectManager`.
 */
using System.Numerics;
using DataCenter;
using SpawnRow = DataCenter.EventSpawnVozizid.DataNode;

namespace Verdanth;

/// <summary>The page of the event in which the player calls a monster onto the map, and a stronger one after each victory.</summary>
public sealed class UIEventSpawnVozizidPage : UIEventPageBase
{
    private readonly AssetSlot<Sprite> _portrait = new();

    [Required]
    private UICostButtonWidget _btnChallengeCost;
    private Picture? _imgNpc;
    private Label? _txtmNpcName;
    private Label? _txtmNpcLevel;

    // The monster's number of soldiers, and how a fight with it is likely to end.
    private Label? _txtmOutlook;
    private Label? _txtmNpcDesc;
    private UIBaseItemList? _rewards;
    private UIORVEKButton? _btnSearch;
    private UIORVEKButton? _btnClose;
    private UIORVEKButton? _btnShortcut;

    /// <summary>
    /// Set in `Fill`. `Level`, `Monster` and the methods below read it without a check, so none of
    /// them may run earlier.
    /// </summary>
    private SpawnRow _node = null!;

    /// <summary>
    /// Without server data, no level counts as cleared, and no monster as spawned.
    /// </summary>
    private int ClearLevel => EventData.RunningServerData?.clearedLevel ?? 0;
    private bool IsSpawned => EventData.RunningServerData?.isSpawned == true;
    /// <summary>
    /// One above the last cleared level, but never above the highest. With a maximum of 10,
    /// clearing 3 gives 4, and clearing 10 still gives 10, so the last monster stays on show when
    /// the event is over.
    /// </summary>
    private int Level => Math.Min(ClearLevel + 1, _node.SpawnInfoNode.MaxLevel);
    private DataCenter.NpcLevel.DataNode? Monster => NpcManager.GetNpcLevelDataNodeByGroupId(_node.SpawnInfoNode.NpcGroupId, Level);
    private string? MonsterName => StringTable.GetNpcNameString(Monster?.Id ?? "");

    protected override void Fill()
    {
        base.Fill();
        // The row is never missing: an event without one doesn't begin.
        _node = DataContext.Tables.EventSpawnVozizid.GetDataNode(EventData.ContentsId)!;
        EventManager.Instance.OnUpdateVozizid.Listen(_disposables, _ => UpdateProperty());
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ShowCost()).EndWith(_disposables);
        _btnChallengeCost.Button.OnClick.Listen(_disposables, () => Challenge().Forget());
        _btnSearch?.OnClick.Listen(_disposables, () => Search().Forget());
        _btnClose?.OnClick.Listen(
            _disposables,
            () => UIToastManager.Instance.ShowToastFormat("Fail_EventSpawnVozizidAllClear", MonsterName)
        );
        _btnShortcut?.OnClick.Listen(_disposables, () => StartShortcut(_node.ShortCutCommand));
        // Hides the outlook and the button below until it is known how a fight is likely to end.
        _txtmOutlook.SetTextSafe("");
        _btnShortcut.SetActiveSafe(false);
        UpdateProperty();
    }

    /// <summary>
    /// Shows exactly one of the close, challenge and search buttons. Being over takes precedence
    /// over a spawned monster, both here and in the notice text.
    /// </summary>
    private void UpdateProperty()
    {
        var isOver = ClearLevel >= _node.SpawnInfoNode.MaxLevel;
        _btnClose.SetActiveSafe(isOver);
        _btnChallengeCost.SetActiveSafe(!isOver && !IsSpawned);
        _btnSearch.SetActiveSafe(!isOver && IsSpawned);
        _txtmNpcDesc.SetTextSafe(
            (isOver, IsSpawned) switch
            {
                (true, _) => StringTable.GetUIString("EventSpawnVozizid_CloseNotice"),
                (_, true) => StringTable.GetUIString("EventSpawnVozizid_AlreadyNotice"),
                _ => StringUtil.FormatUI("EventSpawnVozizid_ReadyNotice", Monster?.RefNodeBy_GroupId()?.NeedActionPoint ?? 0),
            }
        );
        _txtmNpcName.SetTextSafe(MonsterName);
        _txtmNpcLevel.SetTextSafe(StringUtil.FormatUI("EventSpawnVozizid_Level", Level, _node.SpawnInfoNode.MaxLevel));
        _disposables.Run(async token =>
        {
            // Waits a frame, so that the page opens at once: judging the fight is slow.
            await Wait.NextFrame(token);
            ShowOutlook(isOver);
        });
        _rewards.ShowRewards(QuestRewards.Of(Monster?.DisplayRewardList ?? []));
        // If a link in this chain is missing, the picture is left as it is.
        if (Monster?.RefNodeBy_TroopPreset()?.RefNodeBy_MainCommanderBasicSet()?.ProfileImagePath is { } picture)
            _imgNpc.SetSpriteSafe(_portrait.Get(picture, Life));
        ShowCost();
    }

    // Shows how a fight is likely to end. The button that leads to training is hidden when the player is likely to win.
    private void ShowOutlook(bool isOver)
    {
        // A missing monster or troop counts as 0 soldiers.
        var soldiers = Monster?.RefNodeBy_TroopPreset()?.SoldierList.Sum(static group => group.Count) ?? 0;
        var troop = new Formation(new MarchPlan(Vector2.Zero, null, ETargetType.Action, null, []));
        var outcome = troop.JudgeAgainst(Monster);
        // The outcome's name is part of the text's key: `Victory` looks up `MarchOutcome_Victory`.
        // A new outcome therefore needs a text of its own.
        _txtmOutlook.SetTextSafe(
            isOver
                ? ""
                : StringUtil.FormatUI(
                    "EventSpawnVozizid_Outlook",
                    soldiers.ToThousandSeperated(),
                    StringTable.GetUIString($"MarchOutcome_{outcome}")
                )
        );
        // `Fill` hid this button; it appears for any outcome but `Victory`, as long as levels are
        // left.
        _btnShortcut.SetActiveSafe(!isOver && outcome != DifficultyPowerHelper.EExpectedDifficulty.Victory);
    }

    /// <summary>
    /// Also runs when the player's resources change. The price comes from the same field that
    /// `Challenge` checks, so the two must be changed together.
    /// </summary>
    private void ShowCost() =>
        _btnChallengeCost.SetCost(
            new(
                EStuffType.Point,
                nameof(EPointType.ActionPoint),
                _node.SpawnInfoNode.NeedSpawnActionPoint,
                UIStuffIconContextParams.ShowLackAmountPopupWithColor
            )
        );

    private async Task Challenge()
    {
        // When this returns true, no request is sent, and nothing here resumes the challenge
        // later; the player has to press the button again.
        if (UIItemUsePopupHelper.OpenCurrencyChargePopup(nameof(EPointType.ActionPoint), _node.SpawnInfoNode.NeedSpawnActionPoint))
            return;
        var request = new CS_EVENT_SPAWN_VOZIZID_SPAWN { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        // The buttons aren't switched here. That happens in `UpdateProperty`, when
        // `OnUpdateVozizid` is raised.
        if (await NetworkManager.Instance.Send<SC_EVENT_SPAWN_VOZIZID_SPAWN>(request) is { result: EResultCS.Success } reply)
            FieldObjectManager.Instance.ProcessSearchVozizid(reply.objectData);
    }

    private async Task Search()
    {
        // Comes before the request, so the player sees the notice whatever the server answers.
        UIToastManager.Instance.ShowToastFormat("Fail_EventSpawnVozizid_AlreadySpawn", MonsterName);
        var request = new CS_EVENT_SPAWN_VOZIZID_SEARCH { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        if (await NetworkManager.Instance.Send<SC_EVENT_SPAWN_VOZIZID_SEARCH>(request) is { result: EResultCS.Success } reply)
            FieldObjectManager.Instance.ProcessSearchVozizid(reply.objectData);
    }
}
