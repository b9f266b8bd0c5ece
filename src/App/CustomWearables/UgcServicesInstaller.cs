using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Ugc;

/// <summary>The pieces that designs are made of.</summary>
public sealed class UgcServicesInstaller : IMoxarisInstaller
{
    private static readonly object[] labels = ["elementcontainer"];

    public void Install(MoxarisContainerBuilder builder) => builder.Register(() => new LabeledAssetsProvider<ElementContainer>(
        ServiceManager.Get<IAssetsService>()!, labels, MergingMode.Intersection)).As<IAssetsProvider<ElementContainer>>();
}
