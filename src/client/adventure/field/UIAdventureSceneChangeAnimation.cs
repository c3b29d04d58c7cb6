namespace Verdanth;

/// <summary>The clouds that cover the change between the city, a chapter's map and a stage.</summary>
public sealed class UIAdventureSceneChangeAnimation : Component
{
    // When the clouds cover no more than this fraction of the screen, the player can touch what is behind them.
    private const float TouchableCover = 0.5f;

    [Required]
    private CloudCurtain _curtain;

    // Takes all touches while the clouds are closed.
    [Required]
    private SceneObject _shield;

    /// <summary>Creates the clouds in front of everything else on the screen.</summary>
    public static UIAdventureSceneChangeAnimation Make(bool isClosed)
    {
        using var template = Assets.Get<Template>(nameof(UIAdventureSceneChangeAnimation));
        var clouds = template.Value!.Make<UIAdventureSceneChangeAnimation>(UIManager.Instance.RootCanvas.Owner)!;
        if (isClosed)
            clouds._curtain.Cover = 1;
        return clouds;
    }

    public Task Close(CancellationToken token) => _curtain.Close(token);

    /// <summary>Waits until everything behind the clouds can be drawn.</summary>
    public Task AwaitView(CancellationToken token) => _curtain.AwaitView(token);

    /// <summary>Moves the clouds off the screen, and then destroys them.</summary>
    public async Task Open(CancellationToken token)
    {
        await _curtain.OpenTo(TouchableCover, token);
        _shield.Active = false;
        await _curtain.OpenTo(0, token);
        Owner.Destroy();
    }
}
