using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// Shows one scene in the light of another: the commanders' stage on the main screen. A scene's file states its light as `ambient`.
/// </summary>
public static class RenderSettingCache
{
    private const string Ambient = "ambient";

    private static Applied Current => Runtime.Part<Applied>();

    /// <summary>Until the token is disposed.</summary>
    public static IDisposable ApplyScene(LoadedScene scene)
    {
        Current.Before = WorldView.Current.Ambient;
        if (scene.Notes.TryGetValue(Ambient, out var text) && Color.TryParse(text, out var color))
            WorldView.Current.Ambient = color;
        return Disposable.Create(RevertScene);
    }

    public static void RevertScene()
    {
        if (Current.Before is { } before)
            WorldView.Current.Ambient = before;
        Current.Before = null;
    }

    private sealed class Applied : RuntimePart
    {
        public Color? Before;
    }
}
