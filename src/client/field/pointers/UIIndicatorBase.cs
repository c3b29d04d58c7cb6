using System.Numerics;

namespace Verdanth;

/// <summary>A pointer on the screen, which can show a distance.</summary>
public class UIIndicatorBase : Component
{
    private List<Label> _distanceText = [];
    private SceneObject? _showDistanceObj;
    private long _distance = -1;

    public bool IsVisible
    {
        get => Owner.Active;
        set => Owner.Active = value;
    }

    public bool ShowDistance
    {
        get => _showDistanceObj?.Active ?? false;
        set => _showDistanceObj.SetActiveSafe(value);
    }

    /// <summary>The position in canvas units from the screen's lower left corner.</summary>
    public Vector2 Place
    {
        get => Owner.MakeRect().Offset;
        set => Owner.MakeRect().Offset = value;
    }

    public void SetDistance(long distance)
    {
        if (distance == _distance)
            return;
        _distance = distance;
        foreach (var label in _distanceText)
            label.Text = WorldUtil.ToDistanceString(distance);
    }
}
