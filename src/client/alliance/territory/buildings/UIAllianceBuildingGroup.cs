using DataCenter;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;
using TypeRow = DataCenter.AllianceBuildingType.DataNode;

namespace Verdanth;

/// <summary>
/// A folding group in the territory window, with the cards of one type of building or with the alliance's resource fields.
/// </summary>
public sealed class UIAllianceBuildingGroup : UIFoldingGroup
{
    private sealed record Card(BuildingRow Row, AllianceObjectData? Building);

    [Required]
    private Picture _iconImage;

    [Required]
    private Label _nameText,
        _countText,
        _descText;

    [Required]
    private Reddot _reddot;

    [Required]
    private UIBaseItemList _allianceBuildingItemList,
        _resourceItemList;

    private Map<string, Sprite> _icons = [];

    // The type of building that the group was last filled with. When the group is filled with the same type again, it stays folded or
    // unfolded as it was.
    private string? _subject;

    public void SetData(TypeRow type)
    {
        var alliance = AllianceManager.Instance;
        var name = type.Id.ToString();
        SetSubject(name, type.ShowBuildingCardAtStart, hasCards: true);
        _nameText.Text = StringTable.GetAllianceBuildingTypeNameString(name);
        _descText.Text = StringTable.GetAllianceBuildingTypeDescString(name);
        _countText.Text =
            $"{alliance.GetBuildings(type.Id).Count()}/{AllianceStatUtil.GetBuildingLimitCount(type.Id, type.BuildingTypeLimit)}";
        _reddot.UpdateReddotBinding(
            new HasAllianceBuildingReddotFromId { BuildingType = type.Id, ActivationTag = ReddotTagHelper.AllianceReddotTag.TagValue }
        );
        var cards = DataContext.Tables.AllianceBuilding.DataList.Where(row => row.BuildingType == type.Id).SelectMany(CardsOf).ToList();
        _allianceBuildingItemList.AddOrUpdateItems<UIAllianceBuilding>(
            cards.Count,
            (index, card) => card.SetData(cards[index].Row, cards[index].Building)
        );
    }

    public void UseAsAllianceResourceGroup(List<AllianceResourceCountData> counts)
    {
        var table = DataContext.Tables.FieldObjectAllianceResourceObject;
        var isSeason = MyCharacterContextManager.Instance.InSvSServer();
        var rows = Array.FindAll(
            table.DataList,
            row => isSeason || row.AllianceResourceObjectType != EAllianceResourceObjectType.AllianceRedStoneMine
        );
        SetSubject("AllianceResource", startsExpanded: false, hasCards: false);
        _nameText.Text = StringUtil.FormatUI("AllianceResourceObject");
        _descText.Text = StringUtil.FormatUI("AllianceResourceObjectInfo");
        _countText.Text = counts.Sum(static one => (long)one.count).ToThousandSeperated();
        _reddot.UpdateReddotBinding(null);
        _resourceItemList.AddOrUpdateItems<UIAllianceTerritoryResourceItem>(
            rows.Length,
            (index, item) => item.SetData(rows[index], CountOf(rows[index].AllianceResourceObjectType))
        );

        long CountOf(EAllianceResourceObjectType kind) =>
            counts
                .Where(one => table.GetDataNodeByIndex(one.templateId)?.AllianceResourceObjectType == kind)
                .Sum(static one => (long)one.count);
    }

    /// <summary>Updates progress and durability on the cards, if the group is unfolded.</summary>
    public void UpdateCards()
    {
        if (!_allianceBuildingItemList.Owner.ActiveInTree)
            return;
        foreach (var card in _allianceBuildingItemList.GetItems<UIAllianceBuilding>())
            card.UpdateCondition();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _subject = null;
    }

    // Returns a card for each building of this kind, and one without a building, which offers to build another, unless the alliance has as
    // many as it may have. A row can leave out the cards of active, undamaged buildings.
    private static IEnumerable<Card> CardsOf(BuildingRow row)
    {
        foreach (var building in AllianceManager.Instance.GetBuildings(row.TemplateId))
            if (
                row.ShowActiveBuildingCard
                || building is not { state: ETerritoryState.Activate, buildingState: EAllianceBuildingState.Activate }
            )
                yield return new Card(row, building);
        if (
            AllianceUtil.GetConstructUnavailableReasonPrecalculated(row, ignoreCostCheck: false)
            != EConstructUnavailableReason.OverBuildingCount
        )
            yield return new Card(row, null);
    }

    private void SetSubject(string subject, bool startsExpanded, bool hasCards)
    {
        if (_subject != subject)
            SetExpend(startsExpanded);
        _subject = subject;
        _iconImage.Sprite = _icons.Get(subject);
        _allianceBuildingItemList.Owner.Active = hasCards;
        _resourceItemList.Owner.Active = !hasCards;
    }
}
