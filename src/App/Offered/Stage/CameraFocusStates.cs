using System.Numerics;

namespace Moxaris.Stage;

/// <summary>Where a camera stands, and how it is turned.</summary>
public readonly record struct CameraPose(Vector3 Position, Quaternion Rotation)
{
    public static CameraPose Identity { get; } = new(Vector3.Zero, Quaternion.Identity);
}

/// <summary>From where things are looked at, by their names. Of two entries with one name the first counts.</summary>
public sealed class CameraFocusStates : DataAsset
{
    public List<string> Keys { get; set; } = [];

    /// <summary>In the order of the keys.</summary>
    public List<CameraPose> Poses { get; set; } = [];

    public bool ContainsKey(string name) => Keys.Contains(name);

    public int GetKeyIndex(string name) => Keys.IndexOf(name);

    public void Add(string name, CameraPose pose)
    {
        Keys.Add(name);
        Poses.Add(pose);
    }

    public void UpdateCameraPoseWithFocusTarget(string name, CameraPose pose)
    {
        if (GetKeyIndex(name) is >= 0 and var index && index < Poses.Count) Poses[index] = pose;
    }

    public bool TryGetCameraFocusPose(string name, out CameraPose pose)
    {
        var index = GetKeyIndex(name);
        var isKnown = index >= 0 && index < Poses.Count;
        pose = isKnown ? Poses[index] : CameraPose.Identity;
        return isKnown;
    }
}
