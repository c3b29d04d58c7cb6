namespace Engine;

/// A picture on the graphics card, or only its measures when nothing is drawn.
public sealed class Texture
{
    public Texture(int width, int height, uint handle = 0)
    {
        Width = width;
        Height = height;
        Handle = handle;
    }

    /// A single white dot, for plain colours.
    public static Texture White { get; internal set; } = new(1, 1);

    public int Width { get; }
    public int Height { get; }

    /// The drawing library's number; 0 without a window.
    public uint Handle { get; internal set; }
}
