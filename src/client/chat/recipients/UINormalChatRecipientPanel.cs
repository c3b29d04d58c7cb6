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
        UserSearch.Ended.Listen(_disposables, name => Search(name).Forget());
        AddButton.OnClick.Listen(_disposables, OnAddButtonClicked);
    }

    private void Forget()
    {
        _userSearchResult = null;
        _isSearching = false;
        _addsWhenFound = false;
        SearchValidSwitcher.SetActiveWidgets("None");
    }

    private async Task Search(string name)
    {
        if (name.Length == 0 || _isSearching || _userSearchResult is not null)
            return;
        _isSearching = true;
        // One that runs already, for another name or another window, would swallow this one.
        await Wait.Until(static () => !UserSearchManager.Instance.IsSearching, _disposables.Token);
        if (name == UserSearch.Text)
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
        var index = IndexOf(found);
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

    // Whoever was chosen stays so.
    private void ShowRecipients(int inView)
    {
        var chosen = TargetRecipient;
        RecipientList.Show<UIChatRecipientItemBase, ChatUserInfo>(
            _recipients,
            static (row, player) => row.SetData(player),
            keepPlace: true
        );
        if (chosen is not null)
            RecipientList.SelectItem(IndexOf(chosen));
        if (RecipientList.RowOf(inView) is null)
            RecipientList.StartAt(inView);
    }

    private int IndexOf(ChatUserInfo player) => _recipients.FindIndex(one => one.characterId == player.characterId);
}
