using DataCenter;

namespace Verdanth;

/// <summary>How many troops the player may have out at once, and when the city may move.</summary>
public sealed partial class TroopManager
{
    /// <summary>The most marches at once that a temple and research can allow.</summary>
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

    /// <summary>Returns how many troops and carriages may be out at once.</summary>
    public int GetOrganizableTroopCount() =>
        TroopRules.GetMarchLimit(StatManager.Instance, CharacterHelper.GetTempleStat(EStatType.CommanderLine));

    public bool HasFreePlace => PlayerTroopsCount(bWithScoutTroop: false) < GetOrganizableTroopCount();

    /// <summary>
    /// Whether the city can move: every troop stays in some place and gathers nothing, and no rally is fighting the city.
    /// </summary>
    public bool CanTeleport() =>
        GetPlayerTroops(bWithScoutTroop: false).All(static troop => troop.IsStay && troop.CurrentTroopState != TroopState.Gathering)
        && !RallyManager.Instance.IsMyCityUnderRallyAttack();
}
