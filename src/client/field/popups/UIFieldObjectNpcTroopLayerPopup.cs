using DataCenter;

namespace Verdanth;

/// <summary>
/// The panel of a camp's monsters, which a single troop can attack. If their level is too high for the player, it offers to search for
/// weaker ones.
/// </summary>
public sealed class UIFieldObjectNpcTroopLayerPopup : UIFieldObjectMonsterPopup
{
    [Required]
    private Label _txtmNpcUnlockSearchDesc,
        _txtzOwnerName;

    [Required]
    private UIORVEKButton _btnSearch;

    // When this is on, troops stay where they have fought instead of going home.
    [Required]
    private Toggle _toggleMaintain;

    // Whether the monsters are on their way to a city. While they are, the player's troops cannot march at them.
    private bool IsPassing => Npc is { IsWandering: true };

    private FieldObjectNpcTroop? Npc => TargetFieldObject as FieldObjectNpcTroop;

    // The highest level that the player may attack, if the level of these monsters is higher. Null if it is not, and while the monsters
    // are on their way to a city.
    private int? Limit
    {
        get
        {
            if (Npc is not { NpcType: ENPCType.Barbarian or ENPCType.Tutorial } npc || IsPassing)
                return null;
            var limit = MyCharacterContextManager.Instance.GetNPCKillMax(npc.NpcType);
            return limit > 0 && limit < npc.NpcLevel ? limit : null;
        }
    }

    protected override void HandleInitialize()
    {
        _toggleMaintain.IsOn = !TroopManager.Instance.ReturnOnNPCBattleEnd;
        base.HandleInitialize();
        _toggleMaintain.Changed.Listen(_disposables, SetStayAfterFight);
        OnClick(_btnSearch, Search);
        MyCharacterContextManager.Instance.OnNPCKillMaxChanged.Listen(_disposables, UpdateProperty);
        FieldObjectManager.Instance.OnUpdateNpcTroop.Subscribe(_disposables, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        var limit = Limit;
        _btnSearch.Owner.Active = limit is not null;
        _txtmNpcUnlockSearchDesc.Owner.Active = limit is not null;
        _txtmNpcUnlockSearchDesc.Text = StringUtil.FormatUI(
            FieldSearchRows.IsForLater(limit ?? 0) ? "NpcUnlockLater" : "NpcUnlock_Desc",
            limit
        );
        _toggleMaintain.Owner.Active = limit is null && !IsVisiting && !IsPassing;
        var owner = Npc?.OwnerName ?? "";
        _txtzOwnerName.Owner.Active = owner.Length > 0;
        _txtzOwnerName.Text = StringUtil.FormatUI("SpawnNpc_UserName", Markup.Literal(owner));
        base.UpdateProperty();
    }

    protected override Card? Describe() =>
        Npc is { LevelNode: { } row } npc
            ? new Card(
                IsPassing
                    ? []
                    : row.DisplayRewardList.Select(static one => new DisplayReward(one.Index, one.StuffType, one.StuffId, one.StuffAmount)),
                Limit is null && !IsPassing ? EAction.Attack | EAction.Rally : EAction.None
            )
            {
                Story = IsPassing ? null : StringTable.GetString(row.TroopInfoString),
                LeavesAt = EndOf(npc.SpawnTime, npc.AliveTimeSec),
            }
            : null;

    // Sets whether troops stay where they have fought. Troops that already march at these monsters or fight them are ordered again with the
    // new setting, which costs no action points.
    private void SetStayAfterFight(bool stays)
    {
        TroopManager.Instance.ReturnOnNPCBattleEnd = !stays;
        if (Npc is not { } npc)
            return;
        foreach (var troop in TroopManager.Instance.GetPlayerUserTroops().Where(troop => troop.MoveTargetObjectId == npc.ObjectId))
            if (troop.IsMovingState || npc.Attackers.Contains(troop.ObjectId))
                FieldObjectPathUtil.RequestMove(troop.ObjectId, npc.ObjectId, npc.GetWorldPosition(), !stays, onFailure: null);
    }

    private void Search()
    {
        if (Limit is not { } limit)
            return;
        Close();
        ShortcutManager.Instance.StartShortcut($"OpenFieldObjectSearchLayerPopup({EFieldSearchType.Barbarian},{limit})");
    }
}
