namespace Verdanth;

/// <summary>Entries of the city's list that are marked.</summary>
public sealed record HasCityActionReddot : ReddotHandler
{
    public override int Internal_Evaluate() => CityActionManager.Instance.ReddotCount;

    public override bool IsQuiet => true;
}
