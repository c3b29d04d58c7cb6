using NetworkMessage;

namespace Verdanth;

/// <summary>What takes part in fights.</summary>
public interface IBattlable
{
    bool IsInBattle { get; }
    long BattleTargetObjectId { get; }
    EBattleState BattleState { get; }
    EBattleServerState ServerBattleState { get; }
    long AllianceId { get; }

    /// <summary>Template ids of the commanders, 0 for none.</summary>
    int PrimaryCommanderId { get; }
    int SecondaryCommanderId { get; }

    int RagePoint { get; }
    long MaxSoldierAmount { get; }
    long CurSoldierAmount { get; }

    /// <summary>Who fights it: its latest target first.</summary>
    IReadOnlyList<long> Attackers { get; }

    bool HasCommander { get; }
    float GetHpRatio();
    float GetRagePointRatio();
}
