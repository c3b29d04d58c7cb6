using DataCenter;

namespace Verdanth;

/// <summary>
/// A troop that stays at a place or marches there: its owner, its commanders and, when unfolded, its soldiers. After `SetData` the window
/// calls `ShowLeadership`, `ShowWork` or `OfferDeport` for what else it shows.
/// </summary>
public sealed class UIAllianceMemberListItem : UIWidget
{
    private readonly Lifetime _bound = new();

    [Required]
    private UIUserThumbnailWidget _userThumbnail;

    [Required]
    private UIStuffIconCommanderPortrait _primaryCommander,
        _secondaryCommander;

    [Required]
    private Label _userNameText,
        _primaryCommanderNameText,
        _secondaryCommanderNameText,
        _soldierAmountText,
        _stateText,
        _earnedIndidualCreditText;

    [Required]
    private SceneObject _isMyTroopObject,
        _isLeaderTroopObject,
        _foldMark;

    [Required]
    private UIBaseItemList _soldierItemList;

    [Required]
    private UIORVEKButton _soldierDetailButton,
        _returnButton,
        _deportButton,
        _leaderChangeButton;

    private StationTroopData? _troop;
    private AllianceBuildingStationData? _site;
    private DateTime _receivedAt;

    public long ObjectId => _troop?.objectId ?? 0;
    public bool IsMarchingTroop { get; private set; }

    public void SetData(StationTroopData troop, bool isMarchingTroop)
    {
        _bound.Clear();
        if (troop.objectId != ObjectId)
        {
            // Ends a tap that has begun, since it was meant for the troop that the row showed before.
            Fingers.LetGo(Owner);
            SetActiveSoldierInfo(false);
        }
        (_troop, _site, _receivedAt, IsMarchingTroop) = (troop, null, TimeUtil.Now, isMarchingTroop);
        var isMine = MyCharacterContextManager.Instance.IsMyCharacter(troop.characterId);
        _userThumbnail.UpdateProfileImage(troop.characterImage);
        _userNameText.Text = Markup.Literal(troop.characterName);
        _isMyTroopObject.Active = _returnButton.Owner.Active = isMine;
        _isLeaderTroopObject.Active = _leaderChangeButton.Owner.Active = _deportButton.Owner.Active = false;
        ShowCommander(_primaryCommander, _primaryCommanderNameText, troop.commanderData.ElementAtOrDefault(0));
        ShowCommander(_secondaryCommander, _secondaryCommanderNameText, troop.commanderData.ElementAtOrDefault(1));
        SoldierChanged(troop.soldierData);
        if (FieldObjectContextManager.Instance.GetUserTroop(troop.objectId) is { } loaded)
            loaded.OnSoldiersChanged.Listen(_bound, _ => SoldierChanged(loaded.Soldiers));
        _soldierDetailButton.OnClick.Listen(_bound, () => SetActiveSoldierInfo(!_soldierItemList.Owner.Active));
        _returnButton.OnClick.Listen(_bound, OnReturnClicked);
        Util.PeriodicCall(UpdateTimes, 1).EndWith(_bound);
        UpdateTimes();
    }

    /// <summary>
    /// Shows whether the troop leads the others at this place. `onLeaderChange` makes it the leader; null for a player who may not choose
    /// the leader.
    /// </summary>
    public void ShowLeadership(bool isLeader, Action<long>? onLeaderChange)
    {
        _isLeaderTroopObject.Active = isLeader;
        _leaderChangeButton.Owner.Active = onLeaderChange is not null && !isLeader && !IsMarchingTroop;
        _leaderChangeButton.OnClick.Listen(_bound, () => onLeaderChange?.Invoke(ObjectId));
    }

    /// <summary>Shows how long the troop has been building, and its credit for that. `site` is null where nothing is being built.</summary>
    public void ShowWork(AllianceBuildingStationData? site)
    {
        _site = site;
        UpdateTimes();
    }

    public void OfferDeport(Action<long> onDeport)
    {
        _deportButton.Owner.Active = true;
        _deportButton.OnClick.Listen(_bound, () => onDeport(ObjectId));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
        (_troop, _site) = (null, null);
    }

