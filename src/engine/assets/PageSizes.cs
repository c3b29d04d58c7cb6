namespace Engine;

/// <summary>Which sizes of a page are brought to the renderer.</summary>
internal enum PageSizes
{
    All,

    /// <summary>Without its full size, which nothing draws at the moment.</summary>
    Smaller,

    /// <summary>The full size, to go with the smaller ones that are there.</summary>
    Full,
}
