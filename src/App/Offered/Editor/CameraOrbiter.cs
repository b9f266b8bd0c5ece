using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.Customization.Designer;

/// <summary>Something to look at from that far away.</summary>
public sealed class CameraTarget : Component
{
    [Authored] public float distance = 10;
}

/// <summary>Has a camera follow one of some targets. The keys 1 to 4 choose it.</summary>
public sealed class CameraOrbiter : Component
{
    private static readonly Key[] keys = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4];

    [Authored] public Camera camera = null!;
    [Authored] public List<CameraTarget> targets = [];

    private Vector3 offset;

    public int CurrentIndex { get; private set; }

    /// <summary>The camera keeps its side of what it looks at.</summary>
    public void CameraSwitch(int index)
    {
        if (index < 0 || index >= targets.Count) return;
        CurrentIndex = index;
        offset = camera.Node.Position - targets[index].Node.Position;
    }

    protected override void OnStart() => CameraSwitch(0);

    protected override void OnUpdate()
    {
        for (var i = 0; i < keys.Length; i++)
            if (Keyboard.IsDown(keys[i])) CameraSwitch(i);
        if (targets.ElementAtOrDefault(CurrentIndex) is not { } target) return;
        camera.Node.Position = target.Node.Position + offset.Normalized() * target.distance;
        camera.Node.Rotation = Rotation.Look(target.Node.Position - camera.Node.Position);
    }
}
