using DataCenter;

namespace Verdanth;

/// <summary>One line of a tutorial: who says what, where on the screen, and what is pointed at meanwhile.</summary>
public sealed record TutorialStepData(
    string? Character,
    ETutorialNpcPosition? CharacterPosition,
    string TextId,
    ETutorialTextPosition TextPosition,
    string? SoundId = null,
    string? GuideEffectId = null
)
{
    public static TutorialStepData Of(DataCenter.TutorialGuide.StepNode row) =>
        new(row.Character, row.CharacterPosition, row.TextId, row.TextPosition, row.SoundId, row.GuideEffectId);

    public static TutorialStepData Of(DataCenter.TutorialForced.ConversationNode row) =>
        new(row.Character, row.CharacterPosition, row.TextId, row.TextPosition, row.SoundId, row.GuideEffectId);

    public string GetStoryText() => StringTable.GetString(TextId) ?? "";
}
