using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Motion;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Behind the slides somebody stands on the stage, someone else with each slide.</summary>
internal sealed class AvatarParade
{
    /// <summary>What the person of each slide does; the others stand at ease.</summary>
    private static readonly Dictionary<int, string> movements = new() { [2] = "anim-0003-model", [3] = "anim-0001-wave" };

    // Making and writing the first one takes longer than a frame.
    private static readonly Lazy<Task<string[]>> definitions = new(() => Task.Run(() => People.All.Select(person => person.SerializeDefinition()).ToArray()));

    /// <summary>Who comes within so many seconds is hardly waited for.</summary>
    private const float ShortWait = 1;

    private const float TurnTime = StyleSheet.Slow * 1.5f;

    private readonly Node stage = PlainPerformer.Make("Parade", StyleSheet.Light.Background).Node;
    private readonly Dictionary<int, IEditableMoxari> avatars = [];
    private readonly IAssetsService assets;
    private readonly Spinner loading;
    private int shown;
    private bool isComplete;

    /// <param name="view">The part of the screen that they fill.</param>
    public AvatarParade(
        int count, RectTransform view, Spinner loading, IAssetsService assets, VirtualCameraController<MoxarisVirtualCameraCatalog>? cameras = null)
    {
        (this.assets, this.loading) = (assets, loading);
        cameras?.UpdateViewportInFocusCameras(view);
        stage.IsActive = true;
        Load(count).Forget();
        ExpectOthers(count).Forget();
        Show(0);
    }

    /// <summary>The first of them is on their way while their screen is still made.</summary>
    public static async Task ExpectAsync() => AvatarsFactory.Expect((await definitions.Value)[0]).Forget();

    public void Show(int index)
    {
        shown = index;
        foreach (var (at, avatar) in avatars) avatar.Root.IsActive = at == index;
        if (!avatars.TryGetValue(index, out var person))
        {
            TellOfWait(index).Forget();
            return;
        }
        loading.Hide();
        person.Root.KillTweens();
        person.Root.LocalEuler = new(0, -70, 0);
        person.Root.TweenRotation(Rotation.FromEuler(0, 8, 0), TurnTime);
    }

    public void Clear()
    {
        stage.Destroy();
        loading.HideImmediate();
    }

    private async Task TellOfWait(int index)
    {
        await Waits.Seconds(ShortWait);
        if (stage.IsAlive() && shown == index && !isComplete && !avatars.ContainsKey(index)) loading.Show();
    }

    /// <summary>With late answers, whoever turns the slides would wait for each of them anew.</summary>
    private async Task ExpectOthers(int count)
    {
        var people = await definitions.Value;
        var first = AvatarsFactory.Expect(people[0]);
        // Else the others come soon enough by themselves, and would only hold up the first one.
        if (await first.EndsWithin(ShortWait)) return;
        await first;
        if (!stage.IsAlive()) return;
        foreach (var person in people.Take(count).Skip(1)) AvatarsFactory.Expect(person).Forget();
        foreach (var movement in movements.Values) FetchAsync(movement).Forget();
    }

    private async Task FetchAsync(string movement)
    {
        using var clip = await assets.LoadAssetAsync<AnimationClip>(movement);
    }

    private async Task Load(int count)
    {
        // The screen comes in with this one.
        await Waits.NextFrame();
        for (var missing = Enumerable.Range(0, count).ToList(); missing.Count > 0 && stage.IsAlive();)
        {
            // Whoever turns the slides quickly doesn't wait for the people of those before.
            var i = missing.Contains(shown) ? shown : missing[0];
            missing.Remove(i);
            var people = await definitions.Value;
            if (!stage.IsAlive() || (await AvatarsFactory.CreateUnifiedMoxariAsync(people[i % people.Length], stage))?.Moxari is not { } avatar) continue;
            // Nobody is seen before their turn.
            avatar.Root.IsActive = false;
            if (movements.TryGetValue(i, out var movement)) await MoveAsync(avatar, movement);
            avatars[i] = avatar;
            if (i != shown) continue;
            Show(i);
            // Whoever comes in has the machine for themselves, unless somebody else is called for.
            var there = Clock.RealTime + TurnTime;
            await Waits.Until(() => Clock.RealTime > there || shown != i);
        }
        isComplete = true;
        if (stage.IsAlive()) loading.Hide();
    }

    private async Task MoveAsync(IEditableMoxari avatar, string movement)
    {
        var clip = await assets.LoadAssetAsync<AnimationClip>(movement);
        avatar.Disposed += () => clip.Dispose();
        if (avatar.IsDisposed) clip.Dispose();
        else if (clip.Item != null) avatar.Animator!.Controller = AnimatorController.Of(clip.Item);
    }
}
