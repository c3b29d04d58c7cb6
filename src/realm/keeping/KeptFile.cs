namespace Realm;

/// <summary>The file of a world. It is written beside the realm's thread, and always replaced whole.</summary>
internal sealed class KeptFile(string path, Action<string> log)
{
    private readonly Lock _writing = new();
    private byte[]? _waiting;

    /// <summary>Null when there is no file yet.</summary>
    public byte[]? Read() => File.Exists(path) ? File.ReadAllBytes(path) : null;

    /// <summary>Writes soon. Of several that wait, only the newest is written.</summary>
    public void WriteLater(byte[] bytes)
    {
        Volatile.Write(ref _waiting, bytes);
        Task.Run(Flush);
    }

    /// <summary>Returns when nothing waits to be written.</summary>
    public void Flush()
    {
        lock (_writing)
        {
            var bytes = Interlocked.Exchange(ref _waiting, null);
            if (bytes is null)
                return;
            try
            {
                Write(bytes);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                log($"The world can't be kept in {path}: {e.Message}");
                Interlocked.CompareExchange(ref _waiting, bytes, null);
            }
        }
    }

    /// <summary>Copies the file to a name that no earlier copy has, and returns that name.</summary>
    public string PutAside()
    {
        var aside = Enumerable.Range(1, int.MaxValue - 1).Select(number => $"{path}.damaged{number}").First(name => !File.Exists(name));
        File.Copy(path, aside);
        return aside;
    }

    // A realm that dies meanwhile leaves the last good file.
    private void Write(byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using (var stream = File.Create(path + ".new"))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        File.Move(path + ".new", path, overwrite: true);
    }
}
