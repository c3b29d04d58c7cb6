using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The panel of what belongs to nobody and is fought for a reward: monsters, nests, bosses.</summary>
public abstract class UIFieldObjectMonsterPopup : UIFieldObjectBasePopup
{
    [Required]
    private Label _txtmStory = null!;

    [Required]
    private FieldFact _soldiers = null!,
        _recommended = null!,
        _actionPoints = null!,
        _remainTime = null!;

    [Required]
    private UIBaseItemList _rewardStuffs = null!;

    /// <summary>The list with its heading.</summary>
    private SceneObject? _rewards;

    /// <summary>What one kind tells of itself. What is null has no line.</summary>
    protected sealed record Card(IEnumerable<DisplayReward> Rewards, EAction Actions)
    {
        public string? Story { get; init; }
        public (long Count, int Tier)? Recommended { get; init; }
        public DateTime? LeavesAt { get; init; }
    }

    /// <summary>Null without an object.</summary>
    protected abstract Card? Describe();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        TargetFieldObject?.OnBattleChanged.Listen(_disposables, ShowSoldiers);
    }

    /// <summary>A band's leader in full figure, and a nest with whoever sits on it.</summary>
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
        _txtmStory.Text = card.Story ?? "";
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

    /// <summary>Null for a life of 0 seconds, which has no end.</summary>
    protected static DateTime? EndOf(DateTime spawnTime, long seconds) => seconds > 0 ? spawnTime.AddSeconds(seconds) : null;

    // The price for the troop that will be proposed.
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

    // Whoever was attacked and not beaten lacks some of them.
    private void ShowSoldiers(FieldObjectCommon one)
    {
        var left = one.CurSoldierAmount.ToThousandSeperated();
        if (one.CurSoldierAmount < one.MaxSoldierAmount)
            left += "/" + one.MaxSoldierAmount.ToThousandSeperated();
        _soldiers.Show(one.CurSoldierAmount > 0 ? left : null);
    }
}
