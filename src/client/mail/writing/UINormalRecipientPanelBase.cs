using DataCenter;

namespace Verdanth;

/// <summary>The page on which recipients are found by name, or chosen from the players with whom letters were exchanged lately.</summary>
public sealed class UINormalRecipientPanelBase : UIBase
{
    [Required]
    private TextField UserSearch;

    [Required]
    private UIORVEKButton AddRecipientButton;

    [Required]
    private UIBaseItemList SelectedRecipientsList;

    [Required]
    private UIMailRecipientGroup RecentHistoryList;
    private UIWidgetBaseSwitcher SearchValidSwitcher = new();
    private SceneObject? NoRecentHistory;

    // The running search for the name in the input field.
    private readonly Lifetime _search = new();
    private MailRecipients _recipients = new();
    private List<MailUserInfo> _recent = [];
    private MailUserInfo? _searchingMailUserInfo;
    private bool _addsWhenFound;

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
        ForgetSearch();
        ShowChosen();
    }

    private void ShowChosen() =>
        SelectedRecipientsList.MakeAnew<MailUserInfo, UIMailRecipientItemBase>(
            _recipients.All.Where(user => !_recent.Exists(one => one.characterId == user.characterId)),
            (user, row) => row.SetMailUserInfo(user, _recipients)
        );

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _search.Clear();
    }

    private void ForgetSearch()
    {
        _search.Clear();
        _searchingMailUserInfo = null;
        _addsWhenFound = false;
        SearchValidSwitcher.SetActiveWidgets("None");
    }

    private void Search()
    {
        var name = UserSearch.Text;
        if (name.Length > 0 && _search.Count == 0 && _searchingMailUserInfo is null)
            _search.Run(async token => OnFound(await UserSearchManager.Instance.Find(name, token)));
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

    // Adds the player who was found. If the search is still running, the player is added when it ends: the tap on the button may be what
    // ended the typing and started the search.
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
