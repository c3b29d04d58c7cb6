using DataCenter;

namespace Verdanth;

/// <summary>The main screen's button that opens the events' window.</summary>
public sealed class UIHUDEventButton : Component
{
    protected override void OnCreated() => Find<UIORVEKButton>()?.OnClick.Listen(Life, OnEventClicked);

    private static void OnEventClicked()
    {
        ContentsManager.Instance.DelReddot(EContentsType.Event);
        EventManager.Instance.OpenEventPopup().Forget();
    }
}
