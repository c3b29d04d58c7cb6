/*
 * Looks up a player by name when typing ends and adds the result to a list without duplicates.
 * `Search` leads to `OnUserSearchComplete`, which keeps the player in `_userSearchResult`; Add
 * then moves that player into `_recipients`, redraws the list and selects the row. An edit of the
 * name goes through `Forget`, which drops the result and the running search together.
 */
namespace Verdanth;

/// <summary>Finds players by their exact names, and lists the added ones, to choose one for a chat.</summary>
public sealed class UINormalChatRecipientPanel : UIWidget
{
    [Required]
    private UIScrollListView RecipientList;

    [Required]
    private TextField UserSearch;

    [Required]
    private UIORVEKButton AddButton;
    private UIWidgetBaseSwitcher SearchValidSwitcher = new();

    // The running search for the name in the input field.
    private readonly Lifetime _search = new();
    private readonly List<ChatUserInfo> _recipients = [];
    private ChatUserInfo? _userSearchResult;

    // True when Add was tapped before the search has ended: the player is then added once found. The tap itself ends the typing, which
    // starts the search.
    private bool _addsWhenFound;

    public ChatUserInfo? TargetRecipient => RecipientList.SelectedItem as ChatUserInfo;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _recipients.Clear();
        Forget();
        UserSearch.Changed.Listen(_disposables, _ => Forget());
        UserSearch.Ended.Listen(_disposables, Search);
        AddButton.OnClick.Listen(_disposables, OnAddButtonClicked);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _search.Clear();
    }

    private void Forget()
    {
        // `Search` starts only while `_search` holds nothing, so clearing it here is what lets the
        // next name be looked up.
        _search.Clear();
        _userSearchResult = null;
        _addsWhenFound = false;
        SearchValidSwitcher.SetActiveWidgets("None");
    }

    private void Search(string name)
    {
        // A name with a running search or a result is not looked up twice; one that found nobody
        // can be tried again.
        if (name.Length > 0 && _search.Count == 0 && _userSearchResult is null)
            _search.Run(async token => OnUserSearchComplete(await UserSearchManager.Instance.Find(name, token)));
    }

    private void OnUserSearchComplete(CharacterContextData? found)
    {
        _userSearchResult = found?.ToChatUserInfo();
        SearchValidSwitcher.SetActiveWidgets(found is null ? "Invalid" : "Valid");
        if (MyCharacterContextManager.Instance.IsMyCharacter(UserSearch.Text))
            UIToastManager.Instance.ShowToast("ServerError_FailedChattingPrivateSelf");
        if (_addsWhenFound)
            OnAddButtonClicked();
    }

    private void OnAddButtonClicked()
    {
        // A tap during the search is only remembered here; `OnUserSearchComplete` calls this
        // method again once the answer is in.
        _addsWhenFound = _search.Count > 0;
        if (_userSearchResult is not { } found)
            return;
        var index = IndexOf(found);
        // A player already listed keeps the place but gets the fresh data. A new one is appended:
        // with two recipients, the old count 2 becomes its index.
        if (index >= 0)
            _recipients[index] = found;
        else
        {
            index = _recipients.Count;
            _recipients.Add(found);
            UserSearch.Text = "";
        }
        ShowRecipients(index);
    }

    private void ShowRecipients(int chosen)
    {
        RecipientList.Show<UIChatRecipientItemBase, ChatUserInfo>(
            _recipients,
            static (row, player) => row.SetData(player),
            keepPlace: true
        );
        RecipientList.SelectItem(chosen);
        // Scrolls only when the chosen item has no row, so that `keepPlace` otherwise holds.
        if (RecipientList.RowOf(chosen) is null)
            RecipientList.StartAt(chosen);
    }

    private int IndexOf(ChatUserInfo player) => _recipients.FindIndex(one => one.characterId == player.characterId);
}
