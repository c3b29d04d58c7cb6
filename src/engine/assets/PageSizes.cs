namespace Engine;

/// <summary>The mip levels of an atlas's page that are loaded.</summary>
internal enum PageSizes
{
    All,

    /// <summary>Only the levels below the full size, while nothing is drawn at full size.</summary>
    Smaller,

    /// <summary>Only the full size, when the smaller levels are there already.</summary>
    Full,
}
