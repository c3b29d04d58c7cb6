using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth.Tests;

/// <summary>A test in the grown city that opens the commanders' screens and the pub.</summary>
public abstract class StageTest : BootTest
{
    protected override bool Grown => true;

    protected static CommanderManager Commanders => CommanderManager.Instance;
    protected static UIPubCommanderScene? Introduction => UIManager.Instance.GetOpenedUI<UIPubCommanderScene>();

    protected void Begin()
    {
        StartTime = new DateTime(2026, 3, 2, 12, 0, 0, DateTimeKind.Utc);
        StartGame();
        StartRealm();
        Enter();
        UIManager.Instance.ClosePopupAll();
        // Waits for the greeting in the city, which would take the first press of Escape.
        Runtime.Run(6, 0.1);
    }

    protected T Arrive<T>()
        where T : UIScene
    {
        Until(() => UISceneManager.Instance is { IsSceneChanging: false, CurrentUIScene: T });
        return (T)UISceneManager.Instance.CurrentUIScene!;
    }

    protected EResultCS Ask<TReply>(INetworkSerializable request, Func<TReply, EResultCS> result)
        where TReply : class, INetworkSerializable
    {
        var reply = NetworkManager.Instance.Send<TReply>(request, handlesErrors: true);
        Until(() => reply.IsCompleted);
        Runtime.Step(3);
        return result(reply.Result!);
    }

    /// <summary>
    /// Takes an item from the player. With `quietly` the game is not told, so that its next request for the item is refused.
    /// </summary>
    protected void TakeAway(string item, bool quietly = false) =>
        InRealm(player =>
        {
            var items = player.Part<global::Realm.Wallet>().Items;
            var templateId = Realm!.Tables.ItemNormal.GetDataNode(item)!.TemplateId;
            if (quietly)
                items.Remove(templateId);
            else
                Realm.Wallet.TakeItem(player, templateId, items[templateId].amount);
        });

    protected static long Owned(string item) => StuffUtil.GetAmount(EStuffType.Item, item);

    protected static long Gems => StuffUtil.GetAmount(EStuffType.Currency, nameof(ECurrencyType.Gem));
}
