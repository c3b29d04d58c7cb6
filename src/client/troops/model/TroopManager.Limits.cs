using NetworkMessage;

namespace Verdanth;

/// <summary>How many troops the player may have out, and what those that are out forbid.</summary>
public sealed partial class TroopManager
{
    /// <summary>No temple and no research allow more.</summary>
    public const int MaxTroopCount = 5;

    /// <summary>The toast that says why no further troop can be formed; null when one can.</summary>
    public string? OrganizeRefusal
    {
        get
        {
            if (
                GetPlayerUserTroops().Count(static troop => troop.FieldObjectDataType == EFieldObjectDataType.Field)
                >= GetOrganizableTroopCount()
            )
                return "FullOfCommanderLine";
            return CommanderManager.Instance.CommanderList.Any(static one => one.State == ECommanderStateType.InCity)
                ? null
                : "NoneOfCommander";
        }
    }

    /// <summary>Troops that may be out at once; scouts and carriages don't count.</summary>
    public int GetOrganizableTroopCount() =>
        (int)CharacterHelper.GetTempleStat(EStatType.CommanderLine)
        + StatManager.Instance.GetStatValue(EStatType.CommanderLine).GetIntValue();

    /// <summary>Tells the player if not.</summary>
    public bool CanOrganizeTroop()
    {
        if (OrganizeRefusal is not { } toast)
            return true;
        FieldGame.Current.ShowToast(toast);
        return false;
    }

    /// <summary>The city can move only while every troop is stationed somewhere, and no rally is fighting it.</summary>
    public bool CanTeleport() =>
        GetPlayerTroops(bWithScoutTroop: false).All(static troop => troop.IsStay && troop.CurrentTroopState != TroopState.Gathering)
        && !RallyManager.Instance.IsMyCityUnderRallyAttack();
}
