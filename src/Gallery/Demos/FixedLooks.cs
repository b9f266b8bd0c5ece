using Moxaris.Components.Avatars;
using Moxaris.Looks;

namespace Moxaris.Gallery.Demos;

/// <summary>Looks that come with the program: one of each person, everybody elsewhere and with a movement of their own.</summary>
internal static class FixedLooks
{
    public static IReadOnlyList<LookDefinitionSo> Make()
    {
        string[] scenes = [.. BuiltContent.Rows("scenes_cms").Select(row => $"{row["asset_address"]}")];
        string[] movements = [.. BuiltContent.Rows("animation_collections_cms").Select(row => $"{row["collection"]}")];
        return [.. People.All.Select((person, number) => new LookDefinitionSo
        {
            Name = $"Look {number + 1}", _lookData = new() { Id = $"fixed-{number + 1}" },
            _avatarDefinition = person.SerializeDefinition(), _sceneId = scenes[number % scenes.Length], _animationId = movements[number % movements.Length],
        })];
    }
}
