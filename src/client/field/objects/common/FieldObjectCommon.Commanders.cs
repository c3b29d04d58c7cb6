namespace Verdanth;

/// <summary>Who leads an object's soldiers.</summary>
public abstract partial class FieldObjectCommon
{
    /// <summary>The player's own commander, or for anybody else's a new one of level 1; null where nobody leads.</summary>
    public CommanderData? GetPrimaryCommanderData() => GetCommanderData(PrimaryCommanderId);

    public CommanderData? GetSecondaryCommanderData() => GetCommanderData(SecondaryCommanderId);

    private CommanderData? GetCommanderData(int templateId)
    {
        if (templateId == 0)
            return null;
        var own = this.IsMine() ? CommanderManager.Instance.GetCommander(templateId) : null;
        return own ?? new CommanderData(templateId, level: 1, isMine: false, grade: 1);
    }
}
