using System.Numerics;
using DataCenter;
using OBase.Network;

namespace Verdanth;

/// <summary>One of the player's scouts, whether it is at home or on the map.</summary>
public sealed class ScoutData(DataCenter.FieldObjectScout.DataNode node, int listIndex)
{
    private readonly Lifetime _troopListeners = new();

    public DataCenter.FieldObjectScout.DataNode Node => node;

    /// <summary>The number that names the scout in requests to the server.</summary>
    public int Index => node.Index;

    /// <summary>Whether the observation post's level is high enough for this scout.</summary>
    public bool IsUnlock => listIndex < ScoutManager.ScoutAmount;

    /// <summary>The lowest level of the observation post at which this scout can be used; null when there is none.</summary>
    public int? UnlockLevel =>
        DataContext
            .Tables.BuildingLevel.DataList.Where(row =>
                row.BuildingType == EBuildingType.ObservationPost && listIndex < ScoutManager.GetStat(row, "ScoutAmount")
            )
            .Min(static row => (int?)row.Level);

    /// <summary>The scout's object on the map; null while the scout is at home.</summary>
    public FieldObjectScoutTroop? ScoutTroop { get; private set; }

    /// <summary>Raised after each change of the scout, also when it has come home.</summary>
    public Signal OnUpdateScoutTroop { get; } = new();

    public EScoutState State => ScoutTroop?.ScoutState ?? EScoutState.None;
    public bool IsSpawned => ScoutTroop is not null;

    /// <summary>Whether the scout explores, or is on its way to explore or to spy.</summary>
    public bool IsProgress => State is EScoutState.MoveToTarget or EScoutState.InProgress or EScoutState.MoveToRecon;

    /// <summary>Whether the server has not yet answered an order to this scout.</summary>
    public bool IsOrdered { get; private set; }

    /// <summary>
    /// Whether the scout has no errand: it is at home, waits, or is on its way home. A scout on its way to a target can take a new order
    /// too; see `BusyRefusal`.
    /// </summary>
    public bool CanScout => State is EScoutState.None or EScoutState.Waiting or EScoutState.Return;

    /// <summary>The toast that tells why the scout cannot take an order now; null if it can.</summary>
    [RowOf("UIToast")]
    public string? BusyRefusal =>
        State switch
        {
            EScoutState.InProgress => "FailedScoutAlreadyFogExlporation",
            EScoutState.MemorialRestoring => "FailedMemorialAlreadyRestoring",
            EScoutState.MemorialActivating => "FailedMemorialAlreadyActivating",
            _ => null,
        };

    /// <summary>The scout's target. Null when the scout has none, and while the target is too far away to be loaded.</summary>
    public FieldObjectCommon? ScoutTargetFieldObject => CanScout ? null : ScoutTroop?.GetScoutTargetFieldObject();

    /// <summary>The block of fog that the scout explores or is going to; null when it does neither.</summary>
    public SelectFogIndexData? SelectedFogData =>
        State switch
        {
            // The block is the one in which the scout's path ends. The scout itself may still be in the block beside it when it begins to
            // explore.
            EScoutState.MoveToTarget or EScoutState.InProgress => ScoutManager.GetBlockAt(ScoutTroop!.MoveTargetPosition),
            _ => null,
        };

    public Vector2 GetPosition() => ScoutTroop?.GetWorldPosition() ?? default;

    public string GetName() => StringTable.GetScoutNameString(node.Id) ?? "";

    public Sprite? GetStateIcon() => ScoutResource.Instance.FindScoutStateIcon(State);

    public string GetStateUIString() =>
        State switch
        {
            EScoutState.None => StringTable.GetUIString("UIScoutInfoPopup_ScoutAtHome"),
            EScoutState.Waiting => StringTable.GetUIString("UIScoutDispatchPopup_ScoutWating"),
            EScoutState.MoveToTarget => StringTable.GetUIString("UIScoutDispatchPopup_ScoutExplorationMove"),
            EScoutState.InProgress => StringTable.GetUIString("UIScoutDispatchPopup_ScoutExploration"),
            EScoutState.Return => StringTable.GetUIString("UIScoutDispatchPopup_ScoutReturn"),
            EScoutState.MoveToMemorialRestore or EScoutState.MoveToMemorialActivate => StringTable.GetUIString(
                "UIScoutDispatchPopup_ScoutMemorialMove"
            ),
            EScoutState.MemorialRestoring => StringTable.GetUIString("UIScoutDispatchPopup_ScoutMemorialRestoring"),
            EScoutState.MemorialActivating => StringTable.GetUIString("UIScoutDispatchPopup_ScoutMemorialActivating"),
            EScoutState.MoveToRecon or EScoutState.Recon => StringTable.GetUIString("UIScoutDispatchPopup_ScoutRecon"),
            _ => null,
        } ?? "";

    /// <summary>
    /// Sends an order to the server. If the server has not yet answered an earlier order of the same kind, this order is sent after that
    /// answer.
    /// </summary>
    internal async Task Order<T>(INetworkSerializable order)
        where T : class, INetworkSerializable
    {
        IsOrdered = true;
        try
        {
            await NetworkManager.Instance.Send<T>(order, waitForPrevPacketResponse: true);
        }
        finally
        {
            IsOrdered = false;
        }
    }

    /// <summary>Sets the scout's object on the map; null when the scout has come home.</summary>
    internal void Set(FieldObjectScoutTroop? troop)
    {
        _troopListeners.Clear();
        ScoutTroop = troop;
        troop?.OnScoutUpdated.Listen(_troopListeners, OnUpdateScoutTroop.Raise);
        troop?.OnScoutStateChanged.Listen(_troopListeners, change => ScoutManager.Instance.AnnounceState(troop, change.Old, change.New));
        OnUpdateScoutTroop.Raise();
    }
}
