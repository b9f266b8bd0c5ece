using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Ui.Look;

namespace Moxaris.Screens;

/// <summary>Behind the slides somebody stands on the stage, someone else with each slide.</summary>
internal sealed class AvatarParade
{
    private static readonly Vector3 eye = new(0, 0.53f, 5.5f);

    private readonly Node _stage = new("Parade");
    private readonly Node _place;
    private readonly Dictionary<int, BodyMoxari> _avatars = [];
    private int _shown;

    public AvatarParade(int count)
    {
        _place = PlainStage.Make(eye, Look.Light.Background, _stage);
        Load(count).Forget();
    }

    public void Show(int index)
    {
        _shown = index;
        foreach (var (at, avatar) in _avatars) avatar.Root.IsActive = at == index;
        if (!_avatars.TryGetValue(index, out var shown)) return;
        shown.Root.KillTweens();
        shown.Root.LocalEuler = new(0, -70, 0);
        shown.Root.TweenRotation(Rotation.FromEuler(0, 8, 0), Look.Slow * 1.5f);
    }

    public void Clear() => _stage.Destroy();

    private async Task Load(int count)
    {
        var dresser = ServiceManager.Get<AvatarDresser>()!;
        for (var i = 0; i < count && _stage.IsAlive(); i++)
        {
            if (await dresser.MakeAsync(People.All[i % People.All.Count], _place) is not { } avatar) continue;
            _avatars[i] = avatar;
            avatar.Root.IsActive = false;
            if (i == _shown) Show(i);
        }
    }
}
