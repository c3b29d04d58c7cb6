namespace Engine;

/// <summary>Something wrong in a content file, where an editor can jump to it.</summary>
public readonly record struct ContentFault(string File, int Line, int Column, string Cause)
{
    public override string ToString() => $"{File}:{Line}:{Column}: {Cause}";
}
