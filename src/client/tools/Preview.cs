using DataCenter;
using Engine;

namespace Verdanth;

/// Shows one template, or one popup by its row's id, without a game around it: for whoever draws it.
public static class Preview
{
    private static readonly Color Meadow = Color.Parse("#7cb46e");

    public static void Show(string address)
    {
        Drawing.Current.Background = Meadow;
        var data = Path.Combine(Runtime.Current.Options.ContentFolder, "data");
        if (Directory.Exists(data)) DataTables.Load(data);
        if (Assets.Get<AssetSingletonBase>(nameof(UIDefaultConfig)).Value is { } config) config.Initialize();

        if (DataContext.Tables?.UIPopup?.GetDataNode(address) is not null) UIManager.Instance.OpenPopupAsync(address);
        else if (DataContext.Tables?.UIPopupBuiltIn?.GetDataNode(address) is not null) BuiltInUIManager.Instance.OpenPopupAsync(address);
        else if (Assets.Get<Template>(address).Value is { } template) Show(template);
    }

    private static void Show(Template template)
    {
        var canvas = UIManager.Instance.RootCanvas.Owner;
        if (template.Make(canvas, shown: false).Find<UIBase>() is not { } ui)
        {
            canvas.Children[^1].Active = true;
            return;
        }
        ui.Owner.DestroyNow();
        UIManager.Instance.CreateAsync(template, canvas);
    }
}
