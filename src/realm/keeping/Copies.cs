namespace Realm;

/// <summary>The last good copies of a file, beside it. Number 1 is the newest.</summary>
internal sealed class Copies(string path)
{
    private const int MostCopies = 3;

    /// <summary>Paths of the existing copies, the newest first.</summary>
    public IEnumerable<string> All => Enumerable.Range(1, MostCopies).Select(NameOf).Where(File.Exists);

    /// <summary>
    /// Adds a copy and drops the oldest, but always keeps one from an earlier day: if the oldest is the only such copy, the second oldest
    /// is dropped instead.
    /// </summary>
    public void Add(WorldFile file)
    {
        var made = path + ".copy";
        File.Delete(made);
        file.CopyTo(made);
        var first = IsOfEarlierDay(MostCopies) && !IsOfEarlierDay(MostCopies - 1) ? MostCopies - 1 : MostCopies;
        for (var number = first; number > 1; number--)
            if (File.Exists(NameOf(number - 1)))
                File.Move(NameOf(number - 1), NameOf(number), overwrite: true);
        File.Move(made, NameOf(1), overwrite: true);
    }

    private bool IsOfEarlierDay(int number) =>
        File.Exists(NameOf(number)) && File.GetLastWriteTimeUtc(NameOf(number)).Date < DateTime.UtcNow.Date;

    private string NameOf(int number) => $"{path}.copy{number}";
}
