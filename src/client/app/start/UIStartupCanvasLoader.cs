using Engine;

namespace Verdanth;

/// <summary>Puts the start-up picture into the start-up scene.</summary>
public sealed class UIStartupCanvasLoader : Component
{
    [Required]
    private Template? _startupCanvas;

    // After a reconnect the loading scene covers everything.
    protected override void OnCreated()
    {
        if (GameStarter.FlushGameStateParam.FlushMode != GameStarter.EFlushMode.Reconnect)
            _startupCanvas?.Make(Owner);
    }
}
