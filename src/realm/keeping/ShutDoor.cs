namespace Realm;

/// <summary>Stands in for a realm whose file can't be read or written. It tells every client why, until the file can be used.</summary>
internal static class ShutDoor
{
    private static readonly TimeSpan Pace = TimeSpan.FromSeconds(1);

    // Bytes that must be free on the disk. After a crash, the database first takes over its log, which can be this large.
    private const long RoomForStart = 4 << 20;

    /// <summary>Waits until the file can be used. Returns at once if that is so now.</summary>
    public static void Wait(RealmOptions options, WaitHandle end)
    {
        if (options is not { KeepFile: { } file, ConfigPort: { } port } || FaultOf(file) is not { } fault)
            return;
        using var web = new WebServer(
            static answer => Task.FromResult(answer()),
            () => new KeepingNotice(Path.GetFullPath(file), fault, null, [], [])
        );
        web.Listen(port);
        options.Log($"The realm will listen on port {options.GatewayPort} when the worlds in {file} can be opened: {fault}");
        while (!end.WaitOne(Pace) && FaultOf(file) is { } still)
            fault = still;
    }

    private static string? FaultOf(string file)
    {
        try
        {
            var probe = file + ".probe";
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            var room = new FileStreamOptions
            {
                Mode = FileMode.Create,
                Access = FileAccess.Write,
                PreallocationSize = RoomForStart,
            };
            using (var stream = new FileStream(probe, room))
                stream.WriteByte(0);
            File.Delete(probe);
            if (File.Exists(file))
                using (File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite)) { }
            var copies = new Copies(file).All.ToList();
            var isThere = File.Exists(file) || copies.Count > 0;
            // Files that the realm may read at its start.
            foreach (var source in isThere ? copies : FirstFiles.Beside(file).Select(static first => first.Path))
                using (File.OpenRead(source)) { }
            return WorldFile.FaultOf(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return e.Message;
        }
    }
}
