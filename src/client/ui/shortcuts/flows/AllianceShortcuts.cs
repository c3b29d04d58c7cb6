using DataCenter;
using static Verdanth.ShortcutManager;

namespace Verdanth;

/// <summary>
/// The shortcuts that lead to the alliance's main window and its pages. Players without an alliance get the window for joining one.
/// </summary>
internal static class AllianceShortcuts
{
    // The page that each command opens after the main window; null for none.
    private static readonly Dictionary<EShortcutCommand, Func<Task>?> Pages = new()
    {
        [EShortcutCommand.OpenAllianceStartupPopup] = null,
        [EShortcutCommand.OpenAllianceMainPopup] = null,
        [EShortcutCommand.OpenAllianceSupportPopup] = UIAllianceSupportPopup.Open,
        [EShortcutCommand.OpenAllianceResearchTreePopup] = UIAllianceResearchTreePopup.Open,
        [EShortcutCommand.OpenAllianceGiftPopup] = UIAllianceGiftPopup.Open,
        [EShortcutCommand.OpenAllianceTerritoryPopup] = UIAllianceTerritoryPopup.Open,
    };

    public static void RegisterFlows(ShortcutManager shortcuts)
    {
        foreach (var command in Pages.Keys)
            shortcuts.On(command, Open);
    }

    /// <summary>
    /// Opens the alliance's list of members, where a click on a portrait leads to sending resources. Players without an alliance get the
    /// window for joining one.
    /// </summary>
    public static async Task OpenMembers()
    {
        if (!AllianceManager.Instance.IsJoined)
            _ = OpenPopup("UIAllianceStartupPopup");
        else if (!AllianceManager.Instance.IsInfoValid)
            UIToastManager.Instance.ShowToast("ServerError_FailedAllianceServerNotAlive");
        else if (await AllianceManager.Instance.OpenAllianceMainPopup() is { } main)
        {
            main.OnTabAliianceList();
            UIToastManager.Instance.ShowToast("Assist_ChooseMember");
        }
    }

    private static async Task Open(ShortcutItem item, CancellationToken token)
    {
        UIManager.Instance.ClosePopupAll();
        var alliance = AllianceManager.Instance;
        if (!alliance.IsJoined)
        {
            if (item.Command != EShortcutCommand.OpenAllianceStartupPopup)
                UIToastManager.Instance.ShowToast("Fail_AlliancePopup_NotAllianceJoin");
            await Opened(OpenPopup("UIAllianceStartupPopup"), token);
        }
        else if (!alliance.IsInfoValid)
            UIToastManager.Instance.ShowToast("ServerError_FailedAllianceServerNotAlive");
        else
        {
            var main = await alliance.OpenAllianceMainPopup().WaitAsync(token);
            if (Pages[item.Command] is { } page)
            {
                if (main is null)
                    return;
                await page().WaitAsync(token);
            }
        }
        ShortcutManager.Instance.HighlightGuide(item.GuideTargetId);
    }
}
