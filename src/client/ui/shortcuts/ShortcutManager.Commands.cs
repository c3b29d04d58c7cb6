using static Verdanth.ShortcutManager.EShortcutCommand;

namespace Verdanth;

/// <summary>Lists the commands of shortcuts, and reads a shortcut's text.</summary>
public sealed partial class ShortcutManager
{
    public enum EShortcutCommand
    {
        None = 0,
        OpenPopup = 1,
        SelectDesignatedBuilding = 2,
        SelectLowestLevelBuilding = 3,
        UseAccelerateItem = 4,
        OpenBuildingLayerPopup = 5,
        FindFieldObjectCity = 6,
        GoToScene = 7,
        OpenResearchPopup = 8,
        UseInventoryItem = 9,
        OpenFieldObjectSearchLayerPopup = 10,
        Resupply = 11,
        ChaosGemPopup = 12,
        Package = 13,
        ItemTooltip = 14,
        OpenAllianceStartupPopup = 15,
        OpenAllianceMainPopup = 16,
        OpenAllianceSupportPopup = 17,
        OpenAllianceResearchTreePopup = 18,
        OpenAllianceGiftPopup = 19,
        OpenAllianceTerritoryPopup = 20,
        OpenFindFieldObjectMail = 21,
        OpenRallyPopup = 22,
        GotoCommanderScene = 23,
        OpenToast = 24,
        OpenEventPopup = 25,
        OpenGuideMissionPopup = 26,
        OpenProfilePopup = 27,
        All = 28,
        RecommandUpgradeBuilding = 29,
        RecommandNewResearch = 30,
        FindField = 31,
    }

    /// <summary>
    /// A command with its parameters, the `GuideId` of the element to point at afterwards, and the element that the player touched.
    /// </summary>
    public sealed record ShortcutItem(EShortcutCommand Command, IReadOnlyList<string> Params, string GuideTargetId, LayoutRect? Target)
    {
        /// <summary>Returns a parameter by its index from 0; empty when there are fewer.</summary>
        public string Param(int index) => Params.ElementAtOrDefault(index) ?? "";

        /// <summary>
        /// Returns a parameter as a member of an enumeration, in upper or lower case. Logs an error and returns null when there is no such
        /// member.
        /// </summary>
        public T? Read<T>(int index)
            where T : struct, Enum
        {
            if (Enum.TryParse<T>(Param(index), ignoreCase: true, out var value) && Enum.IsDefined(value))
                return value;
            Log.Error($"The shortcut {Command} needs a {typeof(T).Name}, not '{Param(index)}'");
            return null;
        }
    }

    private static readonly char[] Separators = [' ', ',', '(', ')'];

    /// <summary>
    /// Reads a shortcut. Null when the text names no command, or has no parameters although the command's last one must be a `GuideId`. The
    /// command's flow checks all other parameters. The word "null" means an empty parameter.
    /// </summary>
    public static ShortcutItem? CreateShortcut(string cmd, LayoutRect? target)
    {
        var words = cmd.Split(Separators, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || !Enum.TryParse<EShortcutCommand>(words[0], ignoreCase: true, out var command))
            return null;
        var pieces = Array.ConvertAll(words[1..], static word => word.Equals("null", StringComparison.OrdinalIgnoreCase) ? "" : word);
        if (pieces.Length == 0 && EndsWithGuide(command))
            return null;
        var guide = EndsWithGuide(command) ? pieces[^1] : pieces.ElementAtOrDefault(IndexOfGuide(command));
        return new ShortcutItem(command, pieces, guide ?? "", target);
    }

    // Whether the command's last parameter is the `GuideId` to point at. Such a command needs at least one parameter.
    private static bool EndsWithGuide(EShortcutCommand command) =>
        command is EShortcutCommand.OpenPopup or UseAccelerateItem or OpenBuildingLayerPopup or GoToScene;

    // The index of the parameter with the `GuideId` to point at; -1 for a command without one.
    private static int IndexOfGuide(EShortcutCommand command) =>
        command switch
        {
            SelectLowestLevelBuilding or FindFieldObjectCity or OpenRallyPopup or EShortcutCommand.OpenProfilePopup => 0,
            >= OpenAllianceStartupPopup and <= OpenAllianceTerritoryPopup => 0,
            SelectDesignatedBuilding => 1,
            UseInventoryItem or OpenFieldObjectSearchLayerPopup => 2,
            GotoCommanderScene => 3,
            _ => -1,
        };
}
