using NetworkMessage;

namespace Verdanth;

/// <summary>Says why the server would not take a name or a text. The client keeps no list of words.</summary>
public static class BanWordManager
{
    /// <summary>Call it in the reply's handler. Any other refusal is left to the usual error toast.</summary>
    public static void TryShowBanWordToast(EResultCS result)
    {
        if (
            result
            is not (
                EResultCS.FailedCharacterNameDuplicated
                or EResultCS.FailedInvalidLetter
                or EResultCS.FailedReservedWord
                or EResultCS.FailedBanWord
            )
        )
            return;
        NetworkManager.Instance.DoNotHandleNetworkError = true;
        UIToastManager.Instance.ShowToast($"ServerError_{result}");
    }
}
