namespace Verdanth;

/// <summary>The zoom levels of the field camera, the closest first.</summary>
public enum ELevelOfDetail : short
{
    LOD1,
    LOD2,
    LOD3,
    LOD4,
    LOD5,
    LOD6,
    LOD7,
    LOD8,
    LOD9,
    LOD10,
    LOD11,
    LOD12,
}
