using Cook;
using Cook.Sheets;
using Cook.Sprites;

// Cook picture FILE.svg OUT.png shows a sprite without the game.
if (args is ["picture", ..])
{
    return SpritePicture.Run(args[1..]);
}

// Cook CONTENT OUTPUT: turns everything below the content folder into what the game loads.
if (args is not [var content, var output])
{
    Console.Error.WriteLine("usage: Cook CONTENT OUTPUT");
    return 2;
}

// In this order; a later step may rely on what an earlier one has written.
ICookStep[] steps =
[
    new SheetStep(),
    new SpriteStep(),
];

var cooking = new Cooking(content, output);
foreach (var step in steps)
{
    step.Run(cooking);
}

foreach (var finding in cooking.Findings.Distinct().Order())
{
    Console.Error.WriteLine(finding);
}

return cooking.Findings.Count == 0 ? 0 : 1;
