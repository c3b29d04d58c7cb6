using Engine;

namespace Verdanth;

/// <summary>Clouds between the city, a chapter's map and a stage: they close over one screen, and part before the next.</summary>
public sealed class UIAdventureSceneChangeAnimation : Component
{
    // By then the new screen is seen so well that fingers may begin.
    private const float Seen = 0.5f;

    [Required]
    private CloudCurtain _curtain = null!;

    /// <summary>Takes all touches.</summary>
    [Required]
    private SceneObject _shield = null!;

    /// <summary>Before everything else on the screen.</summary>
    public static UIAdventureSceneChangeAnimation Make(bool isClosed)
    {
        using var template = Assets.Get<Template>(nameof(UIAdventureSceneChangeAnimation));
        var clouds = template.Value!.Make<UIAdventureSceneChangeAnimation>(UIManager.Instance.RootCanvas.Owner)!;
        if (isClosed)
            clouds._curtain.Cover = 1;
        return clouds;
    }

    public Task Close(CancellationToken token) => _curtain.Close(token);

    /// <summary>Done as soon as what lies behind can be drawn whole.</summary>
    public Task AwaitView(CancellationToken token) => _curtain.AwaitView(token);

    /// <summary>Parts, and is gone.</summary>
    public async Task Open(CancellationToken token)
    {
        await _curtain.OpenTo(Seen, token);
        _shield.Active = false;
        await _curtain.OpenTo(0, token);
        Owner.Destroy();
    }
}
