namespace Verdanth;

/// <summary>The forced tutorial. There is none yet, so it never runs.</summary>
public sealed class ForcedTutorialManager : VanillaSingleton<ForcedTutorialManager>
{
    public bool Force => false;
}
