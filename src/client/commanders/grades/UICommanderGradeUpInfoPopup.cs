/*
 * Opens through Open, which hands the commander to SetData once the popup exists; SetData then
 * writes the troop headings and builds one row per grade.
 */
namespace Verdanth;

/// <summary>All grades of a commander's rarity, with what each brings.</summary>
public sealed class UICommanderGradeUpInfoPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _commanderGradeUpInfoItemList;
    private Label? _txtmMainCommander,
        _txtmSubCommander;

    public static void Open(CommanderData commander) =>
        UIManager.Instance.OpenPopupAsync<UICommanderGradeUpInfoPopup>("UICommanderGradeUpInfoPopup", popup => popup.SetData(commander));

    public void SetData(CommanderData commander)
    {
        _txtmMainCommander.SetTextSafe(GradeGains.MainTroopsName);
        _txtmSubCommander.SetTextSafe(GradeGains.SubTroopsName);
        // Items count from 0 and grades from 1: a highest grade of 5 gives the items 0 to 4, for
        // grades 1 to 5.
        _commanderGradeUpInfoItemList.AddOrUpdateItems<UICommanderGradeUpInfoItem>(
            commander.GetMaxGrade(),
            (index, item) => item.SetData(commander, index + 1)
        );
    }
}
