namespace Verdanth;

/// <summary>The forced tutorial. It has no steps yet, so nothing in the game begins it.</summary>
public sealed class ForcedTutorialManager : VanillaSingleton<ForcedTutorialManager>
{
    /// <summary>The player is being led through it.</summary>
    public bool Force { get; set; }
}
