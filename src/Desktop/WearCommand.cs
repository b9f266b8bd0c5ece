using System.Globalization;
using System.Numerics;
using Moxaris.Assets;
using Moxaris.Characters.Dynamics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop;

/// <summary>Large pictures of how clothes sit at a moment of a clip, from all sides.</summary>
public static class WearCommand
{
    private static readonly float[] turns = [0, -45, -90, 180, 90, 45];

    /// <param name="what">The words of one <see cref="Wearer"/>, or a file with many of them, a line each.</param>
    public static int Save(string file, string[] what)
    {
        Wearer[] wearers = what is [var list] ? [.. File.ReadLines(list).Where(line => line.Length > 0).Select(line => Wearer.Read(line.Split(' ')))]
            : [Wearer.Read(what)];
        var height = wearers.Length > 1 ? 450 : 900;
        var width = height * 414 / 896;
        using var stage = new Stage(isHidden: true);
        var assets = Stage.Run(BuiltContent.OpenAsync());
        Display.Fit(2 * width, 2 * height);
        using var sheet = new PictureSheet(width * turns.Length, height * wearers.Length);
        foreach (var (row, wearer) in wearers.Index())
        {
            var node = new Node("Person");
            var place = PlainStage.Make(0, 1, StyleSheet.Light.Raised, node);
            var camera = node.GetBelow<Camera>()!;
            if (Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(wearer.Person.SerializeDefinition(), place))?.Moxari is not { } person)
                throw new InvalidOperationException($"{wearer} can't be shown.");
            using var movement = Stage.Run(assets.LoadAssetAsync<AnimationClip>(wearer.Clip));
            person.Animator!.Controller = AnimatorController.Of(movement.Item!);
            FrameLoop.Step(wearer.Second + 0.0001f);
            foreach (var (view, turn) in turns.Index())
            {
                place.LocalEuler = new(0, turn, 0);
                FrameLoop.Step(0);
                DynamicsStructure.PreWarmBelow(person.Root);
                camera.Show(person.Root.Find(wearer.Bone)!.Position + wearer.Above * Vector3.UnitY, wearer.Height);
                FrameLoop.Step(0);
                sheet.Add(Display.Picture.ToTexture(), view * width, row * height, width, height);
            }
            node.DestroyImmediate();
        }
        sheet.Save(file);
        return 0;
    }

    /// <param name="Height">Of what the picture shows, in metres. Its middle is so far above the bone.</param>
    private sealed record Wearer(AvatarDefinition Person, string Clip, float Second, string Bone, float Height, float Above)
    {
        /// <summary>
        /// "male" or "female", which may go on as in "male:Height=1,Hips=-1:RegCopper:0014" with figure and the colours of hair and skin, or the
        /// number of somebody of the cast; a clip and a second of it; "Hips" for everything or another bone, which may go on with height and
        /// distance; and what is worn, in its first colour unless one is named.
        /// </summary>
        public static Wearer Read(string[] words)
        {
            if (words is not [var build, var clip, var second, var bone, .. var styles])
                throw new ArgumentException($"This says too little: {string.Join(' ', words)}");
            if (!styles.Any(style => style.StartsWith("hair", StringComparison.Ordinal))) styles = [.. styles, "hair-0026-buzz"];
            var person = int.TryParse(build, out var number) ? People.All[number - 1] : Make(build.Split(':'));
            person.Outfits = [[.. styles.Select(style => style.Contains("_skin", StringComparison.Ordinal) ? style : style + "_skin0000")]];
            var view = bone.Split(':');
            var height = view.Length > 1 ? Number(view[1]) : bone == "Hips" ? 2.06f : 0.63f;
            return new(person, clip, Number(second), view[0], height, view.Length > 2 ? Number(view[2]) : 0);
        }

        private static AvatarDefinition Make(string[] build)
        {
            var person = new AvatarDefinition { Species = MoxariSpecies.Unified, DNA = new() { [build[0]] = 1 }, SkinMaterial = "SkinMaterialData_skin0004" };
            foreach (var change in build.Length > 1 ? build[1].Split(',') : [])
                if (change.Split('=') is [var name, var value]) person.DNA[name] = Number(value);
            if (build.Length > 3) person.SkinMaterial = "SkinMaterialData_skin" + build[3];
            if (build.Length > 2) (person.HairMaterial, person.FacialhairMaterial) = ("HairMaterialData_" + build[2], "FacialHairMaterialData_" + build[2]);
            return person;
        }

        private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }
}
