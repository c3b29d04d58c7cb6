/*
 * Shows the wall's condition and lets the player repair it, put out its fire and choose its
 * defenders. Status messages arrive through OnUpdate and a one-second tick through OnSecond; both
 * end in ShowStatus, which works out Status afresh and redraws from it. The two action buttons
 * change no wall data here: they send a request, and the window follows when WallStatusUpdated
 * fires. Choosing a defender is a separate path that hangs on _choosing, which Choose alone sets.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The wall's window: its durability, repair and fire, and the two commanders who defend it.</summary>
public sealed class UIBuildingWallPopup : UIPopupBase
{
    private const int FirePollSeconds = 10;

    private readonly AssetSlot<Sprite> _gateSprite = new();

    [Required]
    private UIBuildingThumbnail _thumbnail;

    // The wall as the city's age builds it, whole or damaged.
    [Required]
    private Picture _gate;

    [Required]
    private SceneObject _flames;

    [Required]
    private Label _stateText;

    [Required]
    private Label _hpText;

    [Required]
    private Slider _hpSlider;

    [Required]
    private Label _noticeText;

    [Required]
    private UIORVEKButton _repairButton;

    [Required]
    private UIORVEKButton _fireFightButton;

    [Required]
    private List<UIWallDefender> _defenders;

    [Required]
    private Label _godPowerText;

    [Required]
    private SceneObject _listPanel;

    [Required]
    private Label _txtSelectCommander;

    [Required]
    private UICommanderList2 _commanderList;

    // The defender's place that the list of commanders is open for; null while the list is closed.
    private UIWallDefender? _choosing;
    /// <summary>
    /// Ticks since OnUpdate last ran, not since the last request.
    /// </summary>
    private int _secondsSinceStatus;

    public EWallStatus Status { get; private set; }

    private static WallStatusData Wall => GovernorManager.Instance.WallStatusData;
    private static DataCenter.BuildingWall.DataNode Rules => DataContext.Tables.BuildingWall.DataNode;
    /// <summary>
    /// Zero or negative once RepairCoolTime seconds have passed since the last repair.
    /// </summary>
    private static TimeSpan UntilRepair => Wall.LastRepairTime.Value.AddSeconds(Rules.RepairCoolTime) - TimeUtil.Now;

    /// <summary>
    /// A DamageValue of 2 with a DamageTerm of 30 gives 60 * 2 / 30 = 4. Math.Max keeps a term of
    /// zero from becoming the divisor.
    /// </summary>
    private static long BurntPerMinute =>
        (long)(60 * Rules.CityFireDamageNode.DamageValue / Math.Max(1, Rules.CityFireDamageNode.DamageTerm));
    private static float MaxMinutesOfFire => Rules.CityFireProgressTime / 60;

    /// <summary>
    /// FireWaitRepair counts here and in IsWaiting, so a wall can burn and wait at the same time.
    /// </summary>
    private bool IsBurning => Status is EWallStatus.Fire or EWallStatus.FireWaitRepair;
    private bool IsWaiting => Status is EWallStatus.WaitRepair or EWallStatus.FireWaitRepair;

    /// <summary>Closes the list of commanders if it is open, and otherwise the window.</summary>
    public override bool NavigationBack()
    {
        if (_choosing is null)
            return base.NavigationBack();
        Choose(null);
        return true;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Wall.WallStatusUpdated.Subscribe(_disposables, _ => OnUpdate());
        // A new level raises the wall's durability.
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, static _ => WallStatusData.RequestUpdate());
        Util.PeriodicCall(OnSecond, 1).EndWith(_disposables);
        _repairButton.OnClick.Listen(_disposables, OnClickRepairClicked);
        _fireFightButton.OnClick.Listen(_disposables, OnClickFireFightClicked);
        // A click on the place that is already open closes the list again.
        foreach (var defender in _defenders)
            defender.OnClicked.Listen(_disposables, () => Choose(defender == _choosing ? null : defender));
        _commanderList.ItemSelectEvent.Listen(_disposables, OnCommanderSelectedFromList);
        CommanderManager.Instance.OnCommanderRoleChangedObservable.Listen(_disposables, UpdateCommander);
        CommanderManager.Instance.OnCommandersUpdated.Listen(_disposables, UpdateCommander);
        // Draws the defenders too, through UpdateCommander. The window is then filled from the
        // data already held, and the request after that brings it up to date.
        Choose(null);
        OnUpdate();
        WallStatusData.RequestUpdate();
    }

    private void OnUpdate()
    {
        Wall.SeeFire();
        // Restarts the count, so the next poll during a fire comes ten seconds after the latest
        // status.
        _secondsSinceStatus = 0;
        if (VillageManager.Instance.Tiler?.Wall is { } wall)
            _thumbnail.SetData(wall.BasicDataNode, wall.Level);
        ShowStatus();
    }

    // Asks the server for the wall's state every ten seconds while the city burns, and once when the wall can be repaired again.
    private void OnSecond()
    {
        // Must be read before ShowStatus replaces Status; afterwards the end of the wait could not
        // be noticed.
        var wasWaiting = IsWaiting;
        _secondsSinceStatus++;
        ShowStatus();
        // While no answer resets the counter, the remainder test repeats the request at 10, 20, 30
        // seconds and so on.
        if (wasWaiting && !IsWaiting || IsBurning && _secondsSinceStatus % FirePollSeconds == 0)
            WallStatusData.RequestUpdate();
    }

    private void ShowStatus()
    {
        var (hp, maxHp) = (Math.Max(0, Wall.CurrentHp.Value), WallStatus.GetMaxHp());
        // UntilRepair shrinks with the clock, so Status can change without a message from the
        // server. That is why the tick comes through here as well.
        Status = WallStatus.Of(hp, maxHp, Wall.CurrentState.Value, UntilRepair);
        var stateId = Status switch
        {
            EWallStatus.Normal => "WallState_Intact",
            EWallStatus.Repair or EWallStatus.WaitRepair => "WallState_Repair",
            _ => "WallState_CityFire",
        };
        _stateText.Text = StringTable.GetUIString("WallStateText") + StringTable.GetUIString(stateId);
        _hpText.Text = $"{hp.ToThousandSeperated()}/{maxHp.ToThousandSeperated()}";
        // The cast keeps the fraction: 900 of 1200 gives 0.75. Durability above the maximum still
        // shows as a full bar.
        _hpSlider.Value = Math.Min(1, (double)hp / maxHp);
        var age = (int)VillageManager.MyVillageData.LatestAge.Value + 1;
        _gate.Sprite = _gateSprite.Get($"citywork-wall-{age}/{(hp < maxHp ? "broken" : "whole")}", Use);
        _flames.Active = IsBurning;
        _noticeText.Text = IsBurning
            ? StringUtil.FormatUI("WallFireNotice", BurntPerMinute, MaxMinutesOfFire)
            : StringUtil.FormatUI(Status == EWallStatus.Normal ? "WallIntactNotice" : "RepairNotice", Rules.RepairValue);
        _fireFightButton.Owner.Active = IsBurning;
        GemButton.Show(_fireFightButton, "WallPutOut", Rules.FireFightCostNode.StuffAmount);
        // OnClickRepairClicked reads this state to choose between sending and explaining, so a
        // change to this condition also changes what a click does.
        _repairButton.State = IsWaiting || hp >= maxHp ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        _repairButton.Text = IsWaiting
            ? GemButton.Text("WallRepairIn", TimeStringFormatter.GetTimeString(UntilRepair, TimeStringFormatter.ETimeFormat.CountDown))
            : GemButton.Text("WallRepair", "");
    }

    private void OnClickRepairClicked()
    {
        // Waiting is tested first, so a full wall that is still in its cool time gets the
        // cool-time message.
        if (_repairButton.State == EUIButtonState.Normal)
            NetworkManager.Instance.SendToServer(new CS_REPAIR_WALL());
        else
            UIToastManager.Instance.ShowToast(IsWaiting ? "ServerError_FailedWallRepairCoolTime" : "ServerError_FailedWallRepairMaxHp");
    }

    private static void OnClickFireFightClicked() =>
        GemButton.Spend(Rules.FireFightCostNode.StuffAmount, static () => NetworkManager.Instance.SendToServer(new CS_FIRE_FIGHT_WALL()));

    private void UpdateCommander()
    {
        // With _choosing null, no defender is shown as chosen.
        _defenders.ForEach(defender => defender.Show(defender == _choosing));
        _godPowerText.Text = _defenders.Sum(static defender => defender.Power).ToThousandSeperated();
    }

    // Opens the list of commanders for a defender's place; null closes the list.
    private void Choose(UIWallDefender? place)
    {
        // Set before UpdateCommander, which compares the defenders with it.
        _choosing = place;
        _listPanel.Active = place is not null;
        UpdateCommander();
        if (place is null)
            return;
        var present = place.Commander;
        _txtSelectCommander.Text = StringTable.GetUIString(
            place.Role == ECommanderRoleType.Main ? "SelectMainCommander" : "SelectSubCommander"
        );
        // Offers commanders in the city without a role, plus the present defender, whose own role
        // would otherwise rule them out. Someone who holds the other place is therefore not
        // offered.
        _commanderList.Initialize(
            ECommanderListContextType.Organize,
            one => one.State == ECommanderStateType.InCity && (one.RoleType == ECommanderRoleType.None || one == present),
            sorted =>
            {
                // Moves the present defender to the top. Remove returns false if the filter left
                // them out, and then they are not put back.
                if (present is not null && sorted.Remove(present))
                    sorted.Insert(0, present);
            }
        );
        _commanderList.CommanderSelect(present);
    }

    private void OnCommanderSelectedFromList(CommanderData commander)
    {
        // The place has to be read before Choose(null) clears it. The defenders are redrawn with
        // the new commander when CommanderManager reports the change.
        if (_choosing is { } place)
            CommanderManager.Instance.RequestWallStayCommander(place.Role, commander.TemplateId);
        Choose(null);
    }
}
