using System.Numerics;

namespace Verdanth;

/// <summary>
/// The march list, which opens beside a target: a row for each of the player's troops, and one for a new troop while there is room for
/// another. One row is unfolded and can send its troop, or several are ticked and go together. The selection is kept as troop ids, since
/// the rows get other troops at every change.
/// </summary>
public sealed class UITroopProcessionLayerPopup : UIDirectionPopupBase
{
    // The id of the row for a new troop.
    private const long NewTroop = 0;

    // How long equally strong sides fight. If troops arrive farther apart than this, the enemies are at full strength again for the later one.
    private static readonly TimeSpan FightTime = TimeSpan.FromSeconds(20);

    private readonly List<long> _multiSelectedTroops = [];
    private readonly List<FieldObjectUserTroop> _previewed = [];

    [Required]
    private UIBaseItemList _troopProcessionItems;

    [Required]
    private Label _txtmTargetName,
        _txtmTroopCount;

    [Required]
    private Toggle _btnMultiCheck;

    [Required]
    private UITeamAddPopupBase _multiCheckTeamAddPopup;

    // Shown for an enemy whose soldiers no scout has counted: it advises the player to send a scout.
    [Required]
    private SceneObject _unknown;

    [Required]
    private UIORVEKButton _btnScout;

    private MarchPlan _plan = null!;
    private long? _selectedTroop;

    // How far the lower edge of the panel that opened this list was above the target, in canvas units; null when there was no panel. A list
    // with a single row takes the same height, so that its button is where the finger already is.
    private float? _footAbove;
    private int _rowCount;

    // How far the list's upper edge is above the target, in canvas units; null until rows are added or removed while the list is open. From
    // then on the upper edge stays in place, so that buttons don't move away from a finger.
    private float? _headAbove;

    public bool IsMultiSelection { get; private set; }

    private static TroopManager Troops => TroopManager.Instance;

    private static bool IsInAdventure => FieldManager.Instance.GetCurrFieldType() == EClientFieldType.Adventure;

    private static List<FieldObjectUserTroop> ListedTroops =>
        [.. IsInAdventure ? Troops.GetPlayerUserTroopsInAdventureField() : Troops.GetPlayerUserTroops()];

    private List<FieldObjectUserTroop> TickedTroops =>
        [.. _multiSelectedTroops.Select(FieldObjectContextManager.Instance.GetUserTroop).OfType<FieldObjectUserTroop>()];

    // Whether a scout could count the target's soldiers, and none has done so.
    private bool IsScoutNeeded =>
        _plan.Target is FieldObjectCommon enemy
        && ScoutManager.GetScoutRefusal(enemy) is null
        && FightOutlook.Of(enemy, _plan.TargetType, []) is { Foes: null };

    /// <summary>
    /// Opens the list after the server has found a way from the city. If there is none, the camera shows the pass that blocks the way.
    /// </summary>
    public static async Task Open(Vector2 position, IFieldObject? targetObject, ETargetType type, StationData? station = null)
    {
        await UISceneManager.Instance.ShowLand();
        var me = MyCharacterContextManager.Instance;
        var plan = new MarchPlan(position, targetObject, type, station, []);
        var destination = plan.Destination;
        // The way begins where the march itself will. During the tutorial's battle the city is not at `CityPosition`.
        var from = me.MyCityData?.GetEstimatedTroopSpawnPoint(destination) ?? me.CityPosition;
        List<Vector2> way = [from, destination];
        if (!IsInAdventure && !ForcedTutorialBattleManager.IsBattleAhead)
        {
            if (await FieldObjectPathUtil.RequestPath(from, destination, FieldObjectPathUtil.MoveCameraToClosestPass) is not { } found)
                return;
            way = found;
        }
        plan = plan with { Path = way };
        if (plan.HasLostTarget)
        {
            FieldGame.Current.ShowToast("DespawnedTargetFieldObject");
            return;
        }
        var foot = UIManager.Instance.GetOpenedUI<UIDirectionPopupBase>()?.FootAbove(position);
        UIManager.Instance.CloseLayerPopup();
        _ = UIManager.Instance.OpenLayerPopupAsync<UITroopProcessionLayerPopup>(
            "UITroopProcessionLayerPopup",
            popup =>
            {
                popup.SetTarget(plan);
                popup._footAbove = foot;
            }
        );
    }

