/*
 * Keeps one JSON file of purchases per account and holds no list in memory: each operation reads
 * the file afresh through Read, and changes go back as a whole list through Write. Buy appends a
 * receipt, Unfinished offers it for the current city, and Finish takes it out. When Read returns
 * null, Buy and Finish leave the file untouched.
 */
using System.Text.Json;

namespace Verdanth;

/// <summary>
/// A store that takes no money. It asks the player to confirm, and keeps each purchase in a file until the server has confirmed it. Only
/// the computer's user can read that file.
/// </summary>
internal sealed class LocalStore : IStore
{
    /// <summary>
    /// In city 7, receipts with id 7 or 0 are listed, but not those with id 8. An unreadable file
    /// gives an empty list.
    /// </summary>
    public IReadOnlyList<StoreReceipt> Unfinished => Read()?.FindAll(static one => one.CharacterId == 0 || one.CharacterId == City) ?? [];

    private static long Account => BWKelvarManager.Instance.BPSN;
    private static long City => MyCharacterContextManager.Instance.CharacterId;

    private static string ReceiptFile => Path.Combine(Runtime.Current.Options.DataFolder, $"purchases-{Account}.json");

    public Task<string?> GetPrice(string productId) => Task.FromResult(LocalStoreResource.Instance.PriceOf(productId));

    public async Task<StoreReceipt?> Buy(string productId, string title)
    {
        // A product without a price ends here before the player is asked.
        if (await GetPrice(productId) is not { } price || !await UIManager.Instance.AskAsync("UILocalStorePopup", title, price))
            return null;
        var receipt = new StoreReceipt(productId, LocalProof.Make(Account, productId), City);
        // The receipt is handed out only once it is on disk, so a crash afterwards cannot lose the
        // payment.
        if (Read() is { } earlier && Write([.. earlier, receipt]))
            return receipt;
        UIToastManager.Instance.ShowToast("FailedTransaction_Network");
        return null;
    }

    public void Finish(StoreReceipt receipt)
    {
        // Records compare by value, so a receipt matches its copy read from the file. If none
        // matches, nothing is written.
        if (Read() is { } receipts && receipts.Remove(receipt))
            Write(receipts);
    }

    // Returns null when the file exists but cannot be read. It must not be overwritten then.
    private static List<StoreReceipt>? Read()
    {
        try
        {
            if (!File.Exists(ReceiptFile))
                return [];
            if (Parse(File.ReadAllBytes(ReceiptFile)) is { } receipts)
                return receipts;
            // If this move fails, the catch below returns null, so the damaged file is not
            // overwritten.
            File.Move(ReceiptFile, ReceiptFile + ".damaged", overwrite: true);
            Log.Error($"{ReceiptFile} is damaged. It is kept beside the new one.");
            return [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The store's purchases cannot be read: {e.Message}");
            return null;
        }
    }

    private static List<StoreReceipt>? Parse(byte[] json)
    {
        try
        {
            return JsonSerializer
                .Deserialize<List<StoreReceipt>>(json)
                ?.FindAll(static one => one is { ProductId.Length: > 0, Proof.Length: > 0 });
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static bool Write(List<StoreReceipt> receipts)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        // Setting this property on Windows throws.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var beside = ReceiptFile + ".new";
        try
        {
            using (var file = new FileStream(beside, options))
            {
                JsonSerializer.Serialize(file, receipts);
                file.Flush(flushToDisk: true);
            }
            // The new list is complete on disk before it replaces the old file, so a failure while
            // writing leaves the earlier purchases intact.
            File.Move(beside, ReceiptFile, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The store's purchases cannot be kept: {e.Message}");
            return false;
        }
    }
}
