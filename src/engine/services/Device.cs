using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>What the game runs on.</summary>
public static class Device
{
    /// <summary>Where the game may write.</summary>
    public static string DataFolder => Runtime.Current.Options.DataFolder;

    /// <summary>The game's own version, as its project states it.</summary>
    public static string Version { get; } =
        (Assembly.GetEntryAssembly() ?? typeof(Device).Assembly).GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>What the maker calls the machine, where the system tells.</summary>
    public static string Model { get; } = FindModel();

    /// <summary>The system's name with its version.</summary>
    public static string SystemName => RuntimeInformation.OSDescription;

    public static int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The graphics card; empty without a window.</summary>
    public static string Graphics => Runtime.Current.Host.Graphics;

    /// <summary>The folder of a program's own data for this player, as the system has it.</summary>
    public static string FolderFor(string program) =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            program
        );

    /// <summary>Text that the player copied, here or in another program.</summary>
    public static string Clipboard
    {
        get => Runtime.Current.Host.Clipboard;
        set => Runtime.Current.Host.Clipboard = value;
    }

    /// <summary>An absolute http or https address, which a browser can show.</summary>
    public static bool IsWebAddress(string? address) => WebAddress(address) is not null;

    /// <summary>
    /// Shows a page in the player's browser. Anything but a web address is refused: the system would also start programs.
    /// </summary>
    public static bool OpenAddress(string? address)
    {
        if (WebAddress(address) is { } uri)
            return Runtime.Current.Host.OpenAddress(uri);
        Log.Warning($"Not a web address: {address}");
        return false;
    }

    /// <summary>Any network will do, also the one inside this machine, where the game's local servers are.</summary>
    public static bool HasNetwork
    {
        get
        {
            try
            {
                return NetworkInterface
                    .GetAllNetworkInterfaces()
                    .Any(one => one.OperationalStatus is OperationalStatus.Up or OperationalStatus.Unknown);
            }
            // Some closed-off systems do not let a program look.
            catch (NetworkInformationException)
            {
                return true;
            }
        }
    }

    /// <summary>
    /// Large pieces of memory, such as pictures, go back to the system as soon as they are free. The GNU library would keep more and more
    /// of them. It comes before other threads begin: the library soon settles how much room of their own they may have.
    /// </summary>
    public static void ReturnMemoryAtOnce()
    {
        const int trimThreshold = -1;
        const int mmapThreshold = -3;
        const int mostArenas = -8;
        TellAllocator(static () => mallopt(mmapThreshold, 1 << 18));
        // A renderer in software takes and frees some 50 kB for each draw call, up to 30 MB a frame: with less, it would fetch them anew each time.
        TellAllocator(static () => mallopt(trimThreshold, 1 << 26));
        // Each new thread would take room of its own, and keep much of it for later.
        TellAllocator(static () => mallopt(mostArenas, 4));
    }

    /// <summary>
    /// Some systems hand out memory in pages of 2 MB. All of such a page takes room as soon as its beginning is used, and where the system looks
    /// now and then for what is in use, the next frame takes 5 to 15 ms longer.
    /// </summary>
    internal static void UseSmallPages()
    {
        const int disableLargePages = 41;
        TellAllocator(static () => prctl(disableLargePages, 1, 0, 0, 0));
    }

    /// <summary>
    /// Gives back what the allocator still keeps for later, such as the renderer's room for a scene that is no longer drawn. It takes some
    /// milliseconds, on whatever thread.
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
        // Other libraries lack the call, and the need for it.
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
