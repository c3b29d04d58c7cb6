using DataCenter;

namespace Verdanth;

/// <summary>The row of one troop, with what it has plundered. The first row is that of the rally's leader.</summary>
public sealed class UIResourcePlunderItemBase : UIBase
{
    [Required]
    private UIStuffIconCommanderPortrait PrimaryCommanderPortrait,
        SecondaryCommanderPortrait;

    [Required]
    private UIBaseItemList Currencies;
    private Label? CharacterName;
    private SceneObject? LeaderIcon;

    public void SetData(CityLootTroopData troop, bool isFirstItem)
    {
        CharacterName.SetTextSafe(Markup.Literal(troop.name));
        LeaderIcon.SetActiveSafe(isFirstItem);
        PrimaryCommanderPortrait.ShowCommander(troop.mainCommanderTID, troop.mainCommanderLevel);
        SecondaryCommanderPortrait.ShowCommander(troop.subCommanderTID, troop.subCommanderLevel);
        Currencies.ShowCurrencies(troop.currencies, includeZero: true);
    }
}
