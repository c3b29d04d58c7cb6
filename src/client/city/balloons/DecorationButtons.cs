/*
 * Offers storage for a placed decoration and nothing for a temporary one; a press sends the return
 * request without waiting, then releases the touch.
 */
using Engine;
using static Verdanth.EButtonType;

namespace Verdanth;

/// What a selected decoration offers.
public static class DecorationButtons
{
    public static List<EButtonType> Of(Decoration decoration) => decoration.IsTemporaryBuilding ? [] : [Storage];

    public static void Press(EButtonType button, Decoration decoration)
    {
        if (button == Storage) VillageManager.Instance.Request_DECORATION_RETURN([decoration.Index]).Forget();
        FieldObjectTouchManager.Instance.ReleaseFieldObjectTouch();
    }
}
