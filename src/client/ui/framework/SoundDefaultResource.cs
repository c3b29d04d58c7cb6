namespace Verdanth;

/// The sounds of whatever has none of its own, by their ids.
public sealed class SoundDefaultResource : AssetSingleton<SoundDefaultResource>
{
    public string DefaultPopupOpen = "", DefaultPopupClose = "";
    public string DefaultButtonClick = "", DefaultButtonDimmend = "";
}
