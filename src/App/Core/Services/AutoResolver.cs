using System.Reflection;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.DI;

/// <summary>What automatic discovery does with one type.</summary>
public sealed class ResolverSettings
{
    public bool IsInstallerEnabled = true;
    public bool IsInitializerEnabled = true;

    /// <summary>The object to use; its class says which type the entry is about.</summary>
    public object? ResolverInstance;
}

/// <summary>Switches discovered installers and initializers off, or supplies configured ones.</summary>
public sealed class AutoResolverSettings : DataAsset
{
    public List<ResolverSettings> ResolverSettingsList = [];

    public bool IsInstallationEnabled(Type type) => Find(type)?.IsInstallerEnabled ?? true;

    public bool IsInitializationEnabled(Type type) => Find(type)?.IsInitializerEnabled ?? true;

    public object? GetResolverInstance(Type type) => Find(type)?.ResolverInstance;

    private ResolverSettings? Find(Type type) => ResolverSettingsList.Find(entry => entry.ResolverInstance?.GetType() == type);
}

/// <summary>Finds the installers and initializers that are marked to join the start-up by themselves.</summary>
public static class AutoResolver
{
    private static readonly Dictionary<Type, object> instanceCache = [];
    private static Type[]? typeCache;

    /// <summary>Used unless a start-up brings its own. Found among the built-in resources, if there are any.</summary>
    public static AutoResolverSettings? GlobalAutoResolverSettings
    {
        get => field ??= BuiltInResources.Load<AutoResolverSettings>(nameof(AutoResolverSettings));
        set;
    }

    /// <summary>Makes the next start-up look again. Instances stay.</summary>
    public static void ResetCache() => typeCache = null;

    public static IEnumerable<IMoxarisInstaller> GetAutoInstallers(AutoResolverSettings? overrideSettings = null)
    {
        var settings = overrideSettings.OrNull() ?? GlobalAutoResolverSettings.OrNull();
        return Marked<IMoxarisInstaller>(settings, settings == null ? null : settings.IsInstallationEnabled);
    }

    public static IEnumerable<IMoxarisInitializer> GetAutoInitializers(AutoResolverSettings? overrideSettings = null)
    {
        var settings = overrideSettings.OrNull() ?? GlobalAutoResolverSettings.OrNull();
        return Marked<IMoxarisInitializer>(settings, settings == null ? null : settings.IsInitializationEnabled);
    }

    private static IEnumerable<T> Marked<T>(AutoResolverSettings? settings, Func<Type, bool>? isEnabled)
    {
        typeCache ??=
        [
            .. from type in TypeAnalyzer.AppTypes()
               let mark = type.GetCustomAttribute<AutoResolveAttribute>()
               where mark != null && !type.IsAbstract
               orderby mark.Order
               select type,
        ];
        return from type in typeCache
               where type.IsAssignableTo(typeof(T)) && isEnabled?.Invoke(type) != false
               select (T)(settings?.GetResolverInstance(type) ?? InstanceOf(type));
    }

    private static object InstanceOf(Type type)
    {
        if (!instanceCache.TryGetValue(type, out var instance))
            instanceCache[type] = instance = Activator.CreateInstance(type)!;
        return instance;
    }
}
