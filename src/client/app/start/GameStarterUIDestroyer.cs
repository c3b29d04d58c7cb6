using Engine;

namespace Verdanth;

/// <summary>Its object stays through all scenes that the start loads, and goes with the last step.</summary>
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
