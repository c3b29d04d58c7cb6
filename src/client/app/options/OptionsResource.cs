using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What the levels of the graphic options mean on a device, and which one suits it.</summary>
public sealed class OptionsResource : AssetSingleton<OptionsResource>
{
    /// <summary>Of a slow game: the part of the chosen frame rate below which it is, and for how many seconds.</summary>
    public float TargetFPSRatioForSimplification { get; private set; } = 0.5f;
    public float PoorDurationForSimplification { get; private set; } = 2;

    /// <summary>Decibels at the two ends of a volume slider.</summary>
    public float SoundVolumeMin { get; private set; } = -80;
    public float SoundVolumeMax { get; private set; }

    // Megabytes of memory for each level; a device takes the first that it does not exceed.
    private List<int> _qualityMemoryList = [];

    // By the device's model.
    private Map<string, int> _qualityExeptionList = [];

    // Scores by the graphics card's name, and from which score on it takes the middle and the upper level.
    private Map<string, float> _gpu = [];
    private float _mediumMin,
        _ultraMin;

    private int _defaultFrameRate = 60;
    private List<int> _frameRate = [];

    // Addresses of the ground's grain by the kind of world, the part of the ground and the quality's name.
    private Map<EWorldType, Map<FieldType, Map<string, string>>> _fieldMaterials = [];

    /// <summary>The land, and the sea around it.</summary>
    public enum FieldType
    {
        Main,
        OutSide,
    }

    protected override void OnInitialize()
    {
        if (!Options.AutoSettingComplete)
        {
            Options.GraphicQuality = GetRecommandGraphicQuality();
            Options.GraphicFrame = Options.GraphicQuality;
            Options.AutoSettingComplete = true;
        }
        GameStarter.ExtraContextData.GraphicQuality = Options.GraphicQuality;
        SetFrameRate();
    }

    public int GetRecommandGraphicQuality()
    {
        if (_gpu.TryGetValue(Device.Graphics, out var score))
        {
            if (score < _mediumMin)
                return 0;
            return score < _ultraMin ? 1 : 2;
        }
        if (_qualityExeptionList.TryGetValue(Device.Model, out var level))
            return level;
        var enough = _qualityMemoryList.FindIndex(static memory => memory >= Device.MemoryMegabytes);
        return enough >= 0 ? enough : Math.Max(0, _qualityMemoryList.Count - 1);
    }

    /// <summary>Takes over the chosen frame rate.</summary>
    public void SetFrameRate() => GameStarter.ExtraContextData.GraphicFrame = Screen.FrameRate = GetFrameRate(Options.GraphicFrame);

    /// <summary>A level beyond the last is the last.</summary>
    public int GetFrameRate(int quality)
    {
        if (_frameRate.Count == 0)
            return _defaultFrameRate;
        return quality >= 0 && quality < _frameRate.Count ? _frameRate[quality] : _frameRate[^1];
    }

    /// <summary>A slider's value in decibels. At its very end there is silence.</summary>
    public float GetVolumeValue(float value) =>
        value > 0 ? SoundVolumeMin + (SoundVolumeMax - SoundVolumeMin) * value : float.NegativeInfinity;

    /// <summary>For the kind of world that the player is in; null where the ground is plain.</summary>
    public string? GetMapFieldMaterial(FieldType type, string graphicQuality) =>
        _fieldMaterials.Get(MyCharacterContextManager.Instance.MyWorldType())?.Get(type)?.Get(graphicQuality);
}
