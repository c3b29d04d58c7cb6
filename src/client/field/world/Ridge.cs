using Engine;

namespace Verdanth;

/// <summary>A chain of mountains, which nobody crosses but at a pass.</summary>
[Inline]
public sealed class Ridge : Course
{
    /// <summary>The address of its drawings without their number: "mountains/snow" takes "mountains/snow-1" and all that follow.</summary>
    [Required]
    public string Mountains = "";

    /// <summary>The colour of the ground at its feet.</summary>
    [Required]
    public Color Ground;
}
