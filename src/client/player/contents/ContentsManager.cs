using DataCenter;

namespace Verdanth;

/// <summary>
/// Knows which parts of the game are open to the player. They open one after another with the temple's level. A locked part is hidden, or
/// tells the player at which level it opens.
/// </summary>
public sealed class ContentsManager : VanillaSingleton<ContentsManager>
{
    // Parts of the game that their own features open and close, so `FollowTemple` leaves them out.
    private static readonly EContentsType[] _openedByFeatures =
    [
        EContentsType.Chronicle,
        EContentsType.WeekAttendanceBook,
        EContentsType.SpeedPass,
        EContentsType.WorldVisit,
    ];

    private readonly List<EContentsType> _unlockContents = [];
    private readonly HashSet<EContentsType> _lockContents = [];
    private readonly HashSet<EContentsType> _reddotContents = [];
    private readonly HashSet<EBuildingType> _lockPromoteBalloons = [];
    private readonly Dictionary<ShortcutManager.EShortcutCommand, HashSet<string>> _lockShorcuts = [];
    private readonly List<ContentsLockHandler> _contentsLockEventHandlers = [];

    /// <summary>In the order in which they were unlocked, each once.</summary>
    [Listed]
    public IReadOnlyList<EContentsType> UnlockContents => _unlockContents;

    /// <summary>Raised when it has changed which buildings may offer their upgrades.</summary>
    public Signal OnUpdateContentsLock { get; } = new();

    /// <summary>Raised each time that a part of the game is unlocked, even if it was open already.</summary>
    public ListenerObserver<EContentsType> OnContentsUnlocked { get; } = new();

    /// <summary>Whether the conditions of a part of the game are met. While they are not, nothing can unlock that part.</summary>
    public static bool CanContentBeUnlocked(EContentsType type) =>
        type switch
        {
            EContentsType.VillageNotice => !ContentsHelper.IsLocked(EContentsKey.CityActionList),
            EContentsType.Adventure => !ContentsHelper.IsLocked(EContentsKey.Adventure),
            EContentsType.WorldVisit => !ContentsHelper.IsLocked(EContentsKey.WorldVisit),
            EContentsType.Chronicle => MyCharacterContextManager.Instance is { IsChronicleOpened: true } me && !me.InSvSServer(),
            EContentsType.SpeedPass => BattlePassManager.Instance.IsProcessingRound(),
            EContentsType.WeekAttendanceBook => AttendanceManager.Instance.IsOffered,
            _ => true,
        };

    public bool TryCheckUnlock(EContentsType type) => !_lockContents.Contains(type);

    /// <summary>Whether the shortcut command is unlocked for `param`, such as the id of an event. Without a `param` it always is.</summary>
    public bool TryCheckUnlock(ShortcutManager.EShortcutCommand shortcutCommand, string param) =>
        param.Length == 0 || _lockShorcuts.GetValueOrDefault(shortcutCommand)?.Contains(param) != true;

    /// <summary>Returns true when a part of the game is locked, and tells the player which level of the temple opens it.</summary>
    public bool TellLock(EContentsType type) => TellLock(type, TryCheckUnlock(type));

    public bool TellLock(EContentsType type, ShortcutManager.EShortcutCommand shortcutCommand, string param) =>
        TellLock(type, TryCheckUnlock(shortcutCommand, param));

    private static bool TellLock(EContentsType type, bool isOpen)
    {
        if (!isOpen)
            ShowContentsLockToast(type);
        return !isOpen;
    }

    [Listed]
    public bool CheckHudUnlock(EContentsType type) => _unlockContents.Contains(type);

    public void SetUnlcokContents(IEnumerable<EContentsType> contents)
    {
        _unlockContents.Clear();
        contents.ForEach(UnlockContent);
    }

    public void UnlockContent(EContentsType type)
    {
        if (!CanContentBeUnlocked(type))
            return;
        _lockContents.Remove(type);
        if (!_unlockContents.Contains(type))
            _unlockContents.Add(type);
        OnContentsUnlocked.Invoke(type);
        Tell(type);
    }

    public void LockContents(EContentsType type)
    {
        _unlockContents.Remove(type);
        _lockContents.Add(type);
        Tell(type);
    }

