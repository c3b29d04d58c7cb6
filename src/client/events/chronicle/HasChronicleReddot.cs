namespace Verdanth;

/// <summary>The badge that counts the stages of the chronicle whose reward can be claimed.</summary>
public sealed record HasChronicleReddot : ReddotHandler
{
    public override int Internal_Evaluate() => ChronicleManager.Instance.Reddot.Count;
}
