using Engine;

namespace Verdanth;

/// <summary>A button that does nothing but send the player somewhere.</summary>
public sealed class ShortcutButton : Component
{
    [Required]
    private string _command = "";

    protected override void OnCreated() =>
        Find<UIORVEKButton>()?.OnClick.Listen(Life, () => ShortcutManager.Instance.StartShortcut(_command, Owner.Rect));
}
