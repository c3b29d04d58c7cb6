namespace Verdanth;

/// <summary>An item of the cheat menu: its button, what a click does, and the panel that it opens, if any.</summary>
[Inline]
public sealed class UICheatMenuItemData
{
    public string ButtonName = "";
    public CheatOperations.EOperation Operation;
    public SceneObject? Content;
}