    /// <summary>Opens the parts of the game that the temple's level allows, and locks those of higher levels.</summary>
    public void FollowTemple(int level)
    {
        foreach (var row in DataContext.Tables.ContentsOpen.DataList)
        foreach (var type in row.OpenContentsList.Select(static one => one.ContentsType).Except(_openedByFeatures))
            if (row.TempleLevel > level)
                LockContents(type);
            else if (_lockContents.Contains(type))
                UnlockContent(type);
    }

    public void ClearLockContents() => _lockContents.ToArray().ForEach(UnlockContent);

    /// <summary>Locks a shortcut's command for this parameter. Does nothing if the parameter is empty.</summary>
    public void LockShortcutCommand(ShortcutManager.EShortcutCommand command, string param)
    {
        if (param.Length == 0)
            return;
        if (!_lockShorcuts.TryGetValue(command, out var locked))
            _lockShorcuts[command] = locked = [];
        locked.Add(param);
    }

    public void ClearLockShortcutCommand() => _lockShorcuts.Clear();

    /// <summary>
    /// Stops some types of buildings from offering their upgrades. `parameter` has their names, with commas between them; all other types
    /// offer their upgrades again.
    /// </summary>
    public void LockPromoteBalloon(string parameter)
    {
        if (parameter.Length == 0)
            return;
        _lockPromoteBalloons.Clear();
        foreach (var name in parameter.Split(',', StringSplitOptions.TrimEntries))
            if (Enum.TryParse<EBuildingType>(name, ignoreCase: true, out var type))
                _lockPromoteBalloons.Add(type);
        OnUpdateContentsLock.Raise();
    }

    public void ClearPromoteBalloon()
    {
        _lockPromoteBalloons.Clear();
        OnUpdateContentsLock.Raise();
    }

    /// <summary>True when buildings of this type do not offer their upgrade.</summary>
    public bool TryCheckBuildingballon(EBuildingType buildingType) => _lockPromoteBalloons.Contains(buildingType);

    /// <summary>Tells the player at which level of the temple a part of the game opens. Shows nothing if no level opens it.</summary>
    public static void ShowContentsLockToast(EContentsType type)
    {
        const string toast = "FailedEnterHUDButton";
        if (TempleLevelOf(type) is { } level)
            UIToastManager.Instance.ShowToast(
                toast,
                StringUtil.SafeFormat(
                    StringTable.GetUIToastTextString(toast),
                    StringTable.GetOpenContentsNameString(type.ToString()),
                    level
                )
            );
    }

    /// <summary>Returns the level of the temple that opens a part of the game; null if no level does.</summary>
    public static int? TempleLevelOf(EContentsType type) =>
        DataContext
            .Tables.ContentsOpen.DataList.FirstOrDefault(row => row.OpenContentsList.Any(one => one.ContentsType == type))
            ?.TempleLevel;

    // --- Badges on new parts of the game

    public void SetHudReddot(IEnumerable<DataCenter.ContentsOpen.OpenContentsNode>? nodes)
    {
        _reddotContents.Clear();
        _reddotContents.UnionWith(nodes?.Select(static node => node.ContentsType) ?? []);
        RefreshReddot();
    }

    public bool CheckHudReddot(EContentsType type) => _reddotContents.Contains(type);

    /// <summary>Removes the badge of a part of the game when the player opens that part's window.</summary>
    public void DelReddot(EContentsType type)
    {
        if (_reddotContents.Remove(type))
            RefreshReddot();
    }

    private static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.HudContentsTypeReddotTag);

    // --- Controls that are locked together with their part of the game

    public void RegisterContentsLockEventHandler(ContentsLockHandler handler)
    {
        if (!_contentsLockEventHandlers.Contains(handler))
            _contentsLockEventHandlers.Add(handler);
        handler.SetLocked(IsLocked(handler.ContentsType));
    }

    public void UnregisterContentsLockEventHandler(ContentsLockHandler handler) => _contentsLockEventHandlers.Remove(handler);

    private bool IsLocked(EContentsType type) => _lockContents.Contains(type) || !CanContentBeUnlocked(type);

    private void Tell(EContentsType type)
    {
        foreach (var handler in _contentsLockEventHandlers.ToArray())
            if (handler.ContentsType == type)
                handler.SetLocked(_lockContents.Contains(type));
    }
}

/// <summary>Features that can be switched off for all players.</summary>
public static class ContentsHelper
{
    public static bool IsLocked(EContentsKey key) => DataContext.Tables.ContentsLock.GetDataNode(key)?.Lock ?? false;
}
