using Engine;
using R3;

namespace Verdanth;

/// What a tutorial does to the interface: it has a guide of its own, and clears away everything else.
public sealed partial class UIManager
{
    private AssetRef<Template> _tutorialUIAsset;
    private UIBase? _openedTutorialUI;

    /// The guide that points at things, over everything else.
    public async Task<T?> CreateTutorialAsync<T>(Action<T>? onBeforeInitialize = null) where T : UIBase
    {
        var guide = await CreateAsync(_tutorialUIAsset.Address, TutorialCanvas.Owner, onBeforeInitialize).FirstOrDefaultAsync();
        if (guide is not null) _openedTutorialUI = guide;
        return guide;
    }

    public void CloseTutorial() => _openedTutorialUI.OrNull()?.Close();
}
