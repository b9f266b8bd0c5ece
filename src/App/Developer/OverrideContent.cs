/*
 * Pairs a content source with a build number, which Specify needs.
 */
namespace Moxaris.Developer;

public enum OverrideContentMode { None, Prod, QA, Latest, Specify }

public sealed class OverrideContentData
{
    public OverrideContentMode mode;
    public string? buildNumber;
}
