namespace Engine;

/// <summary>A fault in a content file, with its position, so that an editor can jump there.</summary>
public readonly record struct ContentFault(string File, int Line, int Column, string Cause)
{
    public override string ToString() => $"{File}:{Line}:{Column}: {Cause}";
}
