namespace Verdanth;

/// <summary>
/// Interface that lives inside other interface: a panel, a row, the tutorial's guide. Escape goes to the newest widget before any popup.
/// </summary>
public class UIWidget : UIBase;
