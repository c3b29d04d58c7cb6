namespace Verdanth;

/// <summary>An object that can fight.</summary>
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

    /// <summary>Ids of the objects that this one fights: those that attack it, and those that it attacks itself.</summary>
    IReadOnlyList<long> Attackers { get; }

    bool HasCommander { get; }
    float GetHpRatio();
    float GetRagePointRatio();
}
