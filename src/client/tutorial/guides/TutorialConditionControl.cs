/*
 * Decides whether a guide may start by testing its conditions against what the target getter
 * reports. `PassesCondition` hands each condition to `Passes`, which picks one value by the
 * condition's type and lets a local function compare it with the parameter. A missing value fails
 * the condition.
 */
using DataCenter;
using DataCenter.TutorialGuide;

namespace Verdanth;

/// <summary>Checks whether a guide is about the window or chapter that has just opened.</summary>
public static class TutorialConditionControl
{
    /// <summary>
    /// A guide without conditions passes, since `All` is true for an empty list.
    /// </summary>
    public static bool PassesCondition(DataNode guide, ITutorialConditionTargetGetter target) =>
        guide.ConditionList.All(condition => Passes(condition.Type, condition.Parameter, target));

    private static bool Passes(ETutorialConditionType type, string parameter, ITutorialConditionTargetGetter target)
    {
        var (building, place) = (target.GetTutorialBuilding(), target.GetTutorialFieldObject());
        return type switch
        {
            ETutorialConditionType.PopupId => IsText(target.GetTutorialPopupId()),
            ETutorialConditionType.ToastId => IsText(target.GetTutorialToastId()),
            ETutorialConditionType.BeforeChapterOpen => IsText(target.GetTutorialId()),
            ETutorialConditionType.CommanderGrade => IsNumber(target.GetTutorialCommander()?.Grade),
            ETutorialConditionType.BuildingType => IsName(building?.BuildingType),
            ETutorialConditionType.BuildingLevel => IsNumber(building?.Level),
            ETutorialConditionType.IsUnderConstruction => IsFlag(building?.IsUnderConstruction),
            ETutorialConditionType.IsTemporaryBuilding => IsFlag(building?.IsTemporaryBuilding),
            ETutorialConditionType.FieldObjectType => IsName(place?.GetObjectType()),
            ETutorialConditionType.GatherObjectType => IsName((place as FieldObjectGatherable)?.GatherObjectType),
            ETutorialConditionType.MemorialState => IsName((place as FieldObjectMemorial)?.State),
            ETutorialConditionType.AllianceBuildingType => IsName((place as FieldObjectAllianceBuilding)?.Node?.BuildingType),
            _ => false,
        };

        // Getters return "" for what they lack; without the length check, that would match an
        // empty parameter.
        bool IsText(string value) => value.Length > 0 && value == parameter;
        // The number must be equal, not merely reached: "2" passes at level 2 but not at 3, and
        // null equals no number.
        bool IsNumber(int? value) => Util.TryParse(parameter, out int wanted) && wanted == value;
        bool IsFlag(bool? value) => bool.TryParse(parameter, out var wanted) && wanted == value;
        // Letter case counts here, and `Equals` is false for a null value.
        bool IsName<T>(T? value)
            where T : struct, Enum => Enum.TryParse<T>(parameter, out var wanted) && wanted.Equals(value);
    }
}
