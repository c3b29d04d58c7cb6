using Engine;

namespace Verdanth;

/// Short messages that come and go by themselves: `UIToastManager.Instance.ShowToast("Fail_NotEnoughFood")`.
public sealed partial class UIToastManager : ComponentSingleton<UIToastManager>
{
    /// Without a message the text of the toast's row is shown.
    public void ShowToast(string id, string? message = null)
    {
        if (DataCenter.DataContext.Tables.UIToast.GetDataNode(id) is null) throw new NullReferenceException(id + " is not in UIToast.xml");
        GameStarter.ExtraContextData.LastOpenedToastId = id;
        Log.Info(message ?? DataCenter.StringTable.GetString(DataCenter.StringTable.EStringPrefix.UIToastText, id) ?? id);
    }

    /// Closes the newest toast that the way back can close; true when there was one.
    public bool NavigationBack() => false;
}
