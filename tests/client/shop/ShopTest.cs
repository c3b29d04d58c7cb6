using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A test in the grown city, on a Monday, that buys things by taps.</summary>
public abstract class ShopTest : BootTest
{
    protected override bool Grown => true;

    protected static PackageManager Packages => PackageManager.Instance;
    protected static VipInfo Vip => MyCharacterContextManager.Instance.Vip;
    protected static long Gems => MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.Gem);

    protected static long Held(string id) => InventoryManager.Instance.GetItemHaveAmount(id);

    protected void Begin(int secondsToMidnight = 36_000)
    {
        StartTime = new DateTime(2026, 3, 3, 0, 0, 0, DateTimeKind.Utc).AddSeconds(-secondsToMidnight);
        StartGame();
        StartRealm();
        Enter();
        Runtime.Run(3, 0.1);
        UIManager.Instance.ClosePopupAll();
    }

    protected void PassMidnight()
    {
        Runtime.Run((TimeUtil.NextDayResetDateTime - TimeUtil.Now).TotalSeconds + 3, 0.25);
        UIManager.Instance.ClosePopupAll();
    }

    protected void OpenShop(string page)
    {
        ShortcutManager.Instance.StartShortcut($"Package({page})");
        Until(() => SceneId == "PackageHubScene" && !UISceneManager.Instance.IsSceneChanging);
    }

    /// <summary>Waits for the first object called `name` within the object called `outer`, and returns it.</summary>
    protected SceneObject Within(string outer, string name)
    {
        SceneObject? found = null;
        Until(() => (found = Below(Seen(outer))) is not null, seconds: 5, what: $"{name} to be seen in {outer}");
        return found!;

        SceneObject? Below(SceneObject? one)
        {
            if (one is not { ActiveInTree: true })
                return null;
            return one.Name == name ? one : one.Children.Select(Below).FirstOrDefault(child => child is not null);
        }
    }

    protected void Press(string outer, string name)
    {
        Runtime.Run(0.5, 0.1);
        Fingers.Tap(Within(outer, name));
        Runtime.Run(0.3, 0.05);
    }

    /// <summary>Answers yes when the store asks whether to buy.</summary>
    protected void Pay()
    {
        Until(() => Told == "UILocalStorePopup", seconds: 5);
        Press("button1");
        Runtime.Run(0.5, 0.1);
    }

    protected void Buy(string card)
    {
        Press(card, "Buy");
        Pay();
    }

    /// <summary>Closes the window with the rewards of a box.</summary>
    protected void Dismiss()
    {
        Runtime.Run(1, 0.1);
        UIManager.Instance.ClosePopupAll();
        Runtime.Run(0.5, 0.1);
    }

    /// <summary>Marks the first purchase's gift as received, for tests that would be disturbed by it.</summary>
    protected void SkipFirstPurchase() => InRealm(player => player.Part<global::Realm.Purchases>().HasFirstPurchaseGift = true);
}
