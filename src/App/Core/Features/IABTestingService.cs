namespace Moxaris.Core;

/// <summary>Remote switches and remote configuration.</summary>
public interface IABTestingService
{
    /// <summary>Whether the gate is open. Fails when the service never got its values.</summary>
    bool CheckFeatureFlag(string flagId);

    T GetFromConfig<T>(string configName, string key, T defaultValue);

    /// <summary>The JSON value under the key; fails when there is none.</summary>
    T GetObjectFromConfig<T>(string configName, string key);

    /// <summary>Appends the configuration's keys to the list.</summary>
    void GetAllKeysFromConfig(string configName, List<string> keys);

    Task<bool> SetUser(string userId);
}

/// <inheritdoc/>
public interface IABTestingService<in TModel> : IABTestingService
{
    Task<bool> Initialize(TModel configurationModel);
}
