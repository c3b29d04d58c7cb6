/*
 * Measures making a window from a template and destroying it again. Start writes two templates
 * into a temporary folder, starts a runtime that takes its content from there, and fetches the
 * window once; the benchmark then reuses that template and canvas until End removes everything.
 */
using BenchmarkDotNet.Attributes;
using Engine;

namespace Tests.Benchmarks;

/// <summary>Opening a window of 300 objects; at most 3 ms.</summary>
[MemoryDiagnoser]
public class TemplateBenchmarks
{
    private readonly string _folder = Directory.CreateTempSubdirectory("benchmark").FullName;
    private Runtime _runtime = null!;
    private Template _window = null!;
    private SceneObject _canvas = null!;

    [GlobalSetup]
    public void Start()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "templates"));
        // Each row makes five objects: the picture itself, icon, bar, buttons and go. Sixty rows
        // give the 300.
        File.WriteAllText(
            Path.Combine(_folder, "templates/Row.xml"),
            """
            <Picture size="400 60" Solid="true" Color="#203040">
              <Picture id="icon" anchor="left" at="30 0" size="48 48" />
              <Picture id="bar" anchor="middle" size="200 10" Solid="true" Amount="0.5" Fill="FromLeft"><With><AlphaGroup Alpha="0.9" /></With></Picture>
              <Object id="buttons" anchor="right" at="-60 0"><Picture id="go" Solid="true" Color="#40a040" /></Object>
            </Picture>
            """
        );
        // Rows lie 60 apart, from 0 to 3540, and each changes its bar's Amount from 0.5 to 0.7, so
        // overriding a template's value is measured too.
        var rows = string.Concat(
            Enumerable
                .Range(0, 60)
                .Select(i => $"<Object id=\"row{i}\" from=\"Row\" at=\"0 {i * 60}\"><Change id=\"bar\" Amount=\"0.7\" /></Object>")
        );
        File.WriteAllText(Path.Combine(_folder, "templates/Window.xml"), $"<Picture anchor=\"fill\">{rows}</Picture>");

        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = _folder });
        _canvas = new SceneObject("Canvas");
        _canvas.Add<Canvas>();
        _window = Assets.Get<Template>("Window").Value!;
    }

    /// <summary>
    /// Destroying is part of the measured time, and leaves the canvas without windows from earlier
    /// calls.
    /// </summary>
    [Benchmark]
    public void Open300Objects() => _window.Make(_canvas).DestroyNow();

    [GlobalCleanup]
    public void End()
    {
        // The runtime goes first, since the folder is its content folder.
        _runtime.Dispose();
        Directory.Delete(_folder, true);
    }
}
