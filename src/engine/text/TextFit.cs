namespace Engine;

/// <summary>How a label's text fits into its rectangle. `Letters` is the area that they cover, in the rectangle's units.</summary>
public readonly record struct TextFit(Area Letters, float Scale, bool IsCut, bool BreaksWords, bool LacksGlyphs);
