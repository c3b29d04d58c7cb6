using DataCenter;
using Property = Verdanth.EMailCommonPropertyID;

namespace Verdanth;

/// <summary>
/// Base of all mails. Each kind of mail has a class that derives from `MailData` and binds its own texts to the view model.
/// </summary>
public abstract class MailDataBase
{
    public UIMailViewModel MailViewModel { get; } = new();

    /// <summary>Raised when values were bound again. Whatever shows the mail must then bind to them again, too.</summary>
    public Signal OnRebound { get; } = new();
    public DataCenter.MailBasic.DataNode? MailDataNode { get; private set; }
    public DataCenter.MailRestriction.DataNode? RestrictionNode { get; private set; }
    public EMailContentsType ContentsType { get; private set; }
    public EMailCategory Category { get; private set; }

    /// <summary>The server's id of the mail; below 0 for a draft.</summary>
    public long MailId { get; set; }
    public DateTime DateTime { get; set; }

    /// <summary>True for a draft, which exists only on this device.</summary>
    public bool IsTemporaryMail { get; private set; }
    public List<MailUserInfo> TemporaryPinnedRecipientsList { get; set; } = [];
    public List<MailUserInfo> TemporaryRecipientsList { get; set; } = [];
    public List<StuffData> MailRewards { get; private set; } = [];

    public bool IsRead
    {
        get;
        set
        {
            field = value;
            MailViewModel.Notify(Property.IsRead);
        }
    }

    public bool IsRewarded
    {
        get;
        set
        {
            field = value;
            NotifyClaim();
        }
    }

    public InteractedState InteractState
    {
        get;
        set
        {
            field = value;
            MailViewModel.Notify(Property.InteractState);
        }
    }

    public EMailDetailState DetailState
    {
        get;
        set
        {
            field = value;
            MailViewModel.Notify(Property.DetailState);
        }
    }

    public string MailSummaryDataString
    {
        get;
        set
        {
            field = value;
            OnSummaryDataStringChanged();
            OnRebound.Raise();
        }
    } = "";

    public string MailDetailDataString
    {
        get;
        set
        {
            field = value;
            OnDetailDataStringChanged();
            OnRebound.Raise();
        }
    } = "";

    public virtual bool IsVisibleMail => true;
    public bool IsStackable => MailDataNode?.IsList == true;

    /// <summary>Hours from the mail's arrival until it expires.</summary>
    public int Lifetime => RestrictionNode?.ExpireHours ?? 0;
    public bool CanReceiveReward => !IsRewarded && MailRewards.Count > 0;
    public EMailDeleteFailReason CanDeleteMail => CanReceiveReward ? EMailDeleteFailReason.HasRewards : EMailDeleteFailReason.None;
    public bool CanFavorite => !IsTemporaryMail && MailResource.Instance.GetButtonData(ContentsType, EMailCategory.Favorites) is not null;

    /// <summary>True when the mail is counted in the badges.</summary>
    public bool NeedsAttention => !IsRead || CanReceiveReward;

    /// <summary>True when the mail's details were downloaded and could be read.</summary>
    public abstract bool HasDetail { get; }

    /// <summary>The address of the mail's details; empty for a mail without details.</summary>
    public string DetailAddress
    {
        get
        {
            var detail = MailViewModel.GetValue(Property.DetailDataURL, "")!;
            return MailViewModel.GetValue<string>(Property.BaseURL) is { Length: > 0 } root ? $"{root}/{detail}" : detail;
        }
    }

    protected static DataTables Tables => DataContext.Tables;

    public void SetData(EMailContentsType contentsType, EMailCategory category, bool isTemporaryMail)
    {
        ContentsType = contentsType;
        Category = category;
        IsTemporaryMail = isTemporaryMail;
        MailDataNode = Tables.MailBasic.GetDataNode(contentsType);
        RestrictionNode = Tables.MailRestriction.GetDataNode(category, IsStackable);
    }

