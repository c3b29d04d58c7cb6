using Engine;
using Raylib_cs;

namespace Tests.Benchmarks;

/// <summary>
/// The game's window does without the drawing library's own shader and triangles. The bare loops, with which its frames are compared, need
/// them.
/// </summary>
internal static class BareDrawing
{
    /// <summary>To be called once a window is open.</summary>
    public static void Begin()
    {
        var (width, height) = ((int)Screen.Size.X, (int)Screen.Size.Y);
        Rlgl.GlInit(width, height);
        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.Ortho(0, width, height, 0, 0, 1);
        Rlgl.MatrixMode(MatrixMode.ModelView);
    }
}