    public void SetTarget(MarchPlan plan)
    {
        _plan = plan;
        (_footAbove, _headAbove, _rowCount) = (null, null, 0);
        SetPoint(new Vector3(plan.TargetPosition, 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_plan is null)
            return;
        Troops.OnMyTroopSpawned.AddListener(_ => UpdateProperty()).AddTo(_listenerHandleContainer);
        Troops.OnMyTroopDespawned.AddListener(_ => UpdateProperty()).AddTo(_listenerHandleContainer);
        Troops.OnTroopStateChanged.AddListener(OnTroopStateChanged).AddTo(_listenerHandleContainer);
        Troops.OnTroopStayChanged.AddListener(OnTroopStayChanged).AddTo(_listenerHandleContainer);
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => UpdateProperty());
        FieldObjectContextManager.Instance.OnDestroying.Listen(_disposables, OnObjectLeaves);
        _btnMultiCheck.Changed.Listen(_disposables, SetSelectionMode);
        _multiCheckTeamAddPopup.OnMarchOrLoadClickedEvent.Listen(_disposables, MarchTogether);
        // Shows the ring around the target again: it has disappeared with the panel that opened this list.
        if (_plan.Target is IInputVisualizableProxy ringed && LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod))
        {
            SpatialUIManager.Instance.ShowSelectorUI(ringed);
            _disposables.OnEnd(() => SpatialUIManager.Instance.HideSelectorUI(ringed));
        }
        _txtmTargetName.Text = _plan.Target is { } one ? TargetTexts.Describe(one).Destination : _plan.TargetPosition.ToCoordinateString();
        _unknown.Active = IsScoutNeeded;
        _btnScout.OnClick.Listen(_disposables, () => PanelActions.Scout((FieldObjectCommon)_plan.Target!));
        Util.PeriodicCall(LookForReport, 1).EndWith(_disposables);
        UpdateProperty();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        ResetCameraDistance().Forget();
        _multiSelectedTroops.Clear();
        ShowPreviews([]);
        (_plan, _selectedTroop, IsMultiSelection) = (null!, null, false);
    }

    protected override void Follow()
    {
        if (_plan is null)
            return;
        var foot = _rowCount == 1 ? _footAbove : null;
        if (_headAbove is { } head)
            foot = head - Owner.MakeRect().Height;
        StayBeside(_plan.TargetPosition, _plan.Target is FieldObjectCommon one ? one.GetVisualRadius() : 0, foot);
        // Without a target in view, the list is in the middle of the screen. A rally that the player joins from the list of rallies may
        // have its target far away.
        if (!WasSeen)
            StayInTheMiddle();
    }

    // A scout's report on the target may come while the list is open.
    private void LookForReport()
    {
        if (_unknown.Active == IsScoutNeeded)
            return;
        _unknown.Active = IsScoutNeeded;
        UpdateProperty();
    }

    private void OnObjectLeaves(FieldObjectCommon one)
    {
        if (one.ObjectId != _plan.TargetObjectId)
            return;
        if (FieldObjectContextManager.Instance.IsGoneForGood)
            FieldGame.Current.ShowToast("DespawnedTargetFieldObject");
        Close();
    }

    private void OnTroopStateChanged(FieldObjectTroop troop, TroopState state)
    {
        if (Troops.IsMyTroop(troop.ObjectId))
            UpdateProperty();
    }

    private void OnTroopStayChanged(FieldObjectTroop troop, long previous, long current)
    {
        if (current != 0 && _multiSelectedTroops.Remove(troop.ObjectId))
            UpdateProperty();
    }

    private void SetSelectionMode(bool isMulti)
    {
        if (IsMultiSelection == isMulti)
            return;
        IsMultiSelection = isMulti;
        _multiSelectedTroops.Clear();
        if (isMulti)
            _multiSelectedTroops.AddRange(
                ListedTroops.Where(static troop => troop.IsMultiSelectable() && !troop.IsStay).Select(static troop => troop.ObjectId)
            );
        UpdateProperty();
    }

    private void UpdateProperty()
    {
        if (IsClosingOrClosed)
            return;
        var troops = ListedTroops;
        List<FieldObjectUserTroop?> rows = !IsInAdventure && Troops.HasFreePlace ? [null, .. troops] : [.. troops];
        _txtmTroopCount.Text =
            $"{(IsInAdventure ? troops.Count : Troops.PlayerTroopsCount(bWithScoutTroop: false))}/{Troops.GetOrganizableTroopCount()}";
        if (_rowCount != 0 && _rowCount != rows.Count)
            _headAbove = FootAbove(_plan.TargetPosition) + Owner.MakeRect().Height;
        _rowCount = rows.Count;

        var allowsMulti = IsMultiCheckEnabled(troops);
        IsMultiSelection &= allowsMulti;
        _btnMultiCheck.Owner.Active = allowsMulti;
        _btnMultiCheck.IsOn = IsMultiSelection;
        _multiSelectedTroops.RemoveAll(id =>
            !IsMultiSelection || !troops.Exists(troop => troop.ObjectId == id && troop.IsMultiSelectable())
        );
        if (!rows.Exists(troop => IdOf(troop) == _selectedTroop))
            _selectedTroop = rows.Count > 0 ? IdOf(ChooseFirst(rows)) : null;

        _troopProcessionItems.AddOrUpdateItems<UITroopProcessionListItem>(rows.Count, (index, row) => Bind(row, rows[index]));
        UpdateTeamAddPopupInfo();
        ShowPreviews(IsMultiSelection ? TickedTroops : troops.FindAll(troop => troop.ObjectId == _selectedTroop));
    }

    // Returns the troop whose row is unfolded at first; null for the new troop. If a fight is ahead, or the new troop would have no
    // soldiers, a larger troop that waits on the map for orders is preferred, provided that the target has room for it.
    private FieldObjectUserTroop? ChooseFirst(List<FieldObjectUserTroop?> rows)
    {
        if (rows[0] is not null || _plan.TargetType == ETargetType.Rally)
            return rows[0];
        var proposal = new Formation(_plan);
        var atHome = proposal.SoldierCount;
        if (atHome > 0 && proposal.Outlook is null)
            return null;
        return Troops.FindWaiting(atHome) is { } waiting && waiting.TotalSoldierCount <= proposal.GetRoomAtTarget() ? waiting : null;
    }

    private static long IdOf(FieldObjectUserTroop? troop) => troop?.ObjectId ?? NewTroop;

    private bool IsMultiCheckEnabled(List<FieldObjectUserTroop> troops) =>
        _plan.TargetType is ETargetType.Action or ETargetType.Stay
        && !ForcedTutorialManager.IsLeading
        && FieldObjectContextManager.Instance.GetFieldObject(_plan.TargetObjectId)?.IsMultiSelectTarget() == true
        && troops.Count(static troop => troop.IsMultiSelectable()) > 1;

    private void Bind(UITroopProcessionListItem row, FieldObjectUserTroop? troop)
    {
        var id = IdOf(troop);
        row.Clicked = () => OnListItemClicked(id);
        row.Acted = () => Close();
        row.Changed = UpdateTeamAddPopupInfo;
        row.SetTarget(_plan, troop);
        row.Select(IsMultiSelection, IsMultiSelection ? _multiSelectedTroops.Contains(id) : id == _selectedTroop);
    }

    private void OnListItemClicked(long id)
    {
        if (!IsMultiSelection || id == NewTroop)
        {
            IsMultiSelection = false;
            _selectedTroop = id;
        }
        else if (!_multiSelectedTroops.Remove(id))
            _multiSelectedTroops.Add(id);
        UpdateProperty();
    }

    private void UpdateTeamAddPopupInfo()
    {
        _multiCheckTeamAddPopup.Owner.Active = IsMultiSelection;
        if (!IsMultiSelection)
            return;
        var troops = TickedTroops;
        var soldiers = troops.Sum(static troop => troop.CurrentSoldierCount);
        if (_plan.TargetType == ETargetType.Action)
            _multiCheckTeamAddPopup.UpdateMarchOrLoadInfo(soldiers, GetActionPoints(troops), UITeamAddPopupBase.EPointType.Action);
        else
            _multiCheckTeamAddPopup.UpdateMarchOrLoadInfo(
                soldiers,
                troops.Sum(static troop => troop.MaxLoadage),
                UITeamAddPopupBase.EPointType.Load
            );
        _multiCheckTeamAddPopup.ShowOutcome(AreSimultaneous(troops) ? FightOutlook.Of(_plan, troops)?.Outcome : null);
    }

    private bool AreSimultaneous(List<FieldObjectUserTroop> troops)
    {
        var times = troops.ConvertAll(troop =>
        {
            var speed = FieldObjectTimeUtil.GetTroopSpeed(troop.Soldiers, troop.PrimaryCommanderId, troop.SecondaryCommanderId);
            return FieldObjectTimeUtil.GetEstimatedArrivalTime(troop.GetWorldPosition(), _plan.Destination, speed);
        });
        return times.Count == 0 || times.Max() - times.Min() <= FightTime;
    }

    private long GetActionPoints(List<FieldObjectUserTroop> troops) =>
        troops.Sum(troop => troop.CalcCorrectNeedActionPoint(_plan.Target as INeedActionPoint));

    private void ShowPreviews(List<FieldObjectUserTroop> troops)
    {
        foreach (var troop in _previewed.Except(troops))
            SpatialUIManager.Instance.ClearPathPreview(troop);
        _previewed.Clear();
        _previewed.AddRange(troops);
        foreach (var troop in troops)
            SpatialUIManager.Instance.ShowPathPreview(troop, _plan.Target as IInputVisualizableProxy);
    }

    private void MarchTogether()
    {
        var (plan, troops) = (_plan, TickedTroops);
        if (troops.Count == 0)
        {
            FieldGame.Current.ShowToast("NoTroopTicked");
            return;
        }
        var ids = troops.ConvertAll(static troop => troop.ObjectId);
        var place = plan.Target as FieldObjectStayableBase;
        if (plan.TargetType == ETargetType.Stay)
        {
            place?.TryToMoveToAlliance(troops, Send).Forget();
            return;
        }
        if (UIItemUsePopupHelper.OpenCurrencyChargePopup("ActionPoint", GetActionPoints(troops)))
            return;
        if (place is null)
            plan.AskWarFrenzy(Send);
        else
            place.TryToMoveToOpponentOrEnemy(() => plan.AskWarFrenzy(Send), isRally: false).Forget();

        void Send()
        {
            if (plan.HasLostTarget)
                return;
            foreach (var id in ids)
                FieldObjectContextManager.Instance.GetUserTroop(id)?.ProcessRequestMove(plan.Target!);
            if (_plan == plan)
                Close();
        }
    }
}
