namespace Engine;

/// <summary>Sounds that have a volume in common.</summary>
public enum AudioGroup
{
    Master,
    Music,
    Effects,

    /// <summary>Spoken words.</summary>
    Voice,
}
