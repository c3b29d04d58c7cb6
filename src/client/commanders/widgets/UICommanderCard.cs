/*
 * Fills whichever labels and pictures the card has from a commander's data, looking up the emblem
 * through the commander's row and its civilization's row.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Shows who a commander is: name, epithet, rarity and the emblem of the civilization.</summary>
public sealed class UICommanderCard : UIWidget
{
    private readonly AssetSlot<Sprite> _emblem = new();
    private Label? _nameText,
        _subNameText,
        _rarityText;
    private Picture? _civilizationIcon,
        _rarityPlate;

    public void SetData(CommanderData commander)
    {
        _nameText.SetTextSafe(commander.Name);
        _subNameText.SetTextSafe(commander.SubName);
        // The text id contains the name of the enum value, so renaming a rarity also means
        // renaming its text.
        _rarityText.SetTextSafe(StringTable.GetUIString($"CommanderRarity_{commander.RarityType}"));
        _rarityPlate?.Color = CommanderResource.Instance.FindRarityColor(commander.RarityType);
        // If either row is missing, the emblem is left as it was.
        if (commander.DataNode is { } row && DataContext.Tables.CivilizationBasic.GetDataNode(row.CivilizationId) is { } people)
            _civilizationIcon.SetSpriteSafe(_emblem.Get(people.Icon, Life));
    }
}
