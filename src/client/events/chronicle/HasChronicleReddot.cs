namespace Verdanth;

/// <summary>The stages of the chronicle whose reward can be claimed.</summary>
public sealed record HasChronicleReddot : ReddotHandler
{
    public override int Internal_Evaluate() => ChronicleManager.Instance.Reddot.Count;
}
