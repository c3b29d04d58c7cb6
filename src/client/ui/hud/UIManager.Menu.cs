namespace Verdanth;

public sealed partial class UIManager
{
    /// How the player left the main menu; null until it is there for the first time.
    public bool? IsOpenedHudMainMenu { get; set; }
}
