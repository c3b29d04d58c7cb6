namespace Verdanth;

/// <summary>A person who lives or works in a city.</summary>
public sealed class CityFigure : Figure
{
    /// <summary>What the figure does, such as "idle" or "walk".</summary>
    public string Action = "idle";

    /// <summary>The direction that the figure faces, in eighths of a turn clockwise from the top of the screen.</summary>
    public int Facing = 3;

    /// <summary>Colour of a townsman's shirt; null for people who wear the colour of the city's owner, such as red for an enemy.</summary>
    public Color? Shirt;

    public void Play(string action, int facing)
    {
        (Action, Facing) = (action, facing);
        Play();
    }

    protected override void OnActivated() => Play();

    private void Play()
    {
        Sprite.Banner =
            Shirt ?? BuildingResource.Instance.GetBuildingRelationshipColor(FindAbove<Village>()?.Relationship ?? ERelationship.Me);
        Show(Action, Facing);
    }
}
