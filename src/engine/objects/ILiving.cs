using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// Something that can die while others still hold it. Interfaces of the game that views implement derive from it.
public interface ILiving
{
    bool IsDead { get; }
}

public static class Living
{
    /// False for null and for the dead; ask again after every await.
    public static bool IsAlive([NotNullWhen(true)] this ILiving? thing) => thing is { IsDead: false };

    /// The thing itself while it lives: `view.OrNull()?.Redraw()`.
    public static T? OrNull<T>(this T? thing) where T : class, ILiving => thing is { IsDead: false } ? thing : null;
}
