using R3;

namespace Verdanth;

/// <summary>Everything that the client knows of the player's alliance. Only the server's messages change it.</summary>
public sealed partial class AllianceManager : ComponentSingleton<AllianceManager>
{
    // The alliance id that `OnMyAllianceIdChanged` was last raised with.
    private long _announcedId;

    /// <summary>
    /// What the server has told of the alliance. Replaced when the player leaves, like `Research` and `Gift`, so don't keep it.
    /// </summary>
    public AllianceInfo Info { get; private set; } = new();
    public AllianceSupportSystem SupportSystem { get; } = new();
    public AllianceRecommender Recommender { get; } = new();
    public AllianceResearch Research { get; private set; } = new();
    public AllianceGift Gift { get; private set; } = new();

    /// <summary>Raised when the player has joined or left an alliance, or when its data have changed.</summary>
    public Signal OnChangeEvent { get; } = new();

    /// <summary>Raised with the ids of the player's old and new alliance, 0 for none. At the login the old id is 0.</summary>
    public Signal<(long Old, long New)> OnMyAllianceIdChanged { get; } = new();

    /// <summary>Raised with a member who has joined, changed or left; null when the one who left was not in the list.</summary>
    public Signal<AllianceMemberData?> OnChangeMemberEvent { get; } = new();

    /// <summary>Raised when the player has left the alliance and its data are cleared.</summary>
    public Signal OnResetAlliance { get; } = new();

    public bool HasMaxCurrencyInStorage { get; set; }

    /// <summary>True when players have applied to join and the player has not looked at the applications yet.</summary>
    public bool HasAllianceEvaluate { get; private set; }

    private static string AllianceEvaluateKey => OrvekPlayerPrefsKey.OfCharacter("HasAllianceEvaluate");

    public bool IsJoined => Info.IsJoined;

    /// <summary>True once the server has sent the alliance's details.</summary>
    public bool IsInfoValid => Info.IsValid();

    /// <summary>The player as a member; null outside an alliance.</summary>
    public AllianceMemberData? MyData => Info.GetMember(MyCharacterContextManager.Instance.CharacterId);

    public EAllianceMemberRank MyRank => MyData?.rank ?? EAllianceMemberRank.None;

    /// <summary>0 outside an alliance.</summary>
    public static long MyAllianceId => Instance.Info.Id;

    public static bool IsMyAlliance(long allianceId) => allianceId != 0 && allianceId == MyAllianceId;

    public static bool IsMyAllianceLeader(long characterId) => Instance.Info.CheckLeader(characterId);

    /// <summary>Returns how many soldiers other members can station in this member's city.</summary>
    public static long SupportTroopsOf(long characterId) => Instance.Info.GetMemberStat(characterId)?.supportTroopsAmount ?? 0;

    /// <summary>Whether the player's rank has this right; false outside an alliance.</summary>
    public bool May(EAllianceAuthority right) => MyRank.GetAllianceContentAuthority(right);

    protected override void OnCreated()
    {
        base.OnCreated();
        TimeUtil.OnDayHasPassed.Subscribe(_ => ForgetYesterdaysCredit()).EndWith(Life);
        TimeUtil.OnDayHasPassed.Subscribe(_ => Research.OnNewDay()).EndWith(Life);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        Recommender.Stop();
        Gift.GiftLists.ResetTimer();
    }

    public void EndLogIn()
    {
        if (IsJoined)
            RequestHelpAndGoods();
        OnAllianceEvaluateNotify(IsJoined && OrvekPlayerPrefs.GetBoolUnique(AllianceEvaluateKey));
    }

