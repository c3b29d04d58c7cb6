namespace Verdanth;

/// <summary>Starts a shortcut when the button on its object is clicked.</summary>
public sealed class ShortcutButton : Component
{
    [Required]
    private string _command = "";

    protected override void OnCreated() =>
        Find<UIORVEKButton>()?.OnClick.Listen(Life, () => ShortcutManager.Instance.StartShortcut(_command, Owner.Rect));
}