    public void SetMailRewards(IEnumerable<StuffData> rewards)
    {
        MailRewards = [.. rewards];
        NotifyClaim();
        MailViewModel.Notify(Property.Rewards);
    }

    public virtual void InitMailViewModel()
    {
        Bind(Property.Id, () => MailId);
        Bind(Property.Category, () => Category);
        Bind(Property.ContentsType, () => ContentsType);
        Bind(Property.DateTime, () => DateTime);
        Bind(Property.TimeAgo, () => TimeUtil.Now - DateTime);
        Bind(Property.Rewards, () => MailRewards);
        Bind(Property.CoverImage, () => FieldSprites.Get(DisplayData?.CoverImage.Address));
        Bind(Property.ListIcon, () => FieldSprites.Get(DisplayData?.ListIcon.Address));
        Bind(Property.InteractState, () => InteractState);
        Bind(Property.IsTemporaryMail, () => IsTemporaryMail);
        Bind(Property.ShowClaimButton, () => CanReceiveReward);
        Bind(Property.CanReceiveRewards, () => CanReceiveReward);
        Bind(Property.CanDeleteMail, () => CanDeleteMail);
        Bind(Property.IsRead, () => IsRead);
        Bind(Property.IsStackable, () => IsStackable);
        Bind(Property.IsVisible, () => IsVisibleMail);
        Bind(Property.PinnedRecipients, () => TemporaryPinnedRecipientsList);
        Bind(Property.NormalRecipients, () => TemporaryRecipientsList);
        Bind(Property.DetailState, () => DetailState);
    }

    /// <summary>Downloads and reads the mail's details, unless that is done or under way.</summary>
    public virtual async Task LoadDocuments()
    {
        var address = DetailAddress;
        if (address.Length == 0 || DetailState is EMailDetailState.Loading or EMailDetailState.Loaded)
            return;
        DetailState = EMailDetailState.Loading;
        var store = AzureBlobManager.Instance;
        var token = store.Disposables.Token;
        if (await store.RequestData(address) == EAzureRequestResult.ESuccess)
        {
            await ReadDetail(store.GetJsonString(address), token);
            OnRebound.Raise();
        }
        if (!HasDetail)
            store.Forget(address);
        DetailState = HasDetail ? EMailDetailState.Loaded : EMailDetailState.Failed;
    }

    protected abstract void OnSummaryDataStringChanged();

    protected abstract void OnDetailDataStringChanged();

    /// <summary>
    /// Reads the mail's details on a background thread, since the first document of each type takes long. `token` is cancelled when the
    /// game ends.
    /// </summary>
    protected abstract Task ReadDetail(string json, CancellationToken token);

    protected void Bind<T>(Property id, Func<T> value) => MailViewModel.BindDataFunction(id, value);

    /// <summary>Sets the headline: the "MailSummary" text of this key, with the values filled in.</summary>
    protected void BindFirstTitle(string key, params object?[] values) => Bind(Property.FirstTitle, () => MailTexts.Summary(key, values));

    /// <summary>Sets the line below the headline: the "MailTitle" text of this key, with the values filled in.</summary>
    protected void BindSecondTitle(string key, params object?[] values) => Bind(Property.SecondTitle, () => MailTexts.Title(key, values));

    protected void BindBody(string key, params object?[] values) => Bind(Property.Body, () => MailTexts.Body(key, values));

    /// <summary>Sets headline, second line and body from the texts of one key, with the same values in each.</summary>
    protected void BindTexts(string key, params object?[] values)
    {
        BindFirstTitle(key, values);
        BindSecondTitle(key, values);
        BindBody(key, values);
    }

    protected void BindPosition(OBaseVector2 position) => Bind(Property.PositionInfo, () => position);

    protected void BindDetailAddress(string address) => Bind(Property.DetailDataURL, () => address);

    private MailDisplayData? DisplayData => MailResource.Instance.GetDisplayData(ContentsType, IsTemporaryMail);

    private void NotifyClaim()
    {
        MailViewModel.Notify(Property.CanReceiveRewards);
        MailViewModel.Notify(Property.ShowClaimButton);
    }
}
