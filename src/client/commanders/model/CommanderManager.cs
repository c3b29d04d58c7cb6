using DataCenter;

namespace Verdanth;

/// <summary>The player's commanders, and those not summoned yet. Summoning a commander keeps the same `CommanderData` object.</summary>
public sealed class CommanderManager : VanillaSingleton<CommanderManager>
{
    private readonly List<CommanderData> _owned = [];
    private readonly List<CommanderData> _unsummoned =
    [
        .. DataContext.Tables.CommanderBasic.DataList.Where(static row => row.UseAble).Select(static row => new CommanderData(row.Id, 1)),
    ];

    /// <summary>The owned commanders, in the order in which the player got them.</summary>
    public IReadOnlyList<CommanderData> CommanderList => _owned;

    public IReadOnlyList<CommanderData> UnsummonedCommanderList => _unsummoned;

    /// <summary>Raised when the server has sent all owned commanders.</summary>
    public Signal OnInitCommanderData { get; } = new();

    public Signal<CommanderData> OnAddCommander { get; } = new();

    /// <summary>
    /// Raised for each owned commander in an update from the server, changed or not. Not raised for new ones, nor for those sent at the
    /// login.
    /// </summary>
    public Signal<CommanderData> OnUpdateCommander { get; } = new();

    /// <summary>Raised once for all new and changed commanders in a server message.</summary>
    public Signal OnCommandersUpdated { get; } = new();

    /// <summary>Raised when the server has sent which commanders have a duty on the city's wall.</summary>
    public Signal OnCommanderRoleChangedObservable { get; } = new();

    /// <summary>Raised when the commander shown on a screen says something.</summary>
    public Signal<SpeechData> OnCommanderAnimationEvent { get; } = new();

    /// <summary>Returns an owned commander; null when the player doesn't own this one.</summary>
    public CommanderData? GetCommander(int templateId)
    {
        foreach (var commander in _owned)
            if (commander.TemplateId == templateId)
                return commander;
        return null;
    }

    public CommanderData? GetCommander(string commanderId, bool bIncludeUnsummoned = false) =>
        _owned.Find(one => one.Id == commanderId) ?? (bIncludeUnsummoned ? _unsummoned.Find(one => one.Id == commanderId) : null);

    /// <summary>Returns the commander who has this duty on the city's wall; null when nobody has.</summary>
    public CommanderData? GetCommander(ECommanderRoleType roleType) =>
        roleType == ECommanderRoleType.None ? null : _owned.Find(one => one.RoleType == roleType);

    /// <summary>
    /// Returns the commander who has this duty on the city's wall; null when nobody has, or while that commander is on the map with a troop
    /// and so can't defend the city.
    /// </summary>
    public CommanderData? GetDefender(ECommanderRoleType roleType) => GetCommander(roleType) is { IsOut: false } present ? present : null;

    public bool IsExistCommander(string commanderId) => GetCommander(commanderId) is not null;

    public void OnSC_INIT_COMMANDER_DATA(SC_INIT_COMMANDER_DATA message)
    {
        foreach (var record in message.commanders)
        {
            if (GetCommander(record.templateId) is { } known)
            {
                known.Reset_Abilities();
                known.UpdateCommander(record);
            }
            else
                Summon(record);
        }
        OnInitCommanderData.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.CommanderReddotTag);
    }

    /// <summary>Takes over new and changed commanders. `deleted` is ignored, since a player never loses a commander.</summary>
    public void OnSC_CHANGE_COMMANDER_DATA(SC_CHANGE_COMMANDER_DATA message)
    {
        var isChanged = message.added.Count > 0;
        foreach (var record in message.added)
            if (Summon(record) is { } added)
                OnAddCommander.Raise(added);
        foreach (var record in message.updated)
        {
            if (GetCommander(record.templateId) is not { } commander)
                continue;
            isChanged |= commander.UpdateCommander(record);
            OnUpdateCommander.Raise(commander);
        }
        OnCommandersUpdated.Raise();
        if (isChanged)
            ReddotManager.Instance.Refresh(ReddotTagHelper.CommanderReddotTag);
    }

    public void OnSC_WALL_STAY_COMMANDER_INFO(SC_WALL_STAY_COMMANDER_INFO message)
    {
        foreach (var commander in _owned)
            commander.RoleType = ECommanderRoleType.None;
        GetCommander(message.subCommanderTemplateId)?.RoleType = ECommanderRoleType.Sub;
        GetCommander(message.mainCommanderTemplateId)?.RoleType = ECommanderRoleType.Main;
        OnCommanderRoleChangedObservable.Raise();
    }

    /// <summary>
    /// Sets a commander's abilities back after the server has accepted a reset: its update leaves out the abilities that are back at level
    /// 0.
    /// </summary>
    public void ResetAbilities(CommanderData commander)
    {
        commander.Reset_Abilities();
        OnUpdateCommander.Raise(commander);
        OnCommandersUpdated.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.CommanderReddotTag);
    }

    public void SetCommanderAsNew(int templateId) => GetCommander(templateId)?.IsNew = true;

    /// <summary>
    /// Asks the server for the commander's next grade. Returns null without a reply. The new grade comes in an update of the commander.
    /// </summary>
    public Task<SC_COMMANDER_GRADEUP?> RequestGradeUp(CommanderData commander) =>
        NetworkManager.Instance.Send<SC_COMMANDER_GRADEUP>(new CS_COMMANDER_GRADEUP { commanderTemplateId = commander.TemplateId });

    /// <summary>Exchanges common statues for those of this commander. Returns null without a reply.</summary>
    public Task<SC_STATUE_EXCHANGE?> RequestStatueExchange(CommanderData commander, int exchangeTemplateId, ObjectIdType commonStatueId) =>
        NetworkManager.Instance.Send<SC_STATUE_EXCHANGE>(
            new CS_STATUE_EXCHANGE
            {
                commanderTemplateId = commander.TemplateId,
                commonStatueId = commonStatueId,
                exchangeTemplateId = exchangeTemplateId,
            }
        );

    /// <summary>
    /// Asks the server to give a commander a duty on the city's wall. The server replies with the commanders who have one now.
    /// </summary>
    public void RequestWallStayCommander(ECommanderRoleType roleType, int templateId) =>
        NetworkManager.Instance.SendToServer(new CS_WALL_STAY_COMMANDER_CHANGE { roleType = roleType, commanderTemplateId = templateId });

    // Moves a commander from those not summoned to the owned ones. Returns null for one who is owned already, or whom no player can have.
    private CommanderData? Summon(NetworkMessage.CommanderData record)
    {
        if (_unsummoned.Find(one => one.TemplateId == record.templateId) is not { } commander)
            return null;
        _unsummoned.Remove(commander);
        commander.SummonCommander(record);
        _owned.Add(commander);
        return commander;
    }
}
