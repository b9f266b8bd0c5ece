using Autofac;

namespace Moxaris.Components.DI;

/// <summary>
/// Takes the registrations of one start-up group. All services are singletons, made when first asked for. The first
/// registration of an implementation wins, across all groups of a start-up; a later one is reported and dropped.
/// </summary>
public sealed class MoxarisContainerBuilder
{
    private readonly List<MoxarisContainerBuilder> previousBuilders;
    private readonly List<Registration> registrations = [];
    private IMoxarisInstaller? currentInstaller;

    internal MoxarisContainerBuilder(List<MoxarisContainerBuilder> previousBuilders)
    {
        this.previousBuilders = previousBuilders;
        previousBuilders.Add(this);
    }

    /// <summary>A service that the container constructs, with what its constructor asks for.</summary>
    public Registration Register<TImplementation>() where TImplementation : class => Add(new(typeof(TImplementation)));

    public Registration Register<TImplementation>(Func<TImplementation> factory) where TImplementation : class =>
        Add(new(typeof(TImplementation), factory: factory));

    /// <summary>A ready object. It isn't disposed with the services.</summary>
    public Registration RegisterInstance(object instance) => Add(new(instance.GetType(), instance: instance));

    /// <summary>Whether that implementation is registered; on request, also whether something else serves that type.</summary>
    public bool Exists(Type type, bool includeServiceTypes = false) => registrations.Exists(known =>
        known.ImplementationType == type || includeServiceTypes && known.ServiceTypes.Contains(type));

    internal void SetCurrentInstaller(IMoxarisInstaller? installer) => currentInstaller = installer;

    internal void AddTo(ContainerBuilder builder)
    {
        var served = new HashSet<Type>();
        foreach (var registration in registrations) registration.AddTo(builder, served);
    }

    private Registration Add(Registration registration)
    {
        var type = registration.ImplementationType;
        if (previousBuilders.Exists(builder => builder.Exists(type, includeServiceTypes: true)))
        {
            var installer = currentInstaller == null ? "" : $" In Installer <b>{currentInstaller.GetType().Name}</b>";
            CrashReporter.LogHandledException(
                new ServiceManagerException($"Detected duplicate registration <b>{type.Name}</b>.{installer}"));
        }
        else
        {
            registrations.Add(registration);
        }
        return registration;
    }
}
