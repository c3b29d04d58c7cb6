namespace NetworkMessage;

/// <summary>Returns how many bytes a value takes in a message. Every record and message measures itself with these methods.</summary>
public static class LengthCalculator
{
    public static int GetLength(string? text) => string.IsNullOrEmpty(text) ? 4 : 2 * text.Length + 6;

    public static int GetLength(byte[]? bytes) => 4 + (bytes?.Length ?? 0);

    public static int GetLength(long[]? items) => 4 + 8 * (items?.Length ?? 0);

    /// <summary>Returns how many bytes a list takes when each item takes `width`. The first 4 bytes hold the item count.</summary>
    public static int GetLength<T>(List<T>? list, int width) => 4 + width * (list?.Count ?? 0);

    public static int GetLength(List<string>? texts)
    {
        int length = 4;
        foreach (var text in texts ?? [])
            length += GetLength(text);
        return length;
    }
}
