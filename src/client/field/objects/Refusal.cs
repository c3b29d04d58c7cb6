namespace Verdanth;

/// <summary>
/// Why the player may not do something on the map: a toast, and the values in its text. Methods that check a rule return a `Refusal`, or
/// null if the rule allows the action.
/// </summary>
public sealed record Refusal([RowOf("UIToast")] string ToastId, params object[] Values)
{
    /// <summary>A refusal without a toast, where the reason is plain: for example, the player's own city cannot be attacked.</summary>
    public static readonly Refusal Silent = new("");

    /// <summary>
    /// The toast's text. Panels show the text from the beginning, so that the player needn't try the action to learn why it is refused.
    /// </summary>
    public string Text =>
        ToastId.Length == 0 ? "" : StringUtil.SafeFormat(DataCenter.StringTable.GetUIToastTextString(ToastId), Values) ?? "";

    public void Show()
    {
        if (ToastId.Length > 0)
            FieldGame.Current.ShowToast(ToastId, Values.Length > 0 ? Text : null);
    }
}
