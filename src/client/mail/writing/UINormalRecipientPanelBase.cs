using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Recipients by name, and those with whom the player has lately exchanged letters.</summary>
public sealed class UINormalRecipientPanelBase : UIBase
{
    [Required]
    private TextField UserSearch = null!;

    [Required]
    private UIORVEKButton AddRecipientButton = null!;

    [Required]
    private UIBaseItemList SelectedRecipientsList = null!;

    [Required]
    private UIMailRecipientGroup RecentHistoryList = null!;
    private UIWidgetBaseSwitcher SearchValidSwitcher = new();
    private SceneObject? NoRecentHistory;

    private MailRecipients _recipients = new();
    private List<MailUserInfo> _recent = [];
    private MailUserInfo? _searchingMailUserInfo;
    private bool _isSearching,
        _addsWhenFound;

    public void SetupSelectedMailRecipients(MailRecipients recipients)
    {
        _recipients = recipients;
        _recent = [.. MailManager.Instance.MailHistory.UserList.Take(MailUtil.GetRecentMailCountLimit())];
        RecentHistoryList.SetData(StringTable.GetUIString("Mail_Recent"), _recent, recipients);
        NoRecentHistory.SetActiveSafe(_recent.Count == 0);
        recipients.OnChanged.Listen(_disposables, ShowChosen);
        UserSearch.Changed.Listen(_disposables, _ => ForgetSearch());
        UserSearch.Ended.Listen(_disposables, _ => Search());
        AddRecipientButton.OnClick.Listen(_disposables, Add);
        UserSearch.SetQuietly("");
        _isSearching = false;
        ForgetSearch();
        ShowChosen();
    }

    private void ShowChosen() =>
        SelectedRecipientsList.Fill<MailUserInfo, UIMailRecipientItemBase>(
            _recipients.All.Where(user => !_recent.Exists(one => one.characterId == user.characterId)),
            (user, row) => row.SetMailUserInfo(user, _recipients)
        );

    private void ForgetSearch()
    {
        _searchingMailUserInfo = null;
        _addsWhenFound = false;
        SearchValidSwitcher.SetActiveWidgets("None");
    }

    private void Search()
    {
        var name = UserSearch.Text;
        var opening = _disposables.Token;
        if (name.Length == 0 || _isSearching || _searchingMailUserInfo is not null)
            return;
        _isSearching = true;
        UserSearchManager.Instance.PerformUserSearch(
            name,
            found =>
            {
                _isSearching = false;
                if (!opening.IsCancellationRequested && UserSearch.Text == name)
                    OnFound(found);
            }
        );
    }

    private void OnFound(CharacterContextData? found)
    {
        SearchValidSwitcher.SetActiveWidgets(found is null ? "Invalid" : "Valid");
        if (found is null)
            return;
        _searchingMailUserInfo = new MailUserInfo
        {
            characterId = found.CharacterId,
            name = found.Name,
            socialId = found.SocialId,
            characterImage = (byte)found.ProfileImageIndex,
        };
        if (_addsWhenFound)
            Add();
    }

    // The tap on the button may be what ends the entry, and then the answer is still out.
    private void Add()
    {
        if (_searchingMailUserInfo is not { } user)
        {
            _addsWhenFound = true;
            Search();
            return;
        }
        _recipients.Choose(user, isChosen: true);
        UserSearch.SetQuietly("");
        ForgetSearch();
    }
}
