using System.Reflection;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>Takes the place of a service of which a scene needs next to nothing: it gives the answers that it was told, by name.</summary>
public class StandIn : DispatchProxy
{
    private Dictionary<string, object?> answers = [];

    public static T For<T>(params (string Name, object? Answer)[] answers) where T : class
    {
        var made = Create<T, StandIn>();
        ((StandIn)(object)made).answers = answers.ToDictionary(entry => entry.Name, entry => entry.Answer);
        return made;
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) => answers.GetValueOrDefault(targetMethod!.Name);
}
