namespace Verdanth;

/// <summary>The platform's store, where packages are paid for.</summary>
public interface IStore
{
    /// <summary>Payments for this city that the server has not confirmed yet, also from earlier runs of the game.</summary>
    IReadOnlyList<StoreReceipt> Unfinished { get; }

    /// <summary>Returns the price as the player reads it; null for a product that is not sold.</summary>
    Task<string?> GetPrice(string productId);

    /// <summary>Asks the player and takes the payment. Returns null when the player declines or the payment fails.</summary>
    Task<StoreReceipt?> Buy(string productId, string title);

    /// <summary>Removes a payment from the unfinished ones, since the server has accepted it or refused it for good.</summary>
    void Finish(StoreReceipt receipt);
}
