using Engine;

namespace Verdanth;

/// <summary>Switches the optional parts of a template by the graphic quality. The high list names all that can be switched.</summary>
public sealed class GraphicOptionObject : Component
{
    private List<SceneObject> HighGraphicObject = [],
        MiddleGraphicObject = [],
        LowGraphicObject = [];

    private List<SceneObject> Chosen =>
        (Options.EOptionLevelType)Options.GraphicQuality switch
        {
            Options.EOptionLevelType.Lower => LowGraphicObject,
            Options.EOptionLevelType.Middle => MiddleGraphicObject,
            _ => HighGraphicObject,
        };

    /// <summary>The part is shown at the present quality.</summary>
    public bool Contain(SceneObject part) => Chosen.Contains(part);

    public void UpdateGraphics()
    {
        foreach (var part in HighGraphicObject)
            part.Active = Contain(part);
    }

    protected override void OnActivated() => Options.SubscribeGraphicQuality(_ => UpdateGraphics()).EndWith(Shown);
}
