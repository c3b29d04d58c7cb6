namespace Verdanth;

/// <summary>A character as other players see it. `SocialId` is the id of the character's server.</summary>
public sealed record CharacterContextData(
    int ProfileImageIndex,
    string Name,
    long CharacterId,
    int SocialId,
    ECivilizationType CivilizationType
)
{
    /// <summary>The civilization that was chosen when the character was created.</summary>
    public ECivilizationType OriginalCivilizationType { get; init; } = ECivilizationType.Korea;
}
