using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Something that can die while others still hold it. Interfaces of the game that views implement derive from it.</summary>
public interface ILiving
{
    bool IsDead { get; }
}

public static class Living
{
    /// <summary>False for null and for the dead; ask again after every await.</summary>
    public static bool IsAlive([NotNullWhen(true)] this ILiving? thing) => thing is { IsDead: false };

    /// <summary>The thing itself while it lives: `view.OrNull()?.Redraw()`.</summary>
    public static T? OrNull<T>(this T? thing)
        where T : class, ILiving => thing is { IsDead: false } ? thing : null;
}
