using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The card of a commander who came out of a chest.</summary>
public sealed class UIPubRewardCommander : UIPubRewardItem
{
    private UICommanderRenderTexture? _renderTexture;

    /// <summary>Says that the commander was there already, and has become statues.</summary>
    private SceneObject? _ownedNotice;

    public override void SetData(StuffData reward)
    {
        base.SetData(reward);
        _renderTexture?.SetCommander(new CommanderData(StuffIcon.StuffId, 1));
    }

    public void SetOwned(bool wasOwned) => _ownedNotice.SetActiveSafe(wasOwned);
}
