namespace Verdanth;

public sealed partial class UIManager
{
    /// <summary>Whether the player has left the main menu open; null until the player has opened or closed it.</summary>
    public bool? IsOpenedHudMainMenu { get; set; }
}
