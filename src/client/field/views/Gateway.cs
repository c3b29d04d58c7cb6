using System.Numerics;

namespace Verdanth;

/// <summary>Where troops go into a place and come out of it, and where the lane to there begins: nobody walks along a city's walls.</summary>
public readonly record struct Gateway(Vector2 Gate, Vector2 Lane);
