namespace Verdanth;

/// Interface that lives inside other interface: a panel, a row, the tutorial's guide. The way back asks the newest one before any popup.
public class UIWidget : UIBase;
