using Engine;

namespace Verdanth;

/// What a decoration is, and how many of it the player has.
public sealed class UIVillageDecoInformationPopup : UIPopupBase
{
    [Required] private UIBuildingThumbnail _thumbnail = null!;
    [Required] private UIORVEKButton _frenzyButton = null!;
    private VillageDecorationData? _data;

    /// Set before it opens.
    public void SetData(int templateId) => _data = VillageManager.MyDecorations.GetData(templateId);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UIWarFrenzyGuidePopup.OpenWith(_frenzyButton, _disposables);
        if (_data is null) return;
        _thumbnail.SetData(_data);
        _titleText.SetTextSafe(_data.Name);
    }
}
