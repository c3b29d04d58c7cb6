/*
 * Each press of the button either destroys the shown instance or makes one from the template
 * chosen in the list. Choosing another entry alone changes nothing in the scene, since the list's
 * value is read only at a press.
 */
namespace Verdanth;

/// <summary>Shows one of several templates where the camera looks. The button hides the template, or shows the chosen one.</summary>
public sealed class TestTemplateSwitcher : Component
{
    private static readonly Color ShownColor = new(0.5f, 1, 0.5f);
    private static readonly Color HiddenColor = new(1, 0, 0);

    private List<Template> templateObjects = [];
    private SceneObject? templateInstance;

    [Required]
    private DropList dropdownSelect;

    [Required]
    private UIORVEKButton templateButton;

    protected override void OnFirstFrame()
    {
        dropdownSelect.Options = templateObjects.ConvertAll(static template => template.Name);
        dropdownSelect.ShowCaption();
        templateButton.OnClick.Listen(Life, TemplateSwitch);
    }

    private void TemplateSwitch()
    {
        // Must be read before the instance is destroyed and cleared below.
        var wasShown = templateInstance.IsAlive();
        templateInstance.OrNull()?.Destroy();
        templateInstance = null;
        // With an empty list or an index outside it, nothing is made and the label takes the
        // hidden colour.
        if (!wasShown && templateObjects.ElementAtOrDefault(dropdownSelect.Value) is { } chosen && Lens.Main is { } lens)
        {
            templateInstance = chosen.Make();
            templateInstance.Position = lens.GroundPoint(Screen.Size / 2);
        }
        templateButton.Owner.FindBelow<Label>()?.Color = templateInstance is null ? HiddenColor : ShownColor;
    }
}
