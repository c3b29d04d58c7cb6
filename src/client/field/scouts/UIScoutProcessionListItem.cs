using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A scout that the player can send: its state, and the duration of its trip. Only the selected scout has a button.</summary>
public sealed class UIScoutProcessionListItem : UIWidget
{
    [Required]
    private UIScoutCard _card;

    [Required]
    private UIORVEKButton _btnEmptySlot;

    [Required]
    private UIORVEKButton _btnDispatch;

    [Required]
    private SceneObject _goEmptySlotSelected;

    [Required]
    private Label _txtmArrivalTime;

    [Required]
    private SceneObject _costRoot;

    [Required]
    private Picture _costIcon;

    [Required]
    private Label _txtmCost;

    private readonly Lifetime _bound = new(),
        _tripRequest = new();
    private ScoutData? _scoutData;
    private Vector2 _targetPosition;
    private Action<ScoutData>? _send;

    [Listed]
    public bool IsSelectedItem => _goEmptySlotSelected.Active;

    public ScoutData? GetScoutData() => _scoutData;

    /// <summary>
    /// Shows a scout. `cost` is null unless the scout is to spy. `select` is called when the row is tapped, and `send` when its button is.
    /// </summary>
    public void SetTarget(ScoutData scout, Vector2 position, UIStuffIcon.DataParam? cost, Action<ScoutData> select, Action<ScoutData> send)
    {
        _bound.Clear();
        _scoutData = scout;
        _targetPosition = position;
        _send = send;
        _card.SetData(scout);
        _costRoot.Active = cost is not null;
        _btnDispatch.Text = StringTable.GetUIString(cost is null ? "UIScoutDispatchPopup_Send" : "UIScoutDispatchPopup_Recon");
        if (cost is { } price)
        {
            _costIcon.Sprite = StuffUtil.GetIcon(price.Type, price.Id);
            _txtmCost.Text = price.Amount.ToThousandSeperated();
        }
        _btnEmptySlot.OnClick.Listen(_bound, () => select(scout));
        _btnDispatch.OnClick.Listen(_bound, OnDispatchClicked);
        scout.OnUpdateScoutTroop.Listen(_bound, UpdateProperty);
        UpdateProperty();
    }

    public void SetSelection(bool isSelected)
    {
        _goEmptySlotSelected.Active = isSelected;
        _btnDispatch.Owner.Active = isSelected;
    }

    public void OnDispatchClicked()
    {
        if (_scoutData is not null)
            _send?.Invoke(_scoutData);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
        _tripRequest.Clear();
        _scoutData = null;
    }

    private void UpdateProperty()
    {
        _tripRequest.Clear();
        var isFree = _scoutData!.BusyRefusal is null;
        _btnDispatch.State = isFree ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _txtmArrivalTime.Text = "";
        if (isFree)
            ShowTrip(_scoutData, _tripRequest.Token).Forget();
    }

    private async Task ShowTrip(ScoutData scout, CancellationToken outdated)
    {
        var me = MyCharacterContextManager.Instance;
        var from = scout.IsSpawned ? scout.GetPosition() : me.CityPosition;
        // If no path is found, the scout goes straight to the target, over the mountains.
        var path = await FieldObjectPathUtil.RequestPathQuietly(from, _targetPosition, outdated) ?? [from, _targetPosition];
        outdated.ThrowIfCancellationRequested();
        var time = FieldObjectTimeUtil.GetEstimatedArrivalTime(path, ScoutManager.ScoutSpeed);
        // A scout who is there already makes no trip.
        if (time <= TimeSpan.Zero)
            return;
        _txtmArrivalTime.Text = StringUtil.FormatUI("UIScoutDispatchPopup_Trip", FieldObjectTimeUtil.GetCountDownText(time));
    }
}
