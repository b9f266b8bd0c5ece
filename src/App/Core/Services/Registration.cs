using Autofac;
using Autofac.Builder;
using Autofac.Core;

namespace Moxaris.Components.DI;

/// <summary>One service of a group: what makes it, and the types under which it is found. Without any, its own.</summary>
public sealed class Registration
{
    private readonly Func<object>? factory;
    private readonly object? instance;
    private readonly List<Type> services = [];
    private readonly List<Parameter> parameters = [];

    internal Registration(Type implementationType, Func<object>? factory = null, object? instance = null) =>
        (ImplementationType, this.factory, this.instance) = (implementationType, factory, instance);

    internal Type ImplementationType { get; }

    internal IReadOnlyList<Type> ServiceTypes => services.Count > 0 ? services : [ImplementationType];

    public Registration As<T>() => As(typeof(T));

    public Registration AsSelf() => As(ImplementationType);

    public Registration AsImplementedInterfaces()
    {
        foreach (var contract in ImplementationType.GetInterfaces()) As(contract);
        return this;
    }

    /// <summary>Gives the value to the constructor's parameter of that type.</summary>
    public Registration WithParameter<T>(T value) where T : notnull
    {
        parameters.Add(new TypedParameter(typeof(T), value));
        return this;
    }

    public Registration WithParameter(string name, object? value)
    {
        parameters.Add(new NamedParameter(name, value!));
        return this;
    }

    /// <summary>Writes it into the container. Where two serve one type, the first is the one that is found.</summary>
    internal void AddTo(ContainerBuilder builder, HashSet<Type> served)
    {
        if (instance != null) Finish(builder.RegisterInstance(instance).ExternallyOwned(), served);
        else if (factory != null) Finish(builder.Register(_ => factory()), served);
        else Finish(builder.RegisterType(ImplementationType).WithParameters(parameters), served);
    }

    private void Finish<TActivator>(IRegistrationBuilder<object, TActivator, SingleRegistrationStyle> registration, HashSet<Type> served)
    {
        registration.As([.. ServiceTypes]).SingleInstance();
        if (ServiceTypes.Any(served.Contains)) registration.PreserveExistingDefaults();
        served.UnionWith(ServiceTypes);
    }

    private Registration As(Type type)
    {
        if (!services.Contains(type)) services.Add(type);
        return this;
    }
}
