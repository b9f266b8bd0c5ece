/*
 * Builds the scenes and hands them to the content part as containers with thumbnails. AddTo walks
 * through All, whose scenes also get a row with their lighting, and then through three backdrops,
 * which get none. Its local Add does the work for both, and shares the running order number and
 * the set of shaders with the loops around it.
 */
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>The scenes that looks are shown in, and those that only the home has.</summary>
internal static class ScenesContent
{
    public static void AddTo(ContentPart part, ContentRows rows)
    {
        var (shaders, order) = (new HashSet<Shader>(), 0);
        foreach (var scene in All())
        {
            Add(scene);
            rows.AddScene(scene.Id, scene.Collection, scene.Mood.ToLighting(), scene.Mood.Finish);
        }
        // These continue the numbering: All yields nine scenes, so Confetti gets 10 and
        // NorthernLights 12.
        foreach (var scene in (Scenery[])[Backdrops.Confetti(), Backdrops.Peach(), Backdrops.NorthernLights()]) Add(scene);
        // Stays behind both loops, because Add fills the set as it goes.
        part.AddSetups(shaders);

        void Add(Scenery scene)
        {
            var template = scene.Build();
            var picture = ScenePicture.Take(template, scene.Mood.ToLighting(), scene.Id + "_thumbnail");
            // Old and new parts of the app ask for it by different names.
            part.AddPicture(picture);
            part.AddPicture(new(picture.Width, picture.Height, picture.Pixels, picture.Name + ".png"));
            var container = new LooksScenesContainer
            {
                Name = scene.Id + "_container",
                AssetId = scene.Id,
                Order = ++order,
                ObjectTemplate = template,
                Thumbnail = picture,
            };
            part.Add(container);
            // Comes before the shaders are read from the container's materials in the next step.
            container.OnLoaded();
            shaders.UnionWith(container.ShaderlessMaterials.materials.Select(material => material.material!.Shader));
        }
    }

    /// <summary>
    /// The sequence decides each scene's Order, so a scene put in between moves the later ones up.
    /// </summary>
    private static IEnumerable<Scenery> All()
    {
        yield return Studios.Plain();
        yield return Studios.OfColor("scenes-0003-studio_skin0000", 0xB49BFF, 0x967C9F);
        yield return Studios.OfColor("scenes-0003-studio_skin0001", 0xFF9DB9, 0xB27880);
        yield return Studios.OfColor("scenes-0003-studio_skin0002", 0xFFCB5C, 0xB38961);
        yield return Studios.OfColor("scenes-0003-studio_skin0003", 0x7FD6BC, 0x7C8C7E);
        yield return LivingRoom.Build();
        yield return Meadow.Build();
        yield return Clouds.Build();
        yield return Rooftop.Build();
    }
}
