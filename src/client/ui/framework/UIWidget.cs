namespace Verdanth;

/// <summary>
/// Interface that lives inside other interface: a panel, a row, the tutorial's guide. The way back asks the newest one before any popup.
/// </summary>
public class UIWidget : UIBase;
