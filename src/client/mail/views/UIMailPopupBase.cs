/*
 * Runs the mailbox window: SelectCategory loads a tab's groups into the list, and Select fills the
 * right side with a head and a body for one group. Both get their mails or send their requests
 * through MailManager. Changes to the category's list only set a flag, and OnFrame then rebuilds
 * the list and keeps or replaces the selection. OnFrame also polls at a fixed interval for the
 * ends of the two scroll views, to fetch more mails, and for the buttons' refusals. A group to
 * preselect must be set before HandleInitialize, which uses it once.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The mailbox: a tab for each category, its mails on the left, the open one on the right.</summary>
public sealed class UIMailPopupBase : UIPopupBase
{
    public enum EScrollTargetType
    {
        None,
        Reward,
    }

    private const double ScrollSeconds = 0.5;

    // Seconds between two checks of whether a list has reached its end, and whether the open mail can be deleted.
    private const double CheckSeconds = 0.4;
    /// <summary>
    /// SelectCategory indexes this with the number of the category, so the order must follow the
    /// values of EMailCategory. The entries are keys for StringTable, not text to show.
    /// </summary>
    private static readonly string[] CategoryNames =
    [
        "Mail_Persnal",
        "Mail_Report",
        "Mail_Alliance",
        "Mail_System",
        "Mail_Reward",
        "Mail_Favorites",
    ];

    [Required]
    private UITab CategoryTab;

    [Required]
    private UIScrollListView ListScrollRect;

    [Required]
    private ScrollView MainScrollRect;

    // The open mail's head, from this list's own template, and its body, from the template for this kind of mail.
    [Required]
    private UIBaseItemList MailContentItems;
    private SceneObject? NoMailsMessage;
    private Label? NoMailsMessageText;
    private UIORVEKButton? NewMailButton,
        ScrollToTarget,
        ReadAllButton,
        ReplyButton,
        FavoriteButton,
        DeleteButton;

    /// <summary>
    /// _category holds the subscription to the current tab's list and is cleared on each change of
    /// tab; _scrolling holds the running scroll to a target.
    /// </summary>
    private readonly Lifetime _category = new(),
        _scrolling = new();
    private readonly Dictionary<string, Template?> _templates = [];
    private EMailCategory _selectedCategory;
    private List<MailGroup> _groups = [];
    private MailGroup? _selected;
    private UIMailBodyBase? _currMailBody;
    private SceneObject? _scrollTarget;
    private (EMailCategory Category, MailGroup Group)? _preselected;
    private bool _isListOutdated;
    private double _nextCheckTime;

    private static MailManager Mails => MailManager.Instance;

    // The toast that says that nothing in the tab is unread or waits to be claimed; null while something does.
    [RowOf("UIToast")]
    private string? ReadAllRefusal
    {
        get
        {
            if (new HasMailReddotForCategory { MailCategory = _selectedCategory }.Internal_Evaluate() > 0)
                return null;
            return _selectedCategory == EMailCategory.Reward ? "FailedMailRewardListLoad" : "ServerError_FailedMailReadAllAlreadRead";
        }
    }

    /// <summary>Opens the mailbox and selects this group of mails.</summary>
    public static void Open(EMailCategory category, MailGroup group) =>
        UIManager.Instance.OpenPopupAsync<UIMailPopupBase>("MailPopup", popup => popup.SetPreselectedMail(category, group));

    public void SetPreselectedMail(EMailCategory category, MailGroup group) => _preselected = (category, group);

    /// <summary>Sets what a floating button scrolls to. The button is shown while the target is out of view.</summary>
    public void SetScrollTarget(EScrollTargetType type, SceneObject? target) =>
        _scrollTarget = type == EScrollTargetType.None ? null : target;

    /// <summary>Shows the mails of this group instead of those shown before; null shows none.</summary>
    public void Select(MailGroup? group)
    {
        // SetupButtons reads _selected, so it is set first. _currMailBody is dropped along with
        // the old items so that OnFrame does not call OnAtEnd on a body that is gone.
        _selected = group;
        _currMailBody = null;
        _scrolling.Clear();
        MailContentItems.RemoveItemAll();
        // Only rows in view need a new highlight here; FillRow sets it for rows that are filled
        // later.
        foreach (var row in ListScrollRect.VisibleRows)
            if (row.Root.Find<UIMailListItemBase>() is { } item)
                item.SetSelected(item.MailGroupData == group);
        SetupButtons();
        if (group is null)
            return;
        MailContentItems.AddItem<UIMailCoverBase>(cover => Connect(cover, group));
        MailContentItems.AddItem<UIMailBodyBase>(
            Load(LookOf(group)?.ContentTemplateReference.Address),
            body =>
            {
                _currMailBody = body;
                Connect(body, group);
            }
        );
        Mails.RequestMailDetailData(_selectedCategory, group.LatestMailId);
        // What depends on the mail's length, such as the scroll bar, is right from the first frame on.
        MailContentItems.Owner.MakeRect().LayoutNow();
        // Stops momentum left from the last mail and jumps to the top: Place.Y is 1 at the top and
        // near 0 at the end, as IsAtEnd assumes. The next end check is put off by CheckSeconds.
        MainScrollRect.Velocity = Vector2.Zero;
        MainScrollRect.Place = new Vector2(0, 1);
        _nextCheckTime = GameClock.Time + CheckSeconds;
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        CategoryTab.OnTabItemClick.Listen(_subscriptions, index => SelectCategory((EMailCategory)index, null));
        NewMailButton?.OnClick.Listen(_subscriptions, OnNewMailButtonClicked);
        ReadAllButton?.OnClick.Listen(_subscriptions, () => Mails.SetAllMailsAsRead(_selectedCategory).Forget());
        ReplyButton?.OnClick.Listen(_subscriptions, OnReplyButtonClicked);
        FavoriteButton?.OnClick.Listen(
            _subscriptions,
            () => Mails.RequestFavoriteMail(_selectedCategory, _selected?.LatestMailId ?? 0).Forget()
        );
        DeleteButton?.OnClick.Listen(_subscriptions, OnDeleteButtonClicked);
        ScrollToTarget?.OnClick.Listen(_subscriptions, OnScrollToTargetClicked);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Mails.ForgetRefusedRequests();
        // A preselected category wins; otherwise the first one whose red dot condition is above 0,
        // in order of value. If there is none, FirstOrDefault yields the category with value 0.
        var category =
            _preselected?.Category
            ?? Enum.GetValues<EMailCategory>()
                .FirstOrDefault(static one => new HasMailReddotForCategory { MailCategory = one }.Internal_Evaluate() > 0);
        // The tab is switched without notifying because OnTabItemClick would call SelectCategory
        // with no wanted group; the call below passes the preselected one.
        CategoryTab.SetToggleOn((int)category, notify: false);
        // Has to come before SelectCategory, which resets the list's items. The lambdas look up
        // _groups when they run, so they follow the list that ShowList puts there.
        ListScrollRect.Initialize(
            index => _groups[index],
            _ => new OrvekScrollVHExtention<UIMailListItemBase, MailGroup>(FillRow),
            index => Load(LookOf(_groups[index])?.ListItemTemplateReference.Address)
        );
        SelectCategory(category, _preselected?.Group);
        _preselected = null;
        BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.entermail);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _category.Clear();
        _scrolling.Clear();
        _selected = null;
        _currMailBody = null;
        if (!IsExiting)
            TranslateInfo.ReverseAllTranslations(ETranslateCategory.Mail);
    }

    protected override void OnFrame()
    {
        if (IsClosingOrClosed)
            return;
        if (_isListOutdated)
            UpdateList();
        // The IsDead test comes first, so a dead target hides the button and is not measured
        // against the view.
        ScrollToTarget.SetActiveSafe(_scrollTarget is { IsDead: false } && !MainScrollRect.IsWithinView(_scrollTarget));
        if (GameClock.Time < _nextCheckTime)
            return;
        _nextCheckTime = GameClock.Time + CheckSeconds;
        ShowRefusals();
        if (IsAtEnd(ListScrollRect))
            Mails.RequestForMoreMails(_selectedCategory).Forget();
        if (IsAtEnd(MainScrollRect))
            _currMailBody?.OnAtEnd();
    }

    // True at the end of the list, and also when the whole list fits into the view.
    private static bool IsAtEnd(ScrollView view) => view.ShownPart.Y >= 1 || view.Place.Y <= 0.001f;

    private static MailDisplayData? LookOf(MailGroup group) =>
        MailResource.Instance.GetDisplayData(group.MailContentsType, group.IsTemporaryGroup);

    /// <summary>
    /// Each address is loaded once and kept until Life ends. An empty address gives null, and
    /// nothing is cached for it.
    /// </summary>
    private Template? Load(string? address)
    {
        if (string.IsNullOrEmpty(address))
            return null;
        if (!_templates.ContainsKey(address))
            _templates[address] = Assets.Get<Template>(address).EndWith(Life).Value;
        return _templates[address];
    }

    private void Connect(UIMailBase view, MailGroup group)
    {
        view.SetPopupBase(this);
        view.SetMailGroupData(group);
    }

    private void FillRow(UIMailListItemBase row, MailGroup group)
    {
        Connect(row, group);
        row.SetSelected(group == _selected);
    }

    private void SelectCategory(EMailCategory category, MailGroup? wanted)
    {
        TranslateInfo.ReverseAllTranslations(ETranslateCategory.Mail);
        _selectedCategory = category;
        // Ends the listening to the former tab's list, so that its later changes do not mark this
        // one as outdated.
        _category.Clear();
        // The list is updated only once in a frame, since the arrival of many mails changes it many times.
        Mails.GetMailsOfCategory(category).OnMailCategoryUpdated.Listen(_category, () => _isListOutdated = true);
        NoMailsMessageText.SetTextSafe(StringUtil.FormatUI("NoMailNotice", StringTable.GetUIString(CategoryNames[(int)category])));
        ReadAllButton.SetActiveSafe(category != EMailCategory.Favorites);
        ReadAllButton?.Text = StringTable.GetUIString(category == EMailCategory.Reward ? "Mail_ReadAndClaimAll" : "Mail_ReadAll");
        ShowList(keepPlace: false);
        // A wanted group that is missing gives -1, which is raised to 0, so the first group that
        // is no draft is selected. Index 0 needs no StartAt, as the list was just reset without
        // keeping its place.
        var index = wanted is null ? -1 : _groups.IndexOf(wanted);
        SelectAt(Math.Max(0, index));
        if (index > 0)
            ListScrollRect.StartAt(index);
    }

    private void ShowList(bool keepPlace)
    {
        _isListOutdated = false;
        _groups = Mails.GetMailsOfCategory(_selectedCategory).MailGroups;
        NoMailsMessage.SetActiveSafe(_groups.Count == 0);
        ListScrollRect.ResetItems(_groups.Count, keepPlace);
    }

    private void UpdateList()
    {
        // The position is looked up before ShowList replaces _groups. If the group was found at
        // index 3 and the new list lacks it, selection goes on from index 3, or from the last
        // index if the list is now shorter. With nothing selected it starts at 0, so a mail that
        // arrives in an empty tab is opened unless it is a draft.
        var index = _selected is null ? 0 : _groups.IndexOf(_selected);
        ShowList(keepPlace: true);
        if (_selected is null || !_groups.Contains(_selected))
            SelectAt(Math.Max(0, index));
    }

    // Selects the group at `index`, or the next one that is no draft: drafts open only when they are tapped.
    private void SelectAt(int index) =>
        Select(_groups.Skip(Math.Min(index, _groups.Count - 1)).FirstOrDefault(static group => !group.IsTemporaryGroup));

    private void SetupButtons()
    {
        // The comparisons with true turn a missing group or view model into false, so without a
        // selection the reply, favorite and delete buttons are hidden.
        var isDraft = _selected?.IsTemporaryGroup == true;
        var isSent = _selected?.MainViewModel?.GetValue<bool>(EMailCommonPropertyID.IsSentMail) == true;
        var buttons = _selected is null ? null : MailResource.Instance.GetButtonData(_selected.MailContentsType, _selectedCategory);
        NewMailButton?.Text = StringTable.GetUIString(isDraft ? "Mail_Modify" : "Mail_New");
        ReplyButton.SetActiveSafe(buttons?.IsReplyButton == true && !isSent);
        FavoriteButton.SetActiveSafe(buttons?.IsFavoriteButton == true && !isDraft);
        DeleteButton.SetActiveSafe(buttons?.IsDeleteButton == true);
        ShowRefusals();
    }

    private void ShowRefusals()
    {
        // One mail whose delete check gives HasRewards is enough to refuse deletion for the whole
        // group. OnFrame repeats this, so the refusal follows changes while the mail stays open.
        DeleteButton?.Refusal =
            _selected?.RawMails.Any(static mail => mail.CanDeleteMail == EMailDeleteFailReason.HasRewards) == true
                ? "Failed_DeleteRewardMail"
                : null;
        ReadAllButton?.Refusal = ReadAllRefusal;
    }

    private void OnNewMailButtonClicked() =>
        UISendMailPopupBase.Open(
            _selected?.IsTemporaryGroup == true ? _selected.MainViewModel : null,
            UISendMailPopupBase.EOpenReason.Personal
        );

    private void OnReplyButtonClicked()
    {
        if (_selected?.MainViewModel is { } letter)
            UIManager.Instance.OpenPopupAsync<UIReplyMailPopupBase>("MailReplyPopup", popup => popup.SetData(letter));
    }

    private void OnDeleteButtonClicked()
    {
        if (_selected is not { } group)
            return;
        // Both values are captured now, since the tab or the selection may have changed by the
        // time the question is answered.
        var category = _selectedCategory;
        if (category == EMailCategory.Favorites)
            UIManager.Instance.Ask("UIFavoriteMailDeletePopup", () => Delete(category, group));
        else
            Delete(category, group);
    }

    /// <summary>
    /// A stackable group is deleted by its contents type, so the request covers the stack; another
    /// group is deleted by the id of its latest mail.
    /// </summary>
    private static void Delete(EMailCategory category, MailGroup group)
    {
        if (group.IsStackable)
            Mails.DeleteMailsOfContentsType(category, group.MailContentsType).Forget();
        else
            Mails.DeleteMail(category, group.LatestMailId, showToastMessage: true).Forget();
    }

    private void OnScrollToTargetClicked()
    {
        // Ends a scroll that is still running, so that two animations do not drive the view at
        // once.
        _scrolling.Clear();
        if (_scrollTarget is { IsDead: false })
            MainScrollRect.ScrollToViewPosition(_scrollTarget, ScrollSeconds, Ease.InOutCubic).EndWith(_scrolling);
    }
}
