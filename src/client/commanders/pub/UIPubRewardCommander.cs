namespace Verdanth;

/// <summary>The card of a commander who came out of a chest.</summary>
public sealed class UIPubRewardCommander : UIPubRewardItem
{
    private UICommanderRenderTexture? _renderTexture;

    // Says that the player owned this commander already and gets statues instead.
    private SceneObject? _ownedNotice;

    public override void SetData(StuffData reward)
    {
        base.SetData(reward);
        _renderTexture?.SetCommander(new CommanderData(StuffIcon.StuffId, 1));
    }

    public void SetOwned(bool wasOwned) => _ownedNotice.SetActiveSafe(wasOwned);
}
