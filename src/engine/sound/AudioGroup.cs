namespace Engine;

/// Sounds that have a volume in common.
public enum AudioGroup
{
    Master,
    Music,
    Effects,

    /// Spoken words.
    Voice,
}
