using System.Reflection;

namespace Moxaris.Components.DI;

/// <summary>What automatic discovery does with one type.</summary>
public sealed class ResolverSettings
{
    public bool IsInstallerEnabled = true;
    public bool IsInitializerEnabled = true;

    /// <summary>The object to use; its class says which type the entry is about.</summary>
    [Implements(typeof(IMoxarisInstaller))]
    public object? ResolverInstance;

    public Type? ResolverType => ResolverInstance?.GetType();

    public string ResolverTypeName => ResolverType?.FullName ?? "";
}

/// <summary>Switches discovered installers and initializers off, or supplies configured ones.</summary>
public sealed class AutoResolverSettings : DataAsset
{
    public List<ResolverSettings> ResolverSettingsList = [];

    public bool IsInstallationEnabled(Type type) => Find(type)?.IsInstallerEnabled ?? true;

    public bool IsInitializationEnabled(Type type) => Find(type)?.IsInitializerEnabled ?? true;

    public object? GetResolverInstance(Type type) => Find(type)?.ResolverInstance;

    private ResolverSettings? Find(Type type) => ResolverSettingsList.Find(entry => entry.ResolverType == type);
}

/// <summary>Finds the installers and initializers that are marked to join the start-up by themselves.</summary>
public static class AutoResolver
{
    private static readonly Dictionary<Type, object> instanceCache = [];
    private static Lazy<Type[]> marked = Look();

    /// <summary>Used unless a start-up brings its own. Found among the built-in resources, if there are any.</summary>
    public static AutoResolverSettings? GlobalAutoResolverSettings
    {
        get => field ??= AssetPath.Load<AutoResolverSettings>($"{ServiceManagerPathsHelper.EditorResourcesPath}/{nameof(AutoResolverSettings)}.asset");
        set;
    }

    /// <summary>Makes the next start-up look again. Instances stay.</summary>
    public static void ResetCache() => marked = Look();

    /// <summary>Goes through all types on another thread, so that a start-up needn't wait for it.</summary>
    public static Task LookAhead()
    {
        var look = marked;
        return Task.Run(() => look.Value);
    }

    public static IEnumerable<IMoxarisInstaller> GetAutoInstallers(AutoResolverSettings? overrideSettings = null)
    {
        var settings = overrideSettings.OrNull() ?? GlobalAutoResolverSettings.OrNull();
        return Marked<IMoxarisInstaller>(settings, type => IsInstallerAvailable(type) && settings?.IsInstallationEnabled(type) != false);
    }

    public static IEnumerable<IMoxarisInitializer> GetAutoInitializers(AutoResolverSettings? overrideSettings = null)
    {
        var settings = overrideSettings.OrNull() ?? GlobalAutoResolverSettings.OrNull();
        return Marked<IMoxarisInitializer>(settings, type => IsInitializerAvailable(type) && settings?.IsInitializationEnabled(type) != false);
    }

    public static bool IsInstallerAvailable(Type type) => type.IsAssignableTo(typeof(IMoxarisInstaller));

    public static bool IsInitializerAvailable(Type type) => type.IsAssignableTo(typeof(IMoxarisInitializer));

    private static IEnumerable<T> Marked<T>(AutoResolverSettings? settings, Func<Type, bool> isWanted) =>
        from type in marked.Value
        where isWanted(type)
        select (T)(settings?.GetResolverInstance(type) ?? InstanceOf(type));

    private static Lazy<Type[]> Look() => new(() =>
    [
        // Reading marks is slow; few types need it.
        .. from type in TypeAnalyzer.AppTypes()
           where !type.IsAbstract && (IsInstallerAvailable(type) || IsInitializerAvailable(type))
           let mark = type.GetCustomAttribute<AutoResolveAttribute>()
           where mark != null
           orderby mark.Order
           select type,
    ]);

    private static object InstanceOf(Type type)
    {
        if (!instanceCache.TryGetValue(type, out var instance))
            instanceCache[type] = instance = Activator.CreateInstance(type)!;
        return instance;
    }
}

/// <summary>Where the settings of the discovery lie.</summary>
public static class ServiceManagerPathsHelper
{
    public static string EditorResourcesPath => GetOrCreateServiceManagerAssetsPath() + "/Resources";

    public static string GetOrCreateServiceManagerAssetsPath() => AssetPath.ASSETS_FOLDER_NAME + "Moxaris_ServiceManager";
}
