using Engine;

namespace Verdanth;

/// <summary>
/// Why something may not be done on the map: a toast, with the values for the places of its text. Rules answer it, null where nothing is in
/// the way; whoever acts shows it, and a button can be dimmed by it.
/// </summary>
public sealed record Refusal([RowOf("UIToast")] string ToastId, params object[] Values)
{
    /// <summary>For what explains itself: nobody is told that the own city cannot be attacked.</summary>
    public static readonly Refusal Silent = new("");

    /// <summary>The toast's words, for a panel that tells before anybody taps.</summary>
    public string Text =>
        ToastId.Length == 0 ? "" : StringUtil.SafeFormat(DataCenter.StringTable.GetUIToastTextString(ToastId), Values) ?? "";

    public void Show()
    {
        if (ToastId.Length > 0)
            FieldGame.Current.ShowToast(ToastId, Values.Length > 0 ? Text : null);
    }
}
