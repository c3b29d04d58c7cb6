namespace Realm;

/// <summary>The last good copies of a file, beside it. That with the lowest number is the newest.</summary>
internal sealed class Copies(string path)
{
    private const int Most = 3;

    /// <summary>Those that are there, the newest first.</summary>
    public IEnumerable<string> All => Enumerable.Range(1, Most).Select(NameOf).Where(File.Exists);

    /// <summary>Takes the place of the oldest, or of the one before if only the oldest is from an earlier day.</summary>
    public void Add(WorldFile file)
    {
        var made = path + ".copy";
        File.Delete(made);
        file.CopyTo(made);
        var first = IsOfEarlierDay(Most) && !IsOfEarlierDay(Most - 1) ? Most - 1 : Most;
        for (var number = first; number > 1; number--)
            if (File.Exists(NameOf(number - 1)))
                File.Move(NameOf(number - 1), NameOf(number), overwrite: true);
        File.Move(made, NameOf(1), overwrite: true);
    }

    private bool IsOfEarlierDay(int number) =>
        File.Exists(NameOf(number)) && File.GetLastWriteTimeUtc(NameOf(number)).Date < DateTime.UtcNow.Date;

    private string NameOf(int number) => $"{path}.copy{number}";
}
