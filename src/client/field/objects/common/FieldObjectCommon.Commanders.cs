namespace Verdanth;

/// <summary>The commanders who lead the object's soldiers.</summary>
public abstract partial class FieldObjectCommon
{
    /// <summary>
    /// Returns the data of the object's leader; null when there is none. For other players' troops it is a new commander of level 1, since
    /// only the player's own commanders are known.
    /// </summary>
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
