using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows the landscape of a civilization, and its town where the template has a picture for that. Without a call of `Show` it is the
/// player's own civilization.
/// </summary>
public sealed class PeoplesLand : Component
{
    private readonly AssetSlot<Sprite> _landSlot = new(),
        _townSlot = new();

    [Required]
    private Picture _land;
    private Picture? _town;
    private bool _isChosen;

    /// <summary>Shows the landscape of `people` from now on. The prologue uses this for a newcomer, who has no city yet.</summary>
    public void Show(ECivilizationType people)
    {
        _isChosen = true;
        Fill(people);
    }

    protected override void OnActivated()
    {
        if (!_isChosen)
            Fill(MyCharacterContextManager.Instance.CurrentCivilizationType);
    }

    private void Fill(ECivilizationType people)
    {
        if (DataContext.Tables.CivilizationBasic.GetDataNode(people) is not { } row)
            return;
        _land.Sprite = _landSlot.Get(row.BgImage, Life);
        _town?.Sprite = _townSlot.Get(row.VillageImgPath, Life);
    }
}
