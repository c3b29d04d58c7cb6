namespace Engine;

/// <summary>Saves files so that no half-written one is left behind.</summary>
public static class Files
{
    /// <summary>
    /// Writes a new file beside the old one and then replaces that. When this fails, it logs an error and returns false. With `toDisk:
    /// false`, it does not wait until the disk has the data, for files that are saved very often.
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
