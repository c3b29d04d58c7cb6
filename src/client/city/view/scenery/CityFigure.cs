using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Somebody who lives or works in a city, in the colour of its side.</summary>
public sealed class CityFigure : Figure
{
    /// <summary>What it does when it appears, and where it looks.</summary>
    public string Action = "idle";
    public int Facing = 3;

    /// <summary>Of a townsman's shirt; null for who wears the colour of the city's side.</summary>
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
