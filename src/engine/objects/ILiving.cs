using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>An object or component, which can be destroyed while other code still refers to it.</summary>
public interface ILiving
{
    bool IsDead { get; }
}

public static class Living
{
    /// <summary>False for null and for what was destroyed. Ask again after every await.</summary>
    public static bool IsAlive([NotNullWhen(true)] this ILiving? thing) => thing is { IsDead: false };

    /// <summary>Returns the thing itself, or null once it is destroyed: `view.OrNull()?.Redraw()`.</summary>
    public static T? OrNull<T>(this T? thing)
        where T : class, ILiving => thing is { IsDead: false } ? thing : null;
}
