namespace Cook.Sheets;

/// Design tables: `content/sheets` to the blobs that client and realm load.
public sealed class SheetStep : ICookStep
{
    public string Name => "data";

    public void Run(Cooking cooking)
    {
    }
}
