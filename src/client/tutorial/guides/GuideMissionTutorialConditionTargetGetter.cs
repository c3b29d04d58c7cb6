namespace Verdanth;

/// <summary>What guides can ask about a chapter of the story that opens: only its id.</summary>
public sealed class GuideMissionTutorialConditionTargetGetter(string chapterId) : ITutorialConditionTargetGetter
{
    public Building? GetTutorialBuilding() => null;

    public CommanderData? GetTutorialCommander() => null;

    public IFieldObject? GetTutorialFieldObject() => null;

    public string GetTutorialPopupId() => "";

    public string GetTutorialToastId() => "";

    public string GetTutorialId() => chapterId;
}
