using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Finds players by their exact names and lists those that were added.</summary>
public sealed class UINormalChatRecipientPanel : UIWidget
{
    [Required]
    private UIScrollListView RecipientList = null!;

    [Required]
    private TextField UserSearch = null!;

    [Required]
    private UIORVEKButton AddButton = null!;
    private UIWidgetBaseSwitcher SearchValidSwitcher = new();

    private readonly List<ChatUserInfo> _recipients = [];
    private ChatUserInfo? _userSearchResult;

    // A tap on Add also ends the typing, so it comes before the search has answered.
    private bool _isSearching,
        _addsWhenFound;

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

    private void Forget()
    {
        _userSearchResult = null;
        _isSearching = false;
        _addsWhenFound = false;
        SearchValidSwitcher.SetActiveWidgets("None");
    }

    private void Search(string name)
    {
        if (name.Length == 0 || _userSearchResult is not null)
            return;
        _isSearching = true;
        UserSearchManager.Instance.PerformUserSearch(name, found => OnUserSearchComplete(name, found));
    }

    private void OnUserSearchComplete(string name, CharacterContextData? found)
    {
        if (IsDead || IsClosingOrClosed || name != UserSearch.Text)
            return;
        _isSearching = false;
        _userSearchResult = found?.ToChatUserInfo();
        SearchValidSwitcher.SetActiveWidgets(found is null ? "Invalid" : "Valid");
        if (_addsWhenFound)
            OnAddButtonClicked();
    }

    private void OnAddButtonClicked()
    {
        _addsWhenFound = _isSearching;
        if (_userSearchResult is not { } found)
            return;
        _recipients.RemoveAll(one => one.characterId == found.characterId);
        _recipients.Insert(0, found);
        RecipientList.Show<UIChatRecipientItemBase, ChatUserInfo>(_recipients, static (row, player) => row.SetData(player));
        RecipientList.SelectItem(0);
        UserSearch.Text = "";
    }
}
