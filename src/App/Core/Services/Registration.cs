using System.Reflection;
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
        else Finish(builder.Register(Construct), served);
    }

    /// <summary>
    /// Calls the constructor that asks for most of what there is. By reflection: the container would compile a call for each
    /// class, which halts the start.
    /// </summary>
    private object Construct(IComponentContext context)
    {
        var mostFirst = ImplementationType.GetConstructors().OrderByDescending(constructor => constructor.GetParameters().Length).ToArray();
        var constructor = Array.Find(mostFirst, constructor => Array.TrueForAll(constructor.GetParameters(), IsThere)) ?? mostFirst[0];
        return constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, Array.ConvertAll(constructor.GetParameters(), Argument), null);

        bool IsThere(ParameterInfo parameter) => Given(parameter) != null || parameter.HasDefaultValue || context.IsRegistered(parameter.ParameterType);

        object? Argument(ParameterInfo parameter) =>
            Given(parameter) is { } given ? given()
            : parameter.HasDefaultValue && !context.IsRegistered(parameter.ParameterType) ? parameter.DefaultValue
            : context.Resolve(parameter.ParameterType);

        Func<object?>? Given(ParameterInfo parameter)
        {
            foreach (var given in parameters)
                if (given.CanSupplyValue(parameter, context, out var value)) return value;
            return null;
        }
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
