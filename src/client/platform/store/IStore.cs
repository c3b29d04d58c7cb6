namespace Verdanth;

/// <summary>The platform's store, where packages are paid for.</summary>
public interface IStore
{
    /// <summary>What was paid for in this city and has not been finished, also in earlier runs of the game.</summary>
    IReadOnlyList<StoreReceipt> Unfinished { get; }

    /// <summary>The price as the player reads it; null for a product that is not offered.</summary>
    Task<string?> GetPrice(string productId);

    /// <summary>Asks the player, and takes the payment. Null when the player declines or the payment fails.</summary>
    Task<StoreReceipt?> Buy(string productId, string title);

    /// <summary>The server has the purchase: the store may forget it.</summary>
    void Finish(StoreReceipt receipt);
}
