using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The player's commanders and those who can still be summoned. A commander stays the same object when he is summoned.</summary>
public sealed class CommanderManager : VanillaSingleton<CommanderManager>
{
    private readonly List<CommanderData> _owned = [];
    private readonly List<CommanderData> _unsummoned =
    [
        .. DataContext.Tables.CommanderBasic.DataList.Where(static row => row.UseAble).Select(static row => new CommanderData(row.Id, 1)),
    ];

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<CommanderData> CommanderList => _owned;

    public IReadOnlyList<CommanderData> UnsummonedCommanderList => _unsummoned;

    /// <summary>The server has told of all commanders.</summary>
    public Signal OnInitCommanderData { get; } = new();

    public Signal<CommanderData> OnAddCommander { get; } = new();

    /// <summary>The server has told of an owned commander, changed or not.</summary>
    public Signal<CommanderData> OnUpdateCommander { get; } = new();

    /// <summary>After all commanders of one message.</summary>
    public Signal OnCommandersUpdated { get; } = new();

    /// <summary>Others stand on the wall.</summary>
    public Signal OnCommanderRoleChangedObservable { get; } = new();

    /// <summary>A commander on the stage says something.</summary>
    public Signal<SpeechData> OnCommanderAnimationEvent { get; } = new();

    /// <summary>Null unless the player owns him.</summary>
    public CommanderData? GetCommander(int templateId)
    {
        foreach (var commander in _owned)
            if (commander.TemplateId == templateId)
                return commander;
        return null;
    }

    public CommanderData? GetCommander(string commanderId, bool bIncludeUnsummoned = false) =>
        _owned.Find(one => one.Id == commanderId) ?? (bIncludeUnsummoned ? _unsummoned.Find(one => one.Id == commanderId) : null);

    /// <summary>Who has this duty on the wall.</summary>
    public CommanderData? GetCommander(ECommanderRoleType roleType) =>
        roleType == ECommanderRoleType.None ? null : _owned.Find(one => one.RoleType == roleType);

    /// <summary>Who has this duty on the wall and is there: one who is out with a troop defends nothing.</summary>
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

    /// <summary>No commander is ever taken away.</summary>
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

    /// <summary>The server has agreed to a reset; its record names no ability that was forgotten.</summary>
    public void ResetAbilities(CommanderData commander)
    {
        commander.Reset_Abilities();
        OnUpdateCommander.Raise(commander);
        OnCommandersUpdated.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.CommanderReddotTag);
    }

    public void SetCommanderAsNew(int templateId) => GetCommander(templateId)?.IsNew = true;

    /// <summary>Null without an answer. The new grade arrives as a change of the commander.</summary>
    public Task<SC_COMMANDER_GRADEUP?> RequestGradeUp(CommanderData commander) =>
        NetworkManager.Instance.Send<SC_COMMANDER_GRADEUP>(new CS_COMMANDER_GRADEUP { commanderTemplateId = commander.TemplateId });

    /// <summary>Null without an answer.</summary>
    public Task<SC_STATUE_EXCHANGE?> RequestStatueExchange(CommanderData commander, int exchangeTemplateId, ObjectIdType commonStatueId) =>
        NetworkManager.Instance.Send<SC_STATUE_EXCHANGE>(
            new CS_STATUE_EXCHANGE
            {
                commanderTemplateId = commander.TemplateId,
                commonStatueId = commonStatueId,
                exchangeTemplateId = exchangeTemplateId,
            }
        );

    /// <summary>The server answers by telling who stands on the wall.</summary>
    public void RequestWallStayCommander(ECommanderRoleType roleType, int templateId) =>
        NetworkManager.Instance.SendToServer(new CS_WALL_STAY_COMMANDER_CHANGE { roleType = roleType, commanderTemplateId = templateId });

    // Null for one who is owned already, or whom no player can have.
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
