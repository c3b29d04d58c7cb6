using System.Numerics;
using Engine;

namespace Verdanth.Luck;

/// <summary>What the player sees of the game at this moment.</summary>
internal static class Sight
{
    public const string MainScreen = "DefaultScene";

    public static UIManager? UI => UIManager.IsCreated ? UIManager.Instance : null;

    public static string? Popup => UI?.GetLastOpenedPopup()?.PopupNode?.Id;

    /// <summary>The id of the panel over the map; null for none.</summary>
    public static string? Panel => UI?.GetLastOpenedUI<UILayerPopupBase>()?.PopupNode?.Id;

    /// <summary>The id of the full-screen interface; null while it is loading.</summary>
    public static string? Scene =>
        UISceneManager.IsCreated && UISceneManager.Instance is { } scenes && scenes.IsCurrentSceneReady()
            ? scenes.CurrentScene!.Node.Id
            : null;

    /// <summary>The id of what is on top: the popup, else the panel, else the scene.</summary>
    public static string Top => Popup ?? Panel ?? Scene ?? "";

    public static bool IsLoggedIn => GameStarter.IsInGame && GameManager.IsCreated && GameManager.Instance is { IsEndLogin: true };

    public static bool IsOnMainScreen => IsLoggedIn && Scene == MainScreen;

    /// <summary>The buttons of the main screen; none while a window covers them.</summary>
    public static IEnumerable<SceneObject> MainButtons =>
        IsOnMainScreen ? Shown<ITakesClick>().FindAll(static one => one.FindAbove<UIScene>() is not null) : [];

    /// <summary>All visible objects with a component of this kind, even if something covers them.</summary>
    public static List<SceneObject> Shown<T>()
        where T : class
    {
        var found = new List<SceneObject>();
        Walk(one =>
        {
            if (one.Rect is not null && one.Find<T>() is Component { IsActive: true })
                found.Add(one);
        });
        return found;
    }

    public static List<SceneObject> Reachable<T>()
        where T : class => Shown<T>().FindAll(IsReachable<T>);

    /// <summary>Whether a finger on the object's middle would touch its component of this kind.</summary>
    public static bool IsReachable<T>(SceneObject one)
        where T : class
    {
        var middle = one.Rect!.OnScreen.Centre;
        return middle == Vector2.Clamp(middle, Vector2.Zero, Screen.Size) && Deliver.TakerOf<T>(Hits.First(middle)?.Object) == one;
    }

    /// <summary>Whether the object is the row of a list that is selected already.</summary>
    public static bool IsChosenRow(SceneObject one) =>
        one.FindAbove<UIScrollListView>() is { SelectedItem: { } chosen } list && list.GetViewHolderByItem(chosen)?.Root == one;

    /// <summary>
    /// The first text and the last picture on an object, without digits. They tell apart rows and tabs whose names are the same.
    /// </summary>
    public static string Face(SceneObject one)
    {
        string? text = null;
        string? picture = null;
        Walk(
            one,
            part =>
            {
                text ??= part.Find<Label>()?.Text;
                picture = part.Find<Picture>()?.Sprite?.Name ?? picture;
            }
        );
        return string.Concat($"{text} {picture}".Where(static letter => !char.IsDigit(letter)));
    }

    /// <summary>
    /// A number that changes with the objects on the screen, with their texts unless `withTexts` is false, and with the camera's position.
    /// </summary>
    public static int Fingerprint(bool withTexts = true)
    {
        var hash = new HashCode();
        hash.Add(Lens.Main?.Owner.Position);
        Walk(one =>
        {
            if (one.Rect is null)
                return;
            hash.Add(one.Id);
            hash.Add(one.Find<UIBase>()?.State);
            if (withTexts)
                hash.Add(one.Find<Label>()?.Text);
            hash.Add(one.Find<Picture>()?.Sprite?.Name);
            hash.Add(one.Find<ScrollView>()?.Place);
        });
        return hash.ToHashCode();
    }

    private static void Walk(Action<SceneObject> visit)
    {
        var scenes = Runtime.Current.Scenes;
        foreach (var root in scenes.All.Append(scenes.Persistent).SelectMany(static scene => scene.Roots).ToList())
            Walk(root, visit);
    }

    private static void Walk(SceneObject one, Action<SceneObject> visit)
    {
        if (!one.Active)
            return;
        visit(one);
        for (var i = 0; i < one.Children.Count; i++)
            Walk(one.Children[i], visit);
    }
}
