/*
 * Loads background templates by address and hands each out in a reference that also holds the
 * assets it came from. LoadTemplate tries the container first and then the lone prefab;
 * LoadTemplates takes its addresses just as they are.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>Backgrounds come in a container with what belongs to them; older ones come alone.</summary>
public sealed class AddressablesSceneBackgroundLoader(IAssetsService service, IShaderlessAssetService? shaderlessService = null) : ISceneBackgroundLoader
{
    private const string Container = "_container", Alone = "Prefab.prefab";

    private readonly IShaderlessAssetService shaders = shaderlessService ?? new ShaderlessAssetService(service);

    public async Task<Ref<Template>> LoadTemplate(string address)
    {
        // An address "a/" becomes "a/Prefab.prefab" here, while one that already contains that
        // name is kept.
        if ((await service.LoadResourceLocationsAsync(address + Container)).Count == 0)
            return await service.LoadAssetAsync<Template>(address.Contains(Alone) ? address : address + Alone);
        var container = await shaders.LoadShadersAsync(await service.LoadAssetAsync<LooksScenesContainer>(address + Container));
        if (container.Item?.ObjectTemplate is { } template) return CreateRef.FromDependentResource(template, container);
        // Nobody receives a container without a template, so it is let go here.
        container.Dispose();
        return default;
    }

    public async Task<Ref<List<Template?>>> LoadTemplates(IReadOnlyList<string> addresses)
    {
        var templates = await Task.WhenAll(addresses.Select(address => service.LoadAssetAsync<Template>(address)));
        // A template that is null keeps its place, so results line up with addresses.
        return CreateRef.FromDependentResource(templates.Select(template => template.Item).ToList(), templates.Select(template => (Ref)template));
    }
}
