using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Tells what work in the city has brought: a toast with values in its text.</summary>
internal static class WorkToast
{
    public static void Show([RowOf("UIToast")] string id, params object?[] values) =>
        UIToastManager.Instance.ShowToast(id, StringUtil.SafeFormat(StringTable.GetUIToastTextString(id), values));
}