    protected override void OnDestroyed()
    {
        _bound.Dispose();
        base.OnDestroyed();
    }

    private static void ShowCommander(UIStuffIconCommanderPortrait portrait, Label name, StationCommanderData? record)
    {
        var commander = record is null ? null : new CommanderData(record.templateId, record.level, isMine: false, grade: 1);
        portrait.Owner.Active = commander is not null;
        name.Text = commander is null ? "" : StringUtil.FormatUI("Station_Commander", record!.level, commander.Name);
        if (commander is not null)
            portrait.SetDataByCommander(commander, isShowGradeUI: false, isShowLevelUI: false).Apply();
    }

    private void SetActiveSoldierInfo(bool active)
    {
        _soldierItemList.Owner.Active = active;
        _foldMark.LocalScale = new(1, active ? 1 : -1, 1);
    }

    private void SoldierChanged(IEnumerable<SoldierData> soldiers)
    {
        var living = soldiers.Where(static group => group is { state: ESoldierState.Alive, amount: > 0 }).ToList();
        _soldierAmountText.Text = StringUtil.FormatUI(
            "AllianceBuilding_Troops",
            living.Sum(static group => group.amount).ToThousandSeperated()
        );
        _soldierItemList.AddOrUpdateItems<UIStuffIconSoldier>(living.Count, (index, icon) => icon.SetDataBySoldier(living[index]).Apply());
    }

    private void UpdateTimes()
    {
        if (_troop is not { } troop)
            return;
        var passed = TimeUtil.Now - _receivedAt;
        _earnedIndidualCreditText.Owner.Active = _site is not null && !IsMarchingTroop;
        if (IsMarchingTroop)
            _stateText.Text = StringUtil.FormatUI("Station_ArrivesIn", Clock(Stations.GetTimeLeft(troop) - passed));
        else if (_site is null)
            _stateText.Text = StringUtil.FormatUI("TroopStation");
        else
        {
            var worked = TimeSpan.FromSeconds(troop.constructTimeSeconds) + (_site.constructState.IsPending() ? TimeSpan.Zero : passed);
            _stateText.Text = StringUtil.FormatUI("Station_BuildingFor", Clock(worked));
            _earnedIndidualCreditText.Text = GetCredit(troop, _site).ToThousandSeperated();
        }
    }

    // Returns the credit that the troop has earned by building. The server's number is that of the last change in the building's speed, so
    // the time since then is added.
    private static long GetCredit(StationTroopData troop, AllianceBuildingStationData site)
    {
        if (site.constructState.IsPending())
            return troop.constructCredit;
        var limit = EAllianceSetting.AllianceBuilding_DailyLimitGetIndividualCredit.GetNodeValue();
        // How much the other players have earned today is not known.
        var earnedToday = MyCharacterContextManager.Instance.IsMyCharacter(troop.characterId)
            ? AllianceManager.Instance.GetDailyIndividualCredit(EIndividualCreditAchieveReason.Building)
            : 0;
        var seconds = Math.Max(0, (long)(TimeUtil.Now - site.constructData.constructStartDate).TotalSeconds);
        var added = seconds * EAllianceSetting.AllianceBuilding_GetIndividualCredit.GetNodeValue();
        var carried = FindOwn(troop.objectId)?.GetLoadedCurrency(ECurrencyType.IndividualCredit) ?? 0;
        return Math.Min(troop.constructCredit + Math.Min(added, limit - earnedToday) + carried, limit);
    }

    // Returns the time as hours, minutes and seconds. A day and more is shown in hours, too.
    private static string Clock(TimeSpan time) => time > TimeSpan.Zero ? $"{(long)time.TotalHours:00}:{time:mm\\:ss}" : "00:00:00";

    private static FieldObjectUserTroop? FindOwn(long troopId) =>
        TroopManager.Instance.IsMyTroop(troopId) ? FieldObjectContextManager.Instance.GetUserTroop(troopId) : null;

    private void OnReturnClicked() => FindOwn(ObjectId)?.RequestMoveToHome();
}
