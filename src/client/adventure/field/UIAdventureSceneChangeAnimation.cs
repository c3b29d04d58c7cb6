using Engine;
using R3;

namespace Verdanth;

/// <summary>The curtain between a chapter's map and a stage.</summary>
public sealed class UIAdventureSceneChangeAnimation : Component
{
    [Required]
    private CloudCurtain _curtain = null!;

    /// <summary>Takes touches until the new screen begins to show.</summary>
    [Required]
    private SceneObject _shield = null!;

    /// <summary>
    /// Opens a screen behind the curtain, after any change of screen that is under way. Without `fadesIn` it is down at once. `behind` is done
    /// as soon as nothing else is seen.
    /// </summary>
    public static async Task ChangeScene([RowOf("Scene")] string id, bool fadesIn, CancellationToken token, Action? behind = null)
    {
        using var template = Assets.Get<Template>(nameof(UIAdventureSceneChangeAnimation));
        var curtain = template.Value!.Make<UIAdventureSceneChangeAnimation>(UIManager.Instance.RootCanvas.Owner)!;
        try
        {
            if (fadesIn)
                await curtain._curtain.Close(token);
            else
                curtain._curtain.Cover = 1;
            behind?.Invoke();
            await Wait.Until(static () => !UISceneManager.Instance.IsSceneChanging, token);
            UISceneManager.Instance.OpenScene(id);
            // The clouds hide what is still missing, and drift on.
            Screen.KeepsPicture = false;
            await Wait.Until(static () => !UISceneManager.Instance.IsSceneChanging, token);
            curtain._shield.Active = false;
            await curtain._curtain.Open(token);
        }
        finally
        {
            curtain.Owner.OrNull()?.Destroy();
        }
    }
}
