using DataCenter;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// A kind of soldier with its category, its tier and a mark that it can be upgraded. New templates for it derive from the template
/// `SoldierIcon`.
/// </summary>
public class UIStuffIconSoldier : UIStuffIcon
{
    private Picture? _categoryImage,
        _tierIcon;
    private SceneObject? _growthableObject;

    public SoldierRow? DataNode { get; private set; }
    public Sprite? CategoryIcon { get; set; }
    public Sprite? TierIcon { get; set; }
    public bool IsGrowthable { get; set; }

    public override UIStuffIconSoldier SetDataBySoldier(SoldierRow? row, long amount, UIStuffIconContextParams context = default)
    {
        if (row is null)
        {
            ResetData();
            return this;
        }
        base.SetDataBySoldier(row, amount, context);
        DataNode = row;
        TierIcon = GradeSprite;
        Background = ItemNormalResource.Instance.FindTierBackground(row.UnitTier);
        CategoryIcon = StuffUtil.FindIcon(row.UnitCategory.ToString().ToLowerInvariant());
        return this;
    }

    public UIStuffIconSoldier SetDataBySoldier(string id, long amount, UIStuffIconContextParams context = default) =>
        SetDataBySoldier(DataContext.Tables.Soldier.GetDataNode(id), amount, context);

    public UIStuffIconSoldier SetDataBySoldier(int templateId, long amount, UIStuffIconContextParams context = default) =>
        SetDataBySoldier(DataContext.Tables.Soldier.GetDataNodeByIndex(templateId), amount, context);

    public UIStuffIconSoldier SetDataBySoldier(SoldierData record, UIStuffIconContextParams context = default) =>
        SetDataBySoldier(record.templateId, record.amount, context);

    public override void ResetData()
    {
        base.ResetData();
        (DataNode, CategoryIcon, TierIcon, IsGrowthable) = (null, null, null, false);
    }

    public override void Apply()
    {
        base.Apply();
        // A soldier whose picture is that of its category does not show it twice.
        ShowIfAny(_categoryImage, CategoryIcon == Icon ? null : CategoryIcon);
        ShowIfAny(_tierIcon, TierIcon);
        _growthableObject.SetActiveSafe(IsGrowthable);
    }
}
