/*
 * Turns a named node of a drawing into solids. `Make` looks up the node's name in `Makers`, runs
 * the method found there and sets the lift on what it yields. All of this happens as the caller
 * enumerates, so an unknown name throws at the first step and not at the call.
 */
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>The parts of isometric drawings: every element that a drawing can name, except those that `IsoReader` reads itself.</summary>
public static partial class Parts
{
    private static readonly SKColor Wood = Tones.Parse("#a97c4f");

    /// <summary>
    /// The keys are the names that drawings use, which may differ from the method's, as with "Path"
    /// and `Track`. A new part needs an entry here to be found.
    /// </summary>
    private static readonly Dictionary<string, Func<Node, IEnumerable<Solid>>> Makers = new()
    {
        ["Hall"] = Hall,
        ["Tower"] = Tower,
        ["Plinth"] = Plinth,
        ["Chimney"] = Chimney,
        ["Roof"] = OpenRoof,
        ["Box"] = Block,
        ["Column"] = Column,
        ["Dome"] = Dome,
        ["Cone"] = Cone,
        ["Rampart"] = Rampart,
        ["Wall"] = Wall,
        ["Turret"] = Turret,
        ["Steps"] = Steps,
        ["Yard"] = Yard,
        ["Patch"] = Patch,
        ["Wheel"] = Wheel,
        ["Field"] = Field,
        ["Fence"] = Fence,
        ["Path"] = Track,
        ["Road"] = Road,
        ["Conifer"] = Conifer,
        ["Tree"] = Tree,
        ["Palm"] = Palm,
        ["Bush"] = Bush,
        ["Rock"] = Rock,
        ["Cliff"] = Cliff,
        ["Plaza"] = Plaza,
        ["Mountain"] = Mountain,
        ["CloudSea"] = CloudSea,
        ["Cloud"] = Cloud,
        ["Flag"] = Flag,
        ["Awning"] = Awning,
        ["Tent"] = Tent,
        ["Sign"] = Sign,
        ["Crate"] = Crate,
        ["Barrel"] = Barrel,
        ["Sack"] = Sack,
        ["Logs"] = Logs,
        ["Heap"] = Heap,
        ["Hay"] = Hay,
        ["Target"] = Target,
        ["Rack"] = Rack,
        ["Fire"] = Fire,
        ["Pole"] = Pole,
        ["Plate"] = Plate,
        ["Figure"] = Figure,
        ["Shape"] = Shape,
        ["Trooper"] = Trooper,
        ["Ball"] = Ball,
    };

    public static IEnumerable<Solid> Make(Node node)
    {
        // Names are case-sensitive, so "crate" is refused.
        if (!Makers.TryGetValue(node.Name, out var make))
            throw new FormatException($"the kit has no <{node.Name}>; it has {string.Join(", ", Makers.Keys.Order())}");
        // A node's own `lift` replaces the default.
        var lift = node.Number("lift", node.Name is "Chimney" or "Sign" ? 1 : 0);
        foreach (var solid in make(node))
        {
            // Set before the solid is handed on, so the caller never sees it without its lift.
            solid.Lift = lift;
            yield return solid;
        }
    }
}
