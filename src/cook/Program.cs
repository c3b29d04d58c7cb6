using Cook;
using Cook.Sheets;
using Cook.Sprites;
using Cook.Templates;

// Cook picture FILE.svg OUT.png shows a sprite without the game.
if (args is ["picture", ..])
{
    return SpritePicture.Run(args[1..]);
}

// Cook CONTENT OUTPUT: turns everything below the content folder into what the game loads. With --watch it goes on
// doing so while the game runs.
if (args is not [var content, var output, .. var options] || options is not ([] or ["--watch"]))
{
    Console.Error.WriteLine("usage: Cook CONTENT OUTPUT [--watch]");
    return 2;
}

// Both are built into folders beside each other.
var game = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../Client/release/Verdanth.dll"));

// In this order; a later step may rely on what an earlier one has written.
ICookStep[] steps =
[
    new SheetStep(),
    new SpriteStep(),
    new CopyStep("shaders"),
    new TemplateStep(game),
    new AddressStep(),
];

bool Run()
{
    var cooking = new Cooking(content, output);
    foreach (var step in steps)
    {
        step.Run(cooking);
    }

    foreach (var finding in cooking.Findings.Distinct().Order())
    {
        Console.Error.WriteLine(finding);
    }

    return cooking.Findings.Count == 0;
}

if (options.Length > 0)
{
    new Watch(content, output, Run).Run();
}

return Run() ? 0 : 1;
