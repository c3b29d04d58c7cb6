using System.Runtime;
using System.Text.Json;
using DataCenter;
using SkiaSharp;

namespace Verdanth;

/// <summary>Lets idle cores do early what the main thread would else stop for. The start is the same without it, only slower.</summary>
public static class HeadStart
{
    private const string ProfileFile = "start.profile";

    // By then a player has seen most windows. A game that ends earlier keeps what it has recorded.
    private static readonly TimeSpan RecordingTime = TimeSpan.FromMinutes(10);

    /// <summary>
    /// Call it first of all. The folder keeps a list of the code that the start and the first windows need, which the next game compiles on
    /// another thread.
    /// </summary>
    public static void Begin(string folder)
    {
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile(ProfileFile);
        Task.Run(static () => SKFontManager.Default.FontFamilyCount);
        Task.Run(static () => new DataTables());
        Task.Run(PrepareServerConfig);
        Task.Run(EndRecording);
    }

    private static void PrepareServerConfig()
    {
        using var client = new HttpClient();
        JsonSerializer.Deserialize<Dictionary<string, JsonElement>>("""{"key":"value"}""");
    }

    private static async Task EndRecording()
    {
        await Task.Delay(RecordingTime);
        ProfileOptimization.StartProfile(null);
    }
}
