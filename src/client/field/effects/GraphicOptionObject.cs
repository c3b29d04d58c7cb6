namespace Verdanth;

/// <summary>
/// Shows only those parts of an object that are listed for the graphic quality that the player has chosen. `HighGraphicObject` must list
/// all parts, since a part that is missing there is neither shown nor hidden.
/// </summary>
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

    /// <summary>Whether the part is shown at the current quality.</summary>
    public bool Contain(SceneObject part) => Chosen.Contains(part);

    public void UpdateGraphics()
    {
        foreach (var part in HighGraphicObject)
            part.Active = Contain(part);
    }

    protected override void OnActivated() => Options.SubscribeGraphicQuality(_ => UpdateGraphics()).EndWith(Shown);
}
