using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How many troops the player may have out, and what those that are out forbid.</summary>
public sealed partial class TroopManager
{
    /// <summary>No temple and no research allow more.</summary>
    [Listed]
    public const int MaxTroopCount = 5;

    /// <summary>The toast that says why no further troop can be formed; null when one can.</summary>
    [RowOf("UIToast")]
    public string? OrganizeRefusal
    {
        get
        {
            if (!HasFreePlace)
                return "FullOfCommanderLine";
            return CommanderManager.Instance.CommanderList.Any(static one => one.State == ECommanderStateType.InCity)
                ? null
                : "NoneOfCommander";
        }
    }

    /// <summary>Troops and carriages that may be out at once.</summary>
    public int GetOrganizableTroopCount() =>
        TroopRules.GetMarchLimit(StatManager.Instance, CharacterHelper.GetTempleStat(EStatType.CommanderLine));

    public bool HasFreePlace => PlayerTroopsCount(bWithScoutTroop: false) < GetOrganizableTroopCount();

    /// <summary>The city can move only while every troop is stationed somewhere, and no rally is fighting it.</summary>
    public bool CanTeleport() =>
        GetPlayerTroops(bWithScoutTroop: false).All(static troop => troop.IsStay && troop.CurrentTroopState != TroopState.Gathering)
        && !RallyManager.Instance.IsMyCityUnderRallyAttack();
}
