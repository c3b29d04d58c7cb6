/*
 * Removes the chronicle's red dot and opens its popup on a click; without a `UIORVEKButton` to
 * find, nothing is bound.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The main screen's button that opens the chronicle.</summary>
public sealed class UIHUDChronicleButton : Component
{
    protected override void OnCreated() => Find<UIORVEKButton>()?.OnClick.Listen(Life, OnClicked);

    private static void OnClicked()
    {
        ContentsManager.Instance.DelReddot(EContentsType.Chronicle);
        ChronicleManager.Instance.OpenChroniclePopup().Forget();
    }
}
