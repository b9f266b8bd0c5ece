/*
 * Registers, under each container's class name, a reader that parses the source's bytes into a
 * package and converts that into the container.
 */
using Moxaris.Characters;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

/// <summary>How the catalogues' bodies and wearables are read.</summary>
public static class ContentTypes
{
    /// <summary>Call this before the catalogues are loaded.</summary>
    public static void Register()
    {
        // Renaming a container class also changes the key its reader is registered under.
        AssetTypes.Add(nameof(BodyTypeContainer), async source => BodyTypeContainer.From(await Read(source)));
        AssetTypes.Add(nameof(AssetContainer), async source => AssetContainer.From(await Read(source)));
        AssetTypes.Add(nameof(ElementContainer), async source => ElementContainer.From(await Read(source)));
    }

    /// <summary>
    /// Parsing runs on the pool, so the lookups into the source that it calls meanwhile run there
    /// too.
    /// </summary>
    private static Task<CharacterPackage> Read(AssetSource source) =>
        Task.Run(() => PackageFile.Read(new MemoryStream(source.Bytes), (name, _) => source.Get<Texture>(name),
            source.Get<AnimatorController>, source.Get<DataAsset>));
}
