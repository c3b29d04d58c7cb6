namespace Verdanth;

/// <summary>One thing that finished work has brought: its picture, and how many; 0 for what is not counted.</summary>
public readonly record struct WorkResult(string? ImagePath, long Amount);
