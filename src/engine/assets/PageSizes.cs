namespace Engine;

/// <summary>The mip levels of an atlas's page that are loaded.</summary>
internal enum PageSizes
{
    All,

    /// <summary>Only the page's smaller mip levels, while nothing on the page is drawn at full size.</summary>
    Smaller,

    /// <summary>Only the page's full size, when its smaller mip levels are loaded already.</summary>
    Full,
}
