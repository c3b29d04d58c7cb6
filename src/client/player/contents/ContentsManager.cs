using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Which parts of the game are open to the player. They open one after another: a locked one is hidden, or says at which level of the
/// temple it opens.
/// </summary>
public sealed class ContentsManager : VanillaSingleton<ContentsManager>
{
    // Each has a feature that opens and closes it.
    private static readonly EContentsType[] _ruledElsewhere =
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

    /// <summary>Buildings offer their upgrades again, or no more.</summary>
    public Signal OnUpdateContentsLock { get; } = new();

    /// <summary>Each time that something is unlocked, even if it was.</summary>
    public ListenerObserver<EContentsType> OnContentsUnlocked { get; } = new();

    /// <summary>False for what has its own conditions, whatever else was decided.</summary>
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

    /// <summary>The same for a shortcut's command with that parameter.</summary>
    public bool TryCheckUnlock(ShortcutManager.EShortcutCommand shortcutCommand, string param) =>
        param.Length == 0 || _lockShorcuts.GetValueOrDefault(shortcutCommand)?.Contains(param) != true;

    /// <summary>True when it is locked: the player has been told when it opens.</summary>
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

    /// <summary>Opens what the temple's level brings, and locks what higher levels will.</summary>
    public void FollowTemple(int level)
    {
        foreach (var row in DataContext.Tables.ContentsOpen.DataList)
        foreach (var type in row.OpenContentsList.Select(static one => one.ContentsType).Except(_ruledElsewhere))
            if (row.TempleLevel > level)
                LockContents(type);
            else if (_lockContents.Contains(type))
                UnlockContent(type);
    }

    public void ClearLockContents() => _lockContents.ToArray().ForEach(UnlockContent);

    /// <summary>Without a parameter nothing is locked.</summary>
    public void LockShortcutCommand(ShortcutManager.EShortcutCommand command, string param)
    {
        if (param.Length == 0)
            return;
        if (!_lockShorcuts.TryGetValue(command, out var locked))
            _lockShorcuts[command] = locked = [];
        locked.Add(param);
    }

    public void ClearLockShortcutCommand() => _lockShorcuts.Clear();

    /// <summary>The names of building types, with commas between them: these no longer offer their upgrade, all others do.</summary>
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

    /// <summary>Says at which level of the temple it opens; nothing for what no level opens.</summary>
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

    /// <summary>Null for what no level opens.</summary>
    public static int? TempleLevelOf(EContentsType type) =>
        DataContext
            .Tables.ContentsOpen.DataList.FirstOrDefault(row => row.OpenContentsList.Any(one => one.ContentsType == type))
            ?.TempleLevel;

    // --- What is new

    public void SetHudReddot(IEnumerable<DataCenter.ContentsOpen.OpenContentsNode>? nodes)
    {
        _reddotContents.Clear();
        _reddotContents.UnionWith(nodes?.Select(static node => node.ContentsType) ?? []);
        RefreshReddot();
    }

    public bool CheckHudReddot(EContentsType type) => _reddotContents.Contains(type);

    /// <summary>The player has gone there.</summary>
    public void DelReddot(EContentsType type)
    {
        if (_reddotContents.Remove(type))
            RefreshReddot();
    }

    private static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.HudContentsTypeReddotTag);

    // --- Interface that belongs to a part of the game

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

/// <summary>Whole features that are switched off for everybody.</summary>
public static class ContentsHelper
{
    public static bool IsLocked(EContentsKey key) => DataContext.Tables.ContentsLock.GetDataNode(key)?.Lock ?? false;
}
