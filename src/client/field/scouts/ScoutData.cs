using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth;

/// <summary>One of the player's scouts, at home or out.</summary>
public sealed class ScoutData(DataCenter.FieldObjectScout.DataNode node, int place)
{
    private readonly Lifetime _out = new();

    public DataCenter.FieldObjectScout.DataNode Node => node;

    /// <summary>By which requests name it.</summary>
    public int Index => node.Index;

    /// <summary>The observation post is high enough for it.</summary>
    public bool IsUnlock => place < ScoutManager.ScoutAmount;

    /// <summary>The level of the observation post that brings it; null when none does.</summary>
    public int? UnlockLevel =>
        DataContext
            .Tables.BuildingLevel.DataList.Where(row =>
                row.BuildingType == EBuildingType.ObservationPost && place < ScoutManager.GetStat(row, "ScoutAmount")
            )
            .Min(static row => (int?)row.Level);

    /// <summary>Null while it is at home.</summary>
    public FieldObjectScoutTroop? ScoutTroop { get; private set; }

    /// <summary>After each change, also when it has come home.</summary>
    public Signal OnUpdateScoutTroop { get; } = new();

    public EScoutState State => ScoutTroop?.ScoutState ?? EScoutState.None;
    public bool IsSpawned => ScoutTroop is not null;

    /// <summary>It explores or is on its way to explore or to spy.</summary>
    public bool IsProgress => State is EScoutState.MoveToTarget or EScoutState.InProgress or EScoutState.MoveToRecon;

    /// <summary>The server has yet to answer an order to it.</summary>
    public bool IsOrdered { get; private set; }

    /// <summary>It has no errand.</summary>
    public bool CanScout => State is EScoutState.None or EScoutState.Waiting or EScoutState.Return;

    /// <summary>The toast that says why it takes no order now; null when it does.</summary>
    [RowOf("UIToast")]
    public string? BusyRefusal =>
        State switch
        {
            EScoutState.InProgress => "FailedScoutAlreadyFogExlporation",
            EScoutState.MemorialRestoring => "FailedMemorialAlreadyRestoring",
            EScoutState.MemorialActivating => "FailedMemorialAlreadyActivating",
            _ => null,
        };

    /// <summary>Null without an errand, and while the target is too far away to be loaded.</summary>
    public FieldObjectCommon? ScoutTargetFieldObject => CanScout ? null : ScoutTroop?.GetScoutTargetFieldObject();

    /// <summary>The block of fog that it explores or is heading for; null when it does neither.</summary>
    public SelectFogIndexData? SelectedFogData =>
        State switch
        {
            // Also at work it is the end of its way that counts: the figure may lag behind, in the block before.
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

    /// <summary>Sends it. An order that is given while another scout's is open waits for its turn.</summary>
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

    /// <summary>It has come onto the map, or with null left it.</summary>
    internal void Set(FieldObjectScoutTroop? troop)
    {
        _out.Clear();
        ScoutTroop = troop;
        troop?.OnScoutUpdated.Listen(_out, OnUpdateScoutTroop.Raise);
        troop?.OnScoutStateChanged.Listen(_out, change => ScoutManager.Instance.AnnounceState(troop, change.Old, change.New));
        OnUpdateScoutTroop.Raise();
    }
}
