using DataCenter;

namespace Verdanth;

/// <summary>Deletes the account in this game, once the player has typed the word that the window asks for.</summary>
public sealed class UITryAccountClosePopup : UITextComparePopup
{
    // If the text with the word to type is missing, an empty field must not count as a match.
    protected override bool IsMatching => InputString.Length > 0 && base.IsMatching;

    /// <summary>Leaves this popup open, since the next one opens above it.</summary>
    public override void OnButton1Clicked()
    {
        if (Button1State == EUIButtonState.Normal)
            BWKelvarManager.Instance.UnregisterService().Forget();
    }

    protected override void HandleOpen()
    {
        base.HandleOpen();
        TargetString = StringTable.GetUIString("AccountClose_Keyword") ?? "";
        _descText.SetTextSafe(StringUtil.SafeFormat(_descText?.Text, TargetString));
    }
}
