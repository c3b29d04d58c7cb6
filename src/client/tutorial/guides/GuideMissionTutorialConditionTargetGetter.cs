namespace Verdanth;

/// <summary>Tells a guide's conditions which chapter of the story opens. All else that conditions can ask for is empty.</summary>
public sealed class GuideMissionTutorialConditionTargetGetter(string chapterId) : ITutorialConditionTargetGetter
{
    public Building? GetTutorialBuilding() => null;

    public CommanderData? GetTutorialCommander() => null;

    public IFieldObject? GetTutorialFieldObject() => null;

    public string GetTutorialPopupId() => "";

    public string GetTutorialToastId() => "";

    public string GetTutorialId() => chapterId;
}
