using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>How strong monsters are, and what they leave behind when they are beaten.</summary>
public sealed class UIFieldObjectNpcTroopLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private Picture _imgPortrait = null!;

    [Required]
    private Label _txtmInfoScript = null!;

    [Required]
    private Label _txtmSoldiers = null!;

    [Required]
    private Label _txtmActionPoint = null!;

    [Required]
    private UIBaseItemList _rewardStuffs = null!;

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (TargetFieldObject is not FieldObjectNpcTroop { LevelNode: { } row } npc)
            return;
        if (DataContext.Tables.CommanderBasic.GetDataNodeByIndex(npc.PrimaryCommanderId)?.FacePortraitPath is { } face)
            _imgPortrait.Sprite = Assets.Get<Sprite>($"portraits/{face}-round").EndWith(_disposables).Value;
        _txtmInfoScript.Text = StringTable.GetString(row.TroopInfoString) ?? "";
        _txtmSoldiers.Text = npc.CurrentSoldierCount.ToThousandSeperated();
        _txtmActionPoint.Text = npc.NeedActionPoint.ToThousandSeperated();
        var rewards = row.DisplayRewardList.OrderBy(static reward => reward.Index).ToList();
        _rewardStuffs.AddOrUpdateItems<UIStuffIcon>(
            rewards.Count,
            (index, icon) =>
                icon.SetData(
                        rewards[index].StuffType,
                        rewards[index].StuffId,
                        rewards[index].StuffAmount,
                        UIStuffIconContextParams.ShowTooltipOnly
                    )
                    .Apply()
        );
        ShowMarch(shown: true);
    }
}
