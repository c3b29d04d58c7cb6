namespace Verdanth;

/// <summary>Tells the player why the server has refused a name or a text. The client itself has no list of banned words.</summary>
public static class BanWordManager
{
    /// <summary>
    /// The refusals that this class has toasts for. Features exclude them from the usual error toast, with `TellRefusals`.
    /// </summary>
    public static readonly EResultCS[] Refusals =
    [
        EResultCS.FailedCharacterNameDuplicated,
        EResultCS.FailedInvalidLetter,
        EResultCS.FailedReservedWord,
        EResultCS.FailedBanWord,
    ];

    /// <summary>Shows a toast for one of the `Refusals`. The usual error toast shows any other.</summary>
    public static void TryShowBanWordToast(EResultCS result)
    {
        if (Refusals.Contains(result))
            UIToastManager.Instance.ShowToast($"ServerError_{result}");
    }
}
