/*
 * Offers the usable commanders whose caption contains the search text and gives the template id of
 * the chosen one.
 */
using System.Globalization;
using DataCenter;
using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>The widget of a parameter that is a commander's template id. The commander is chosen by name.</summary>
public sealed class UICheatCommandParam_CommanderDropdown : UICheatCommandParamBase
{
    [Required]
    private DropList _dropdownParam;

    [Required]
    private TextField _inputFieldSearch;

    /// <summary>
    /// In the same order as the options of the list, whose index therefore picks the row.
    /// </summary>
    private CommanderRow[] _found = [];

    /// <summary>
    /// Gives an empty string when the search finds nobody.
    /// </summary>
    public override string GetParamString() =>
        _found.ElementAtOrDefault(_dropdownParam.Value)?.TemplateId.ToString(CultureInfo.InvariantCulture) ?? "";

    protected override void BindCallback(Action changed)
    {
        Filter("");
        _dropdownParam.Changed.Listen(Life, _ => changed());
        // Filters before the next listener calls `changed`, so that the caller reads the id from
        // the new list.
        _inputFieldSearch.Changed.Listen(Life, Filter);
        _inputFieldSearch.Changed.Listen(Life, _ => changed());
    }

    private void Filter(string search)
    {
        // The caption holds name and id, so either can be searched, with case. An empty search
        // matches all.
        _found = Array.FindAll(DataContext.Tables.CommanderBasic.DataList, row => row.UseAble && Caption(row).Contains(search));
        _dropdownParam.Options = [.. _found.Select(Caption)];
        _dropdownParam.SetQuietly(0);
        _dropdownParam.ShowCaption();
    }

    private static string Caption(CommanderRow row) => $"{StringTable.GetCommanderNameString(row.Id)}({row.Id})";
}
