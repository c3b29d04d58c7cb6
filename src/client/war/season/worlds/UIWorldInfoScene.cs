/*
 * Shows the worlds in a grid and finds one by its number. `HandleInitialize` copies the server
 * list, binds it to the grid and scrolls to the player's home world; a tap on a cell opens
 * `UIWorldDetailInfoPopup`. A search turns the text into a world id, the id into an index in
 * `_worlds`, and the index into a row.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The list of all known worlds by their numbers. Its tabs change only the title and description, not the list. Open it with
/// `UIMainMenu.OpenWorldList`, which fetches the worlds first.
/// </summary>
public sealed class UIWorldInfoScene : UIScene
{
    /// <summary>
    /// The order is that of the tabs. The names are part of the text keys, so a new kind needs its
    /// tab name, title and description.
    /// </summary>
    private static readonly EWorldType[] Kinds = [EWorldType.Kingdom, EWorldType.SvS];

    [Required]
    private Label TitleText,
        DescText;

    // The tabs, one for each of `Kinds`.
    [Required]
    private UITab ServerTab;

    [Required]
    private UIORVEKButton SearchButton;

    [Required]
    private TextField SearchField;

    [Required]
    private UIGridListView _serverList;

    private List<SocialServerInfo> _worlds = [];

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams =>
        (SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit ? "HUDVisit" : "DefaultScene", null);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        ServerTab
            .FindAllBelow<UITabItem>()
            .ShowEach(Kinds, static (tab, kind) => tab.SetText(StringTable.GetString($"WorldInfoTapName_{kind}")));
        ServerTab.OnTabItemClick.Listen(_disposables, OnTabClicked);
        // The handler isn't notified, so the next line calls it to fill in the first texts.
        ServerTab.SetToggleOn(0, notify: false);
        OnTabClicked(0);
        SearchButton.OnClick.Listen(_disposables, OnSearchClicked);
        SearchField.Submitted.Listen(_disposables, _ => OnSearchClicked());
        // A copy, so that the indexes from `IndexOf` keep matching the cells even if the manager's
        // list changes.
        _worlds = [.. SocialServerManager.Instance.ServerList];
        _serverList.Show<UIWorldInfoWorldListItem, SocialServerInfo>(
            _worlds,
            static (cell, world) => cell.SetData(world),
            static world => UIWorldDetailInfoPopup.Open(world).Forget()
        );
        ScrollTo(IndexOf(MyCharacterContextManager.Instance.ServerOriginId));
    }

    private void OnTabClicked(int index)
    {
        TitleText.Text = StringTable.GetString($"WorldInfoCategoryTitle_{Kinds[index]}");
        DescText.Text = StringTable.GetString($"WorldInfoCategoryDesc_{Kinds[index]}");
    }

    private int IndexOf(int worldId) => _worlds.FindIndex(world => world.ServerId == worldId);

    /// <summary>
    /// The grid scrolls by rows: with 4 columns, index 10 is in row 10 / 4 = 2.
    /// </summary>
    private void ScrollTo(int index) => _serverList.StartAt(index / _serverList.GetColumnCountVh(), 0.5f);

    private void OnSearchClicked()
    {
        // Accepts a number as the list shows it: " #12 " becomes "12". A lone "#" becomes empty
        // and counts as no input.
        var text = SearchField.Text.Trim().TrimStart('#');
        if (text.Length == 0)
        {
            UIToastManager.Instance.ShowToast("FailedWorldSearchNoneNumber");
            return;
        }
        // Text that is no world number and a world that isn't in the list both give -1, and so the
        // same message.
        var index = WorldUtil.TryGetWorldStringToId(text, out var id) ? IndexOf(id) : -1;
        if (index < 0)
        {
            UIToastManager.Instance.ShowToast("FailedDifferentWorldVisitInvalidWorld");
            return;
        }
        ScrollTo(index);
        _serverList.SelectItem(index, isNotify: false);
    }
}
