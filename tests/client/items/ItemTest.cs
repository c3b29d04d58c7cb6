using Engine;
using NetworkMessage;

namespace Verdanth.Tests;

/// <summary>A test in the player's city that gives, counts and uses items.</summary>
public abstract class ItemTest : CityTest
{
    protected static long Gems => Owned(ECurrencyType.Gem);

    protected static long Held(string id) => InventoryManager.Instance.GetItemHaveAmount(id);

    protected static T Window<T>()
        where T : UIPopupBase => (T)UIManager.Instance.GetLastOpenedPopup()!;

    protected void Give(string id, long amount) => Cheat("ItemCreate", $"{id} {amount}");

    protected void OpenBagAt(string id)
    {
        UIInventoryPopup.Open(InventoryManager.Instance.GetItemListById(id)[0]);
        Until(() => Told == "UIInventory");
    }

    /// <summary>Taps a button twice in one frame, so that no reply comes between the taps.</summary>
    protected void PressTwice(string button)
    {
        Until(() => Seen(button) is not null, what: $"{button} to be seen");
        Runtime.Run(0.5, 1 / 60.0);
        var twice = Seen(button)!;
        Fingers.Tap(twice);
        Fingers.Tap(twice);
        Runtime.Run(1, 1 / 30.0);
    }

    /// <summary>Accepts the offer to use more of an item, which appears after the first use.</summary>
    protected void TakeOffer()
    {
        Until(() => Seen("ToolTipAmount") is not null);
        Runtime.Run(0.5, 1 / 60.0);
        Fingers.Tap(Seen("ToolTipAmount")!.FindAllBelow<UIORVEKButton>()[^1].Owner);
        Runtime.Step(5);
    }
}
