namespace Verdanth;

/// <summary>Stands in for the game's, which compiled code is searched for.</summary>
internal static class UIToastManager
{
    public static bool ShowToast(string id) => id.Length > 0;
}
