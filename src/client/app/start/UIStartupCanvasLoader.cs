namespace Verdanth;

/// <summary>Puts the start-up picture into the start-up scene.</summary>
public sealed class UIStartupCanvasLoader : Component
{
    // The start-up picture's template. It is loaded apart from the scene, since the scene stays for the whole game and would keep the
    // picture in memory.
    private AssetRef<Template> _startupCanvas;

    // Shows no picture after a reconnect, when the loading scene covers everything.
    protected override void OnCreated()
    {
        if (GameStarter.FlushGameStateParam.FlushMode == EFlushMode.Reconnect)
            return;
        var template = Assets.Get<Template>(_startupCanvas.Address);
        template.EndWith(template.Value?.Make(Owner).Life ?? Life);
    }
}
