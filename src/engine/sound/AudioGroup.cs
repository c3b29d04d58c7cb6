namespace Engine;

/// <summary>Groups of sounds, each with a volume of its own.</summary>
public enum AudioGroup
{
    Master,
    Music,
    Effects,

    /// <summary>Spoken words.</summary>
    Voice,
}
