using System.Numerics;

namespace Verdanth;

/// <summary>
/// Its middle, and from there the way to one of its ends. Who would cross the river at most as far from it as `Bank` reaches, up or down the
/// stream, goes over it.
/// </summary>
public readonly record struct Bridge(Vector2 Middle, Vector2 End, Vector2 Bank);
