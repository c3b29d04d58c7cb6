/*
 * Supplies components, steps and settings whose members differ in form: public and private,
 * inherited, generic, optional, and held in lists, arrays or maps. Fields such as _title and
 * _upgrade are not assigned in C#; templates set them by their exact names, so a rename here
 * breaks the XML in the tests.
 */
using System.Numerics;
using Engine;

namespace Tests.Engine.Content;

public interface IMeter;

public class Gauge : Component, IMeter
{
    public int Amount;
    public float Speed { get; set; }
    /// <summary>
    /// Templates set this in spite of the private setter.
    /// </summary>
    public string Caption { get; private set; } = "none";
}

public class RoundGauge : Gauge;

public class Opener : Component;

public abstract class Window : Component
{
    private Gauge? _title;
    public Gauge? Title => _title;
}

public abstract class Keyed<T> : Window
    where T : class
{
    private List<string> _keys = [];
    public IReadOnlyList<string> Keys => _keys;
}

public enum Panel
{
    Main,
    Side,
}

public class ShopWindow : Keyed<Opener>
{
    [Required]
    private Opener _upgrade;
    /// <summary>
    /// Holds an interface type, so that an id in a template has to be matched to a component that
    /// implements it.
    /// </summary>
    private List<IMeter> _costs = [];

    /// <summary>
    /// No template lists these: they are gathered from the objects below, with those from nested
    /// templates, before OnCreated runs.
    /// </summary>
    [Below]
    private List<Gauge> _all = [];
    private Map<Panel, SceneObject> _panels = [];
    private IStep[] _steps = [];
    private Vector2 _room;
    private Color? _tint;
    /// <summary>
    /// Being readonly, it is what the error test tries to set in vain.
    /// </summary>
    private readonly int _fixed = 1;

    public Opener Upgrade => _upgrade;
    public List<IMeter> Costs => _costs;
    public List<Gauge> All => _all;
    public Map<Panel, SceneObject> Panels => _panels;
    public IStep[] Steps => _steps;
    public Vector2 Room => _room;
    public Color? Tint => _tint;
    public int Fixed => _fixed;
    public string AtCreation = "";

    /// <summary>
    /// Keeps what was filled in at this moment, so that a test can tell it from what came later.
    /// </summary>
    protected override void OnCreated() => AtCreation = $"{_upgrade?.Owner.Name} {_costs.Count} {All.Count}";
}

[Inline]
public interface IStep;

public class WaitStep : IStep
{
    public required double Seconds { get; init; }
    public Gauge? Shows { get; set; }
}

public class GroupStep : IStep
{
    private List<IStep> _steps = [];
    public List<IStep> Steps => _steps;
}

public class Badge : Component
{
    public Sprite? Picture;
    public List<Sprite> Others = [];
    public Template? Next;
    public AssetRef<Template> Later;
}

public class ZoomSettings : Settings
{
    private Map<int, string> _names = [];

    public int Most = 5;
    public float Speed = 0.5f;
    public int Refills { get; private set; }
    public Map<int, string> Names => _names;

    protected override void OnRefilled() => Refills++;
}

public class EmptySettings : Settings;
