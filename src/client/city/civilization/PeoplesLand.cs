using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Shows the land of the player's people, or of the one that it is told of, and its town where there is a place for that.</summary>
public sealed class PeoplesLand : Component
{
    private readonly AssetSlot<Sprite> _landSlot = new(),
        _townSlot = new();

    [Required]
    private Picture _land = null!;
    private Picture? _town;
    private bool _isTold;

    /// <summary>For a player who has chosen, and has no city yet.</summary>
    public void Show(ECivilizationType people)
    {
        _isTold = true;
        Fill(people);
    }

    protected override void OnActivated()
    {
        if (!_isTold)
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
