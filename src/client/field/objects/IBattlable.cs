using NetworkMessage;

namespace Verdanth;

/// What takes part in fights.
public interface IBattlable
{
    bool IsInBattle { get; }
    long BattleTargetObjectId { get; }
    EBattleState BattleState { get; }
    EBattleServerState ServerBattleState { get; }
    long AllianceId { get; }

    /// Template ids of the commanders, 0 for none.
    int PrimaryCommanderId { get; }
    int SecondaryCommanderId { get; }

    int RagePoint { get; }
    long MaxSoldierAmount { get; }
    long CurSoldierAmount { get; }

    /// Who fights it: its latest target first.
    IReadOnlyList<long> Attackers { get; }

    bool HasCommander { get; }
    float GetHpRatio();
    float GetRagePointRatio();
}
