namespace Engine;

/// <summary>What has become of a label's text. `Letters` is the room that they take, in the units of the label's rectangle.</summary>
public readonly record struct TextFit(Area Letters, float Scale, bool IsCut, bool BreaksWords, bool LacksGlyphs);
