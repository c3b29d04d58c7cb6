namespace Engine;

/// <summary>The sizes of an atlas's page that are loaded: the full one and its smaller copies.</summary>
internal enum PageSizes
{
    All,

    /// <summary>Only the smaller copies, while nothing is drawn at full size.</summary>
    Smaller,

    /// <summary>Only the full size, when the smaller copies are there already.</summary>
    Full,
}
