/*
 * Turns the events of buildings and collected materials into effects, which PlaySound starts by
 * their ids. SoundManager calls ListenToCity once, when it is created.
 */
namespace Verdanth;

/// <summary>Plays the sounds of the city's work. A sound that many buildings make at once is played only once.</summary>
public sealed partial class SoundManager
{
    private void ListenToCity()
    {
        var construction = ConstructionManager.Instance;
        construction.OnSelect.Subscribe(Life, _ => PlaySound("building_select"));
        construction.OnStartConstruction.Subscribe(Life, _ => PlaySound("build_hammer"));
        construction.OnCompleteConstruction.Subscribe(
            Life,
            building =>
            {
                // A finished temple plays the level-up sound in place of `build_done`, not both.
                if (building.BuildingType == EBuildingType.Temple)
                    PlaySound("ui_level_up");
                else
                    PlaySound("build_done");
            }
        );
        BuildingBalloonManager.Instance.OnBuildingMaterialCollect.Subscribe(
            Life,
            collected =>
            {
                // Nothing is merged in this loop: food, food and wood request `collect_grain`
                // twice and `collect_wood` once.
                foreach (var one in collected)
                    OnCollect(one.currencyType);
            }
        );
    }

    private void OnCollect(ECurrencyType type)
    {
        switch (type)
        {
            case ECurrencyType.Food:
                PlaySound("collect_grain");
                break;
            case ECurrencyType.Wood:
                PlaySound("collect_wood");
                break;
            case ECurrencyType.Stone:
                PlaySound("collect_stone");
                break;
            // A currency without its own case, even one added to the enum later, sounds like
            // coins.
            default:
                PlaySound("collect_coins");
                break;
        }
    }
}
