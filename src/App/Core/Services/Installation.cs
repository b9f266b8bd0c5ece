namespace Moxaris.Components.DI;

/// <summary>Something that belongs to one of the groups in which services start, lowest order first.</summary>
public interface IGroupedOperation
{
    int OperationOrder => DefaultInstallationGroups.DefaultServices;
}

/// <summary>Registers services of one subject. Its group's services can use those of earlier groups.</summary>
public interface IMoxarisInstaller : IGroupedOperation
{
    void Install(MoxarisContainerBuilder builder);
}

/// <summary>Work that must be done once the group's services can be resolved.</summary>
public interface IMoxarisInitializer : IGroupedOperation
{
    /// <summary>Within the group, lower ones finish before higher ones begin; equal ones run together.</summary>
    int InitializationOrder => 0;

    Task Initialize();
}

public static class DefaultInstallationGroups
{
    public const int Configuration = -2000;
    public const int CoreServices = -1000;
    public const int DefaultServices = 0;
}

/// <summary>
/// Marks an installer or initializer that joins every start by itself, in the order of these numbers. A start that needs others in
/// their place switches them off in its <see cref="AutoResolverSettings"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AutoResolveAttribute(int order) : Attribute
{
    public int Order => order;
}

/// <summary>What went wrong with services. Callers get it only for what they can't do without.</summary>
public class ServiceManagerException : Exception
{
    public ServiceManagerException() { }

    public ServiceManagerException(string message) : base(message) { }

    public ServiceManagerException(string message, Exception inner) : base(message, inner) { }
}

/// <summary>An installer made of a few lines, for services that don't deserve a class of their own.</summary>
public sealed class MoxarisActionInstaller(int group, Action<MoxarisContainerBuilder> configuration) : IMoxarisInstaller
{
    public int Group => group;

    public int OperationOrder => Group;

    public static implicit operator MoxarisActionInstaller((int Group, Action<MoxarisContainerBuilder> Installer) pair) => new(pair.Group, pair.Installer);

    public void Install(MoxarisContainerBuilder builder) => configuration(builder);
}
