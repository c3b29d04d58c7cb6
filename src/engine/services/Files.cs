namespace Engine;

/// <summary>Writing to disk without surprises.</summary>
public static class Files
{
    /// <summary>
    /// Writes beside the file and then replaces it, so that no half of it is ever seen. A full disk or a locked file is logged and answered
    /// with false. What is saved very often need not wait for the disk: `toDisk: false` leaves that to the system.
    /// </summary>
    public static bool Save(string path, ReadOnlySpan<byte> bytes, bool toDisk = true)
    {
        var beside = path + ".new";
        try
        {
            if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
                Directory.CreateDirectory(folder);
            using (var stream = new FileStream(beside, FileMode.Create, FileAccess.Write))
            {
                stream.Write(bytes);
                stream.Flush(toDisk);
            }
            File.Move(beside, path, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be written: {e.Message}");
            try
            {
                File.Delete(beside);
            }
            catch (Exception again) when (again is IOException or UnauthorizedAccessException) { }
            return false;
        }
    }

    public static bool Save(string path, string text) => Save(path, System.Text.Encoding.UTF8.GetBytes(text));
}
