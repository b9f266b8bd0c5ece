/*
 * Checks the order in which FeatureManager asks its sources: a runtime override first, then the
 * gate of the testing service, then the default in the config. Gates plays the service with one
 * fixed answer, or fails when that answer is null. Reports, inherited from AppTest, shows whether
 * such a failure was passed on.
 */
namespace Moxaris.App.Tests.Core;

public class FeatureManagerTests : AppTest
{
    private sealed class Gates(bool? answer) : IABTestingService
    {
        public bool CheckFeatureFlag(string flagId) => answer ?? throw new InvalidOperationException("no values");

        public T GetFromConfig<T>(string configName, string key, T defaultValue) => defaultValue;

        public T GetObjectFromConfig<T>(string configName, string key) => throw new KeyNotFoundException();

        public void GetAllKeysFromConfig(string configName, List<string> keys) { }

        public Task<bool> SetUser(string userId) => Task.FromResult(true);
    }

    [Theory]
    // The override of the developer menu, the flag, what the gate says (null fails), the local default, the answer.
    [InlineData(true, "flag", false, false, true)]
    [InlineData(true, "bypass_auth", false, false, true)]
    [InlineData(null, "bypass_auth", true, true, false)]
    [InlineData(null, "flag", true, false, true)]
    [InlineData(null, "flag", false, true, false)]
    [InlineData(null, "flag", null, true, true)]
    [InlineData(null, "flag", null, false, false)]
    [InlineData(null, "", true, true, false)]
    public void The_first_source_that_knows_decides(bool? runtime, string flag, bool? gate, bool local, bool expected)
    {
        var config = new FeatureConfig { features = [new() { featureFlag = new() { featureFlag = flag }, enabled = local }] };
        var manager = new FeatureManager(config, new Gates(gate));
        // The override is static, not part of the manager, and is handed over as a function. Rows
        // with null set none: for bypass_auth the answer is then false, though gate and default
        // both say true.
        if (runtime is { } value) FeatureManager.SetFeatureFlagOverride(flag, () => value);

        Assert.Equal(expected, manager.IsFeatureEnabled(flag));
        // Asking twice shows that the answer stays the same and that a failing gate is reported
        // once, not per question.
        Assert.Equal(expected, manager.IsFeatureEnabled(flag));

        Assert.Equal(gate == null ? ["exception no values"] : [], Reports);
    }

    [Fact]
    public void Of_flags_that_share_a_name_or_a_text_the_later_holds()
    {
        Assert.Equal(38, FeatureFlagsHelper.AllFlagValues.Count);
        Assert.Equal("none", FeatureFlagsHelper.AllFlagValues[0]);
        Assert.Equal("deeplink_service", FeatureFlagsHelper.GetFlagValue("DeepLinkService"));
        Assert.Equal("LoadDynamicContent", FeatureFlagsHelper.GetFlagKeyFromValue("tavrel_dynamic_content"));
    }
}
