using Engine;

namespace Verdanth;

/// A button that does nothing but send the player somewhere.
public sealed class ShortcutButton : Component
{
    [Required] private string _command = "";

    protected override void OnCreated() => Find<UIORVEKButton>()?.OnClick.Listen(Life, () => ShortcutManager.Instance.StartShortcut(_command, Owner.Rect));
}
