using Engine;

namespace Verdanth;

/// <summary>Puts the start-up picture into the start-up scene.</summary>
public sealed class UIStartupCanvasLoader : Component
{
    // The scene stays for the whole game; the picture must not.
    private AssetRef<Template> _startupCanvas;

    // After a reconnect the loading scene covers everything.
    protected override void OnCreated()
    {
        if (GameStarter.FlushGameStateParam.FlushMode == EFlushMode.Reconnect)
            return;
        var template = Assets.Get<Template>(_startupCanvas.Address);
        template.EndWith(template.Value?.Make(Owner).Life ?? Life);
    }
}
