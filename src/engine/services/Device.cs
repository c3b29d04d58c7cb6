using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The machine and the system that the game runs on.</summary>
public static class Device
{
    /// <summary>The folder that the game may write to.</summary>
    public static string DataFolder => Runtime.Current.Options.DataFolder;

    /// <summary>The game's own version, as its project states it.</summary>
    public static string Version { get; } =
        (Assembly.GetEntryAssembly() ?? typeof(Device).Assembly).GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>The machine's name as its maker gives it; "Mac" or "PC" where the system does not tell.</summary>
    public static string Model { get; } = FindModel();

    /// <summary>The system's name with its version.</summary>
    public static string SystemName => RuntimeInformation.OSDescription;

    public static int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The graphics card's name; empty without a window.</summary>
    public static string Graphics => Runtime.Current.Host.Graphics;

    /// <summary>Returns the folder where the system keeps a program's own data for this player.</summary>
    public static string FolderFor(string program) =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            program
        );

    /// <summary>The text on the system's clipboard.</summary>
    public static string Clipboard
    {
        get => Runtime.Current.Host.Clipboard;
        set => Runtime.Current.Host.Clipboard = value;
    }

    /// <summary>Whether the text is an absolute http or https address, which a browser can show.</summary>
    public static bool IsWebAddress(string? address) => WebAddress(address) is not null;

    /// <summary>
    /// Shows a web page in the player's browser. Other addresses are refused, since the system would also start programs.
    /// </summary>
    public static bool OpenAddress(string? address)
    {
        if (WebAddress(address) is { } uri)
            return Runtime.Current.Host.OpenAddress(uri);
        Log.Warning($"Not a web address: {address}");
        return false;
    }

    /// <summary>Whether any network leads out of this machine.</summary>
    public static bool HasNetwork
    {
        get
        {
            try
            {
                return NetworkInterface
                    .GetAllNetworkInterfaces()
                    .Any(one =>
                        one.NetworkInterfaceType != NetworkInterfaceType.Loopback
                        && one.OperationalStatus is OperationalStatus.Up or OperationalStatus.Unknown
                    );
            }
            // Some sandboxes don't let a program look at the network.
            catch (NetworkInformationException)
            {
                return true;
            }
        }
    }

    /// <summary>
    /// Makes the allocator return large pieces of memory, such as pictures, to the system as soon as they are free. The GNU library would
    /// keep more and more of them. Call it before other threads begin, since the library soon decides for good how many arenas they may
    /// have.
    /// </summary>
    public static void ReturnMemoryAtOnce()
    {
        const int trimThreshold = -1;
        const int mmapThreshold = -3;
        const int mostArenas = -8;
        TellAllocator(static () => mallopt(mmapThreshold, 1 << 18));
        // A renderer in software takes and frees some 50 kB for each draw call, up to 30 MB a frame. With a lower threshold, that would go
        // back to the system and be fetched again each time.
        TellAllocator(static () => mallopt(trimThreshold, 1 << 26));
        // Otherwise each new thread would get an arena of its own, and keep much memory in it.
        TellAllocator(static () => mallopt(mostArenas, 4));
    }

    /// <summary>
    /// Turns off memory pages of 2 MB. Such a page takes its whole size as soon as its beginning is used. Where the system checks now and
    /// then which of them are in use, the next frame takes 5 to 15 ms longer.
    /// </summary>
    internal static void UseSmallPages()
    {
        const int disableLargePages = 41;
        TellAllocator(static () => prctl(disableLargePages, 1, 0, 0, 0));
    }

    /// <summary>
    /// Gives memory that the allocator keeps for later back to the system, such as the renderer's for a scene that is no longer drawn.
    /// Takes some milliseconds, on any thread.
    /// </summary>
    internal static void ReturnSpareMemory() => TellAllocator(static () => malloc_trim(0));

    private static void TellAllocator(Action call)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            call();
        }
        // C libraries without this function don't need the call either.
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException) { }
    }

    [DllImport("libc")]
    private static extern int mallopt(int parameter, int value);

    [DllImport("libc")]
    private static extern int malloc_trim(nint spare);

    [DllImport("libc")]
    private static extern int prctl(int option, nint first, nint second, nint third, nint fourth);

    private static Uri? WebAddress(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" ? uri : null;

    private static string FindModel()
    {
        const string linux = "/sys/devices/virtual/dmi/id/product_name";
        try
        {
            if (File.Exists(linux) && File.ReadAllText(linux).Trim() is { Length: > 0 } name)
                return name;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
        return OperatingSystem.IsMacOS() ? "Mac" : "PC";
    }
}
