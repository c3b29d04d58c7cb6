namespace Verdanth;

public sealed partial class UIManager
{
    /// <summary>How the player left the main menu; null until it is there for the first time.</summary>
    public bool? IsOpenedHudMainMenu { get; set; }
}
