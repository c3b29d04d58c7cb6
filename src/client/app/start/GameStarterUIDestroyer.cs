namespace Verdanth;

/// <summary>Keeps its object through all scenes that the start loads, and destroys it after the last step.</summary>
public sealed class GameStarterUIDestroyer : Component
{
    protected override void OnCreated()
    {
        Owner.MakePersistent();
        GameStarter.CurrentStep.Subscribe(
            Life,
            step =>
            {
                if (step is null)
                    Owner.Destroy();
            }
        );
    }
}
