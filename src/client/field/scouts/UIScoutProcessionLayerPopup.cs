using System.Numerics;

namespace Verdanth;

/// <summary>The panel in which the player chooses the scout that goes to a block of fog, an enemy or a memorial.</summary>
public sealed class UIScoutProcessionLayerPopup : UIDirectionPopupBase
{
    // States in the order in which scouts are proposed, the most suitable first. All other states come last.
    private static readonly EScoutState[] Availability =
    [
        EScoutState.Waiting,
        EScoutState.None,
        EScoutState.Return,
        EScoutState.MoveToTarget,
        EScoutState.MoveToMemorialRestore,
        EScoutState.MoveToMemorialActivate,
    ];

    [Required]
    private UIBaseItemList _scoutProcessionItems;

    [Required]
    private Label _targetName;

    private Vector2 _targetPosition;
    private FieldObjectMemorial? _memorial;

    // The id of the enemy to spy on; 0 for fog and memorials. The id is kept instead of the object, since the object may be reused for
    // another enemy.
    private long _enemyId;
    private float _targetRadius;
    private bool _hasSent;

    /// <summary>Opens the panel. `target` is null for a position in the fog.</summary>
    public static void Open(Vector2 position, FieldObjectCommon? target)
    {
        var id = target?.ObjectId;
        UIManager.Instance.CloseLayerPopup();
        UIManager.Instance.OpenLayerPopupAsync<UIScoutProcessionLayerPopup>(
            "UIScoutProcessionLayerPopup",
            popup =>
            {
                popup.SetTarget(position, target);
                if (target?.ObjectId != id)
                    popup.Close();
            }
        );
    }

    public IEnumerable<UIScoutProcessionListItem> GetItems() => _scoutProcessionItems.GetItems<UIScoutProcessionListItem>();

    public void SetTarget(Vector2 position, FieldObjectCommon? target)
    {
        _targetPosition = position;
        _memorial = target as FieldObjectMemorial;
        _enemyId = _memorial is null ? target?.ObjectId ?? 0 : 0;
        _targetRadius = target?.GetClientRadius() ?? 0;
        _targetName.Text = Markup.Literal(target?.GetName() ?? position.ToCoordinateString());
        SetPoint(new Vector3(position, 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _hasSent = false;
        var scouts = ScoutManager.Instance.UnlockedScoutDataList.ToList();
        var first = scouts.OrderBy(static scout => scout.IsOrdered).ThenBy(RankOf).ThenBy(DistanceOf).FirstOrDefault();
        var enemy = FieldObjectContextManager.Instance.GetFieldObject(_enemyId);
        var cost = enemy is null ? null : ScoutManager.GetScoutCost(enemy);
        _scoutProcessionItems.AddOrUpdateItems<UIScoutProcessionListItem>(
            scouts.Count,
            (index, item) =>
            {
                item.SetTarget(scouts[index], _targetPosition, cost, Select, Send);
                item.SetSelection(scouts[index] == first);
            }
        );
        // Highlights the block of fog while the player chooses a scout for it.
        if (_enemyId == 0 && _memorial is null)
            FogManager.Instance.Mark(_targetPosition).EndWith(_disposables);
    }

    protected override void Follow() => StayBeside(_targetPosition, _targetRadius);

    private static int RankOf(ScoutData scout) =>
        Availability.Contains(scout.State) ? Array.IndexOf(Availability, scout.State) : Availability.Length;

    private static float DistanceOf(ScoutData scout) =>
        scout.ScoutTroop is { } troop ? Vector2.Distance(MyCharacterContextManager.Instance.CityPosition, troop.MoveTargetPosition) : 0;

    private void Select(ScoutData scout)
    {
        foreach (var item in GetItems())
            item.SetSelection(item.GetScoutData() == scout);
    }

    private void Send(ScoutData scout)
    {
        if (_hasSent)
            return;
        var refusal = scout.BusyRefusal ?? (_memorial is null ? null : ScoutManager.GetMemorialRefusal(_memorial));
        if (refusal is not null)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        _hasSent = true;
        if (_memorial is not null)
            ScoutManager.RequestMemorialWork(scout, _memorial);
        else if (_enemyId != 0)
            ScoutManager.Instance.RequestRecon(scout, _enemyId, _targetPosition);
        else
            ScoutManager.RequestExplore(scout, _targetPosition);
        Close();
    }
}
