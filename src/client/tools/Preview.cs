using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Shows one template, or one popup by its row's id, without a game around it. Meant for those who design it.</summary>
public static class Preview
{
    private static readonly Color Meadow = Color.Parse("#7cb46e");

    /// <summary>Loads the texts and settings that all of the interface needs, without the steps of a game's start.</summary>
    public static void Prepare()
    {
        Drawing.Current.Background = Meadow;
        var data = Path.Combine(Runtime.Current.Options.ContentFolder, "data");
        if (Directory.Exists(data))
            DataTables.Load(data);
        if (Assets.Get<AssetSingletonBase>(nameof(UIDefaultConfig)).Value is { } config)
            config.Initialize();
    }

    public static void Show(string address)
    {
        Prepare();
        if (DataContext.Tables?.UIPopup?.GetDataNode(address) is not null)
            UIManager.Instance.OpenPopupAsync(address);
        else if (DataContext.Tables?.UIPopupBuiltIn?.GetDataNode(address) is not null)
            BuiltInUIManager.Instance.OpenPopupAsync(address);
        else if (Assets.Get<Template>(address).Value is { } template)
            Show(template, address);
    }

    private static void Show(Template template, string address)
    {
        var made = template.Make(shown: false);
        if (made.Rect is null && made.FindBelow<WorldDrawn>() is not null)
        {
            made.Active = true;
            LookAt(made);
            return;
        }
        var isUI = made.Find<UIBase>() is not null;
        made.DestroyNow();
        var canvas = UIManager.Instance.RootCanvas.Owner;
        if (isUI)
            UIManager.Instance.CreateAsync(address);
        else
            template.Make(canvas, shown: false).Active = true;
    }

    // Places a camera so that an object of the world fills the window.
    private static void LookAt(SceneObject shown)
    {
        // Computes where everything is drawn. The bounds below are not known before that.
        Drawing.Current.Collect();
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var drawn in shown.FindAllBelow<WorldDrawn>())
        {
            if (!drawn.IsActive)
                continue;
            (min, max) = (Vector2.Min(min, drawn.Bounds.Min), Vector2.Max(max, drawn.Bounds.Max));
        }
        var (centre, size) = ((min + max) / 2, max - min);
        var height = MathF.Max(size.Y, size.X * Screen.Size.Y / Screen.Size.X) * 1.2f;
        var lens = new SceneObject("Lens", shown).Add<Lens>();
        lens.Owner.Position = new Vector3(centre, 0) - lens.Forward * (height / 2 / MathF.Tan(lens.Angle * MathF.PI / 360));
    }
}
