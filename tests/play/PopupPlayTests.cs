/*
 * Opens one window over another, presses a button of the upper with a finger, then closes the
 * lower, with pictures on the way. Each `Until` waits for a window to come or go before the next
 * touch.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// Windows in the real window: opened, pressed and closed by a finger.
public class PopupPlayTests() : PlayTest(start: Runtime.Start)
{
    [Fact]
    public void A_window_opens_over_another_and_both_are_closed_by_hand()
    {
        Preview.Show("GalleryUpgrade");
        Until(UIManager.Instance.HasOpened<UIPopupBase>);
        Runtime.Step(4);
        Picture("opening");
        Wait(0.3);
        Preview.Show("UISimpleExitPopup");
        Until(() => FindOrNull("NoticePopup") is not null);
        Wait(0.3);
        // Down and up are apart here, so the button can be pictured while held.
        Fingers.Down(PlaceOf(Find("NoticePopup/frame/paper/body/buttons/button2")));
        Wait(0.1);
        Picture("pressed");
        Fingers.Up();
        Runtime.Step(4);
        Picture("closing");
        Until(() => FindOrNull("NoticePopup") is null);
        Tap("GalleryUpgrade/frame/close");
        Until(() => !UIManager.Instance.HasOpened<UIBase>());
    }
}