    public void ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason reason) => Recommender.Activate(reason);

    public void OnAllianceEvaluateNotify(bool canEvaluate)
    {
        HasAllianceEvaluate = canEvaluate;
        OrvekPlayerPrefs.SetBoolUnique(AllianceEvaluateKey, canEvaluate);
        ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceEvaluateReddotTag);
    }

    public void OnSC_ALLIANCE_BASE_DATA(SC_ALLIANCE_BASE_DATA message)
    {
        if (IsJoined && message.allianceId != Info.Id)
            ResetAlliance();
        Info.UpdateThumbnail(message.allianceId);
        Info.MemberList.Clear();
    }

    public void OnSC_ALLIANCE_DETAIL_DATA(SC_ALLIANCE_DETAIL_DATA message)
    {
        Info.UpdateDetailData(message.data.allianceData);
        Info.MemberList = message.data.members;
        StatManager.Instance.ReplaceAllianceStats(message.data.allianceStats);
        OnChangeEvent.Raise();
        AnnounceId();
        Recommender.Stop();
        // During a login no request may be sent yet: `EndLogIn` sends them.
        if (GameManager.Instance.IsEndLogin)
            RequestHelpAndGoods();
    }

    public void OnSC_ALLIANCE_MEMBER_UPDATE(SC_ALLIANCE_MEMBER_UPDATE message)
    {
        var member = message.allianceMemberData;
        Info.RemoveMember(member.characterId);
        Info.AddMember(member);
        OnChangeMemberEvent.Raise(member);
    }

    public void OnSC_ALLIANCE_MEMBER_LEAVE(SC_ALLIANCE_MEMBER_LEAVE message)
    {
        if (!IsJoined)
            return;
        var member = Info.GetMember(message.characterId);
        Info.RemoveMember(message.characterId);
        OnChangeMemberEvent.Raise(member);
        if (!MyCharacterContextManager.Instance.IsMyCharacter(message.characterId))
            return;
        UIToastManager.Instance.ShowToast("SuccessAllianceQuit");
        ResetAlliance();
        ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.AllianceLeave);
        OnChangeEvent.Raise();
    }

    public void OnSC_ALLIANCE_UPDATE(SC_ALLIANCE_UPDATE message)
    {
        if (Info.Data is not { } data || message.updateData.Count == 0)
            return;
        foreach (var change in message.updateData)
            Apply(data, change);
        OnChangeEvent.Raise();
    }

    public void OnSC_ALLIANCE_DESTROY(SC_ALLIANCE_DESTROY message)
    {
        if (!IsMyAlliance(message.allianceId))
            return;
        ResetAlliance();
        ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.AllianceDisband);
        OnChangeEvent.Raise();
    }

    public void OnSC_ALLIANCE_MEMBER_KICKED_NOTIFY() => UIManager.Instance.CloseAllianceUI();

    public void OnSC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY(SC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY message)
    {
        if (Info.GetMember(message.characterId) is not { } member)
            return;
        member.rank = message.rank;
        if (member.rank == EAllianceMemberRank.Leader)
            Info.Data?.baseData.leaderId = member.characterId;
        OnChangeMemberEvent.Raise(member);
    }

    public void OnSC_ALLIANCE_MEMBER_STATDATA(SC_ALLIANCE_MEMBER_STATDATA message)
    {
        Info.MemberStatValueList.Clear();
        Info.MemberStatValueList.AddRange(message.datas);
    }

    public void OnSC_CHANGE_ALLIANCE_MEMBER_STATDATA(SC_CHANGE_ALLIANCE_MEMBER_STATDATA message)
    {
        foreach (var stat in message.added.Concat(message.updated))
        {
            Info.RemoveMemberStat(stat.characterId);
            Info.MemberStatValueList.Add(stat);
        }
        message.deletedCharacterIds.ForEach(Info.RemoveMemberStat);
    }

    public void OnSC_ALLIANCE_RESOURCE_MAX_CURRENCY(SC_ALLIANCE_RESOURCE_MAX_CURRENCY message)
    {
        HasMaxCurrencyInStorage = message.isMax;
        RefreshReddots();
    }

    /// <summary>Clears the alliance's data and closes the windows that only members may see.</summary>
    public void ResetAlliance()
    {
        UIManager.Instance.CloseAllianceUI();
        Gift.GiftLists.ResetTimer();
        (Info, Research, Gift) = (new(), new(), new());
        Info.UpdateThumbnail(0);
        HasMaxCurrencyInStorage = false;
        ClearTreasury();
        ClearBuildings();
        OnAllianceEvaluateNotify(false);
        StatManager.Instance.ClearAllianceStat();
        OnResetAlliance.Raise();
        AnnounceId();
    }

    internal static void RefreshReddots() => ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceReddotTag);

    private void RequestHelpAndGoods()
    {
        SupportSystem.RequestInfo().Forget();
        RequestStoreGoodsList().Forget();
    }

    private void AnnounceId()
    {
        var old = _announcedId;
        if (old == Info.Id)
            return;
        _announcedId = Info.Id;
        SupportSystem.Reset();
        foreach (var one in FieldObjectContextManager.Instance.FieldObjects.ToList())
            one.OnMyAllianceChanged();
        OnMyAllianceIdChanged.Raise((old, Info.Id));
    }

    private void Apply(AllianceDetailData data, AllianceUpdateData? change)
    {
        var record = data.baseData;
        switch (change)
        {
            case AllianceNoticeUpdateData told:
                record.notice = told.notice;
                break;
            case AllianceInitialUpdateData told:
                record.allianceInitial = told.allianceInitial;
                break;
            case AllianceNameUpdateData told:
                record.allianceName = told.allianceName;
                break;
            case AllianceLeaderNameUpdateData told:
                record.leaderName = told.leaderName;
                break;
            case AllianceSymbolUpdateData told:
                record.symbol = told.symbol;
                break;
            case AllianceJoinTypeUpdateData told:
                record.joinType = told.joinType;
                // Players now join at once, so no application is left to look at.
                if (told.joinType == EAllianceJoinType.Instant)
                    OnAllianceEvaluateNotify(false);
                break;
            case AllianceLanguageUpdateData told:
                record.language = told.language;
                break;
            case AllianceGodPowerUpdateData told:
                record.godPower = told.godPower;
                break;
            case AllianceMemberCountUpdateData told:
                (record.memberCount, record.maxMemberCount) = (told.memberCount, told.maxMemberCount);
                break;
            case AllianceTerritoryCountUpdateData told:
                data.territoryCount = told.territoryCount;
                break;
            case AlliancePresentLevelUpdateData told:
                data.presentLevel = told.presentLevel;
                AllianceGiftLists.RequestExp();
                break;
        }
    }
}
