namespace Verdanth;

/// <summary>A tap on a row of things to use: the item that the row showed at that moment, its icon, and the button.</summary>
public readonly record struct ClickedEventData(ItemNormal Item, UIStuffIcon Icon, SceneObject Button);
