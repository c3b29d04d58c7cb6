using DataCenter;
using Engine;
using NetworkMessage;
using Property = Verdanth.EMailCommonPropertyID;

namespace Verdanth;

/// <summary>What all mails have. Each kind derives from `MailData` and binds its own texts to the view model.</summary>
public abstract class MailDataBase
{
    public UIMailViewModel MailViewModel { get; } = new();

    /// <summary>Values have been bound anew, so whoever shows the mail must bind again.</summary>
    public Signal OnRebound { get; } = new();
    public DataCenter.MailBasic.DataNode? MailDataNode { get; private set; }
    public DataCenter.MailRestriction.DataNode? RestrictionNode { get; private set; }
    public EMailContentsType ContentsType { get; private set; }
    public EMailCategory Category { get; private set; }

    /// <summary>Below 0 for a draft.</summary>
    public long MailId { get; set; }
    public DateTime DateTime { get; set; }

    /// <summary>A draft, of which the server knows nothing.</summary>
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

    /// <summary>In hours.</summary>
    public int Lifetime => RestrictionNode?.ExpireHours ?? 0;
    public bool CanReceiveReward => !IsRewarded && MailRewards.Count > 0;
    public EMailDeleteFailReason CanDeleteMail => CanReceiveReward ? EMailDeleteFailReason.HasRewards : EMailDeleteFailReason.None;
    public bool CanFavorite => !IsTemporaryMail && MailResource.Instance.GetButtonData(ContentsType, EMailCategory.Favorites) is not null;

    /// <summary>It counts for the badges.</summary>
    public bool NeedsAttention => !IsRead || CanReceiveReward;

    /// <summary>The long document has been read without a fault.</summary>
    public abstract bool HasDetail { get; }

    /// <summary>Where the long document lies; empty for a mail without one.</summary>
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

    /// <summary>Fetches the long document, unless it is there or on its way.</summary>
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
    /// Beside the frames: for the first document of its kind the runtime has to look up all its members. The game may end meanwhile, and the token
    /// with it.
    /// </summary>
    protected abstract Task ReadDetail(string json, CancellationToken token);

    protected void Bind<T>(Property id, Func<T> value) => MailViewModel.BindDataFunction(id, value);

    /// <summary>The headline: the summary text of the key, filled in.</summary>
    protected void BindFirstTitle(string key, params object?[] values) => Bind(Property.FirstTitle, () => MailTexts.Summary(key, values));

    /// <summary>The line below the headline: the title text of the key, filled in.</summary>
    protected void BindSecondTitle(string key, params object?[] values) => Bind(Property.SecondTitle, () => MailTexts.Title(key, values));

    protected void BindBody(string key, params object?[] values) => Bind(Property.Body, () => MailTexts.Body(key, values));

    /// <summary>All three texts of one key, with the same values.</summary>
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
