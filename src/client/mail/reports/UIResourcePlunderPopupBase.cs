/*
 * Lists the loot with one UIResourcePlunderItemBase per troop; SetData must come before
 * HandleInitialize, which builds the rows once.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The window with what each troop has plundered from a city.</summary>
public sealed class UIResourcePlunderPopupBase : UIPopupBase
{
    [Required]
    private UIBaseItemList Items;
    private CityLootSchema _schema = new();

    public void SetData(CityLootSchema schema) => _schema = schema;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // With an empty lootData the callback never runs, so index 0 is not read.
        Items.MakeAnew<CityLootTroopData, UIResourcePlunderItemBase>(
            _schema.lootData,
            (troop, row) => row.SetData(troop, isFirstItem: troop == _schema.lootData[0])
        );
    }
}
