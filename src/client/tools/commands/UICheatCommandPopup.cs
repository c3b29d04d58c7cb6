/*
 * Keeps one command line in `_inputFieldCheatCommand` and sends it on a click or on submit. In
 * command mode the user types the line. Otherwise `WriteLine` builds it from the selected row's id
 * and the widgets' values, again after each change of a widget. A new search runs `Filter`, then
 * `UpdateCheatItem`, which rebuilds the widgets and the line. Mode, search text, selected index
 * and last typed line are kept in `OrvekPlayerPrefs`.
 */
using DataCenter;
using ItemRow = DataCenter.CheatCommand.ItemNode;

namespace Verdanth;

/// <summary>Sends one command line, typed or put together from a row of `CheatCommand`. A line with "#" runs on the client.</summary>
public sealed class UICheatCommandPopup : Component
{
    private const string ModeKey = "CheatCommandPopup_ToggleCommandMode";
    private const string IndexKey = "CheatCommandPopup_SelectIndex";
    private const string SearchKey = "CheatCommandPopup_Search";

    [Required]
    private Toggle _toggleCommandMode;

    [Required]
    private Toggle _toggleCustomMode;

    [Required]
    private DropList _dropdownCheatItem;

    [Required]
    private SceneObject _panelCustomContent;

    [Required]
    private SceneObject _paramContent;

    [Required]
    private TextField _inputFieldCheatCommand;

    [Required]
    private TextField _inputFieldSearch;

    [Required]
    private UIORVEKButton _btnSend;

    // The widget for a parameter whose own widget is missing, so that the other parameters keep their positions in the command.
    [Required]
    private Template _plainWidget;
    private UIORVEKButton? _btnClose;
    private Label? _description;

    /// <summary>
    /// In the order of the row's parameters, which is the order of the values in the line.
    /// </summary>
    private readonly List<UICheatCommandParamBase> _widgets = [];
    /// <summary>
    /// Matches the list's options index for index, so `Filter` must replace both together.
    /// </summary>
    private ItemRow[] _found = [];

    private bool IsCommandMode => _toggleCommandMode.IsOn;
    /// <summary>
    /// Null when the search finds no row.
    /// </summary>
    private ItemRow? Selected => _found.ElementAtOrDefault(_dropdownCheatItem.Value);

    // Restores the stored choices before it adds the listeners, so that nothing is stored meanwhile. The stored index counts in the
    // filtered list.
    protected override void OnFirstFrame()
    {
        (OrvekPlayerPrefs.GetBoolGlobal(ModeKey) ? _toggleCommandMode : _toggleCustomMode).SetQuietly(true);
        // Must come before `Filter`, which reads the search text from this field.
        _inputFieldSearch.SetQuietly(OrvekPlayerPrefs.GetStringGlobal(SearchKey));
        Filter(OrvekPlayerPrefs.GetIntGlobal(IndexKey));
        UpdateCheatItem();
        // Comes last, because `UpdateCheatItem` writes the selected row's id into the line, and
        // command mode has to put the stored line back over it.
        ShowMode();

        _toggleCommandMode.Changed.Listen(Life, _ => OnModeChanged());
        _dropdownCheatItem.Changed.Listen(Life, _ => OnChangedCheatItem());
        _inputFieldSearch.Changed.Listen(Life, OnSearch);
        _inputFieldCheatCommand.Submitted.Listen(Life, _ => OnClickedSend());
        _btnSend.OnClick.Listen(Life, OnClickedSend);
        _btnClose?.OnClick.Listen(Life, () => Owner.Active = false);
    }

    private void OnModeChanged()
    {
        OrvekPlayerPrefs.SetBoolGlobal(ModeKey, IsCommandMode);
        ShowMode();
    }

    private void ShowMode()
    {
        _panelCustomContent.Active = !IsCommandMode;
        _inputFieldCheatCommand.ReadOnly = !IsCommandMode;
        if (IsCommandMode)
            _inputFieldCheatCommand.Text = OrvekPlayerPrefs.GetStringGlobal(OrvekPlayerPrefsKey.LastInputCheatCommand);
        else
            WriteLine();
    }

    private void OnSearch(string text)
    {
        OrvekPlayerPrefs.SetStringGlobal(SearchKey, text);
        // The old index means nothing in the new list, so the selection starts again at the first
        // row, and the call below stores that.
        Filter(0);
        OnChangedCheatItem();
    }

    private void Filter(int index)
    {
        bool Matches(string text) => text.Contains(_inputFieldSearch.Text, StringComparison.CurrentCultureIgnoreCase);
        _found = Array.FindAll(
            DataContext.Tables.CheatCommand.ItemList,
            item => Matches(item.Id) || Matches(item.Title) || Matches(item.Desc)
        );
        _dropdownCheatItem.Options = [.. _found.Select(static item => $"{item.Title} ({item.Id})")];
        // With 10 rows found, a stored index of 12 becomes 9. With none found, the upper bound is
        // held at 0, as `Clamp` throws if it is below the lower one. The change is quiet, so
        // callers update the widgets themselves.
        _dropdownCheatItem.SetQuietly(Math.Clamp(index, 0, Math.Max(0, _found.Length - 1)));
        _dropdownCheatItem.ShowCaption();
    }

    private void OnChangedCheatItem()
    {
        UpdateCheatItem();
        OrvekPlayerPrefs.SetIntGlobal(IndexKey, _dropdownCheatItem.Value);
    }

    private void UpdateCheatItem()
    {
        // Immediate, so that the old widgets are gone before new ones are made under the same
        // parent.
        SceneObjectUtil.DestroyAllChildren(_paramContent, isImmediate: true);
        _widgets.Clear();
        foreach (var parameter in Selected?.ParamList ?? [])
        {
            var path = DataContext.Tables.CheatCommand.ParamWidgetMappingNode.GetWidgetDataNode(parameter.WidgetId)?.TemplatePath;
            var widget = (path is null ? null : Assets.Make(path, _paramContent))?.Find<UICheatCommandParamBase>();
            widget ??= _plainWidget.Make<UICheatCommandParamBase>(_paramContent)!;
            widget.SetCheatParamData(parameter, WriteLine);
            _widgets.Add(widget);
        }
        // Needed even without widgets, as a row without parameters still has to show its id.
        WriteLine();
        _btnSend.State = Selected is null ? EUIButtonState.Disable : EUIButtonState.Normal;
    }

    private void WriteLine()
    {
        // Id "Give" with the values 5 and 10 makes "Give 5 10". In command mode only the id is
        // written, as a start for typing.
        var values = IsCommandMode ? [] : _widgets.Select(static widget => " " + widget.GetParamString());
        _inputFieldCheatCommand.Text = Selected?.Id + string.Concat(values);
        _description.SetTextSafe(Selected?.Desc);
    }

    private void OnClickedSend()
    {
        var line = _inputFieldCheatCommand.Text;
        // Only typed lines are stored, so a line built from widgets doesn't replace the last typed
        // one.
        if (IsCommandMode)
            OrvekPlayerPrefs.SetStringGlobal(OrvekPlayerPrefsKey.LastInputCheatCommand, line);
        // Splits at the first space only: "Give 5 10" becomes "Give" and "5 10". A line that is
        // empty or starts with a space has an empty first word and isn't sent to the server.
        var words = line.Split(' ', 2);
        if (line.Contains('#'))
            CheatCommandExecuter.ExecuteCommand(line);
        else if (words[0].Length > 0)
            CheatManager.Send(words[0], words.ElementAtOrDefault(1) ?? "");
    }
}
