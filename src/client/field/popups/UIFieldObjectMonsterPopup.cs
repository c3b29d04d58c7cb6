using DataCenter;

namespace Verdanth;

/// <summary>Base of the panels of monsters, nests and bosses, which are fought for a reward.</summary>
public abstract class UIFieldObjectMonsterPopup : UIFieldObjectBasePopup
{
    [Required]
    private Label _txtmStory;

    [Required]
    private FieldFact _soldiers,
        _recommended,
        _actionPoints,
        _remainTime;

    [Required]
    private UIBaseItemList _rewardStuffs;

    // The list of rewards together with its heading.
    private SceneObject? _rewards;

    /// <summary>The values that the panel shows about its monsters. The line of a value that is null is hidden.</summary>
    protected sealed record Card(IEnumerable<DisplayReward> Rewards, EAction Actions)
    {
        public string? Story { get; init; }
        public (long Count, int Tier)? Recommended { get; init; }
        public DateTime? LeavesAt { get; init; }
    }

    /// <summary>Returns the values to show; null when the panel has no object.</summary>
    protected abstract Card? Describe();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        TargetFieldObject?.OnBattleChanged.Listen(_disposables, ShowSoldiers);
    }

    /// <summary>
    /// Returns the path of the image that shows the object in the panel. For a troop of monsters, it shows their leader. For a nest, it
    /// also shows the dragon on it, if there is such an image.
    /// </summary>
    protected override string? GetPicture(FieldObjectCommon one)
    {
        var usual = base.GetPicture(one);
        var full = one is FieldObjectTroop troop
            ? $"troops/{DataContext.Tables.CommanderBasic.GetDataNodeByIndex(troop.PrimaryCommanderId)?.AnimationKey}-idle-3-0"
            : $"{usual}-home";
        return FieldSprites.Get(full) is null ? usual : full;
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (TargetFieldObject is not { } one || Describe() is not { } card)
            return;
        _txtmStory.Text = card.Story;
        _txtmStory.Owner.Active = !string.IsNullOrEmpty(card.Story);
        ShowSoldiers(one);
        _recommended.Show(
            card.Recommended is var (count, tier) ? StringUtil.FormatUI("RecommendTroopInfo", count.ToThousandSeperated(), tier) : null
        );
        ShowActionPoints(one);
        _remainTime.CountDown(card.LeavesAt);
        ShowRewards(_rewardStuffs, [.. card.Rewards.OrderBy(static reward => reward.Index)]);
        _rewards.SetActiveSafe(card.Rewards.Any());
        ShowActions(card.Actions);
    }

    /// <summary>
    /// Returns when the object disappears: `seconds` after `spawnTime`. Null if `seconds` is 0, since the object then stays.
    /// </summary>
    protected static DateTime? EndOf(DateTime spawnTime, long seconds) => seconds > 0 ? spawnTime.AddSeconds(seconds) : null;

    // Shows the action points that an attack would cost, with the troop that the game proposes for it.
    private void ShowActionPoints(FieldObjectCommon one)
    {
        var plan = new MarchPlan(one.GetWorldPosition(), one, ETargetType.Action, null, []);
        var proposal = plan.NeedActionPoint == 0 || IsVisiting ? null : new Formation(plan);
        var cost = proposal?.ActionPoints ?? plan.NeedActionPoint;
        _actionPoints.Show(
            proposal is { SavedActionPoints: > 0 and var saved }
                ? StringUtil.FormatUI("MapObject_CheaperAttack", saved)
                : StringTable.GetUIString("MapObject_ActionPoints"),
            cost > 0 && !one.IsWandering ? cost.ToThousandSeperated() : null
        );
    }

    // Shows the number of soldiers that are left. If some have been lost, the original number is shown too.
    private void ShowSoldiers(FieldObjectCommon one)
    {
        var left = one.CurSoldierAmount.ToThousandSeperated();
        if (one.CurSoldierAmount < one.MaxSoldierAmount)
            left += "/" + one.MaxSoldierAmount.ToThousandSeperated();
        _soldiers.Show(one.CurSoldierAmount > 0 ? left : null);
    }
}
