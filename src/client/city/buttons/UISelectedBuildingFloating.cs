namespace Verdanth;

/// <summary>The base of what is shown at a selected building or decoration. It is hidden while the building is dragged.</summary>
public abstract class UISelectedBuildingFloating : UIFloatingTypeBase<VillageObject>
{
    public override Building? GetTutorialBuilding() => Floatable as Building;

    protected override void BindActive(Lifetime until)
    {
        ConstructionManager.Instance.OnMoving.Subscribe(until, _ => UpdateActive());
        ConstructionManager.Instance.OnMovingResult.Subscribe(until, _ => ShowSettled());
    }

    // Updates the buttons: a piece of road that now touches another one has a button for the whole line.
    private void ShowSettled()
    {
        UpdateActive();
        UpdateProperty();
    }

    protected override bool CheckActive() =>
        Floatable is { State: not EBuildingState.Moving } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(
            until,
            building =>
            {
                if (building == Floatable)
                    UpdateProperty();
            }
        );
        ResearchManager.Instance.OnUpdatedObservable.Listen(until, UpdateProperty);
        SoldierCureManager.Instance.OnUpdatedObservable.Listen(until, UpdateProperty);
        AllianceManager.Instance.OnChangeEvent.Listen(until, UpdateProperty);
    }
}
