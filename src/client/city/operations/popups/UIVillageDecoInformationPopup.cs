namespace Verdanth;

/// <summary>The window that tells what a decoration is.</summary>
public sealed class UIVillageDecoInformationPopup : UIPopupBase
{
    [Required]
    private UIBuildingThumbnail _thumbnail;

    [Required]
    private UIORVEKButton _frenzyButton;
    private VillageDecorationData? _data;

    /// <summary>Sets the kind of decoration. To be called before the window opens.</summary>
    public void SetData(int templateId) => _data = VillageManager.MyDecorations.GetData(templateId);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UIWarFrenzyGuidePopup.OpenWith(_frenzyButton, _disposables);
        if (_data is null)
            return;
        _thumbnail.SetData(_data);
        _titleText.SetTextSafe(_data.Name);
    }
}
