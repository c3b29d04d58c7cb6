namespace Verdanth;

/// <summary>The badge on the button of the city's to-do list: the number of marked entries.</summary>
public sealed record HasCityActionReddot : ReddotHandler
{
    public override int Internal_Evaluate() => CityActionManager.Instance.ReddotCount;

    public override bool IsQuiet => true;
}
