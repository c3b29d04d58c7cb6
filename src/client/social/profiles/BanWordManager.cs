using NetworkMessage;

namespace Verdanth;

/// <summary>Says why the server would not take a name or a text. The client keeps no list of words.</summary>
public static class BanWordManager
{
    /// <summary>The refusals that it tells. A feature that leaves them to it says so where it binds the reply.</summary>
    public static readonly EResultCS[] Refusals =
    [
        EResultCS.FailedCharacterNameDuplicated,
        EResultCS.FailedInvalidLetter,
        EResultCS.FailedReservedWord,
        EResultCS.FailedBanWord,
    ];

    /// <summary>Any other refusal is left to the usual error toast.</summary>
    public static void TryShowBanWordToast(EResultCS result)
    {
        if (Refusals.Contains(result))
            UIToastManager.Instance.ShowToast($"ServerError_{result}");
    }
}
