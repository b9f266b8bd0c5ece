/*
 * Names the host of each outside service once, as constants for code that needs a single one and
 * as a list for code that needs them all.
 */
namespace Moxaris.LocalServices.Http;

/// <summary>The outside services' host names. Addresses in answers are written with these, never with the port.</summary>
internal static class HostNames
{
    public const string Identity = "identity.us-west-2.moxaris.test";
    public const string Main = "api.moxaris.test";
    public const string Social = "social.moxaris.test";
    public const string Upload = "upload.moxaris.test";
    public const string Media = "media.moxaris.test";
    public const string Delivery = "cdn.moxaris.test";
    public const string Tables = "tables.moxaris.test";
    public const string Experiments = "config.moxaris.test";
    public const string Graph = "graph.moxaris.test";
    public const string Search = "search.moxaris.test";
    public const string Helpdesk = "help.moxaris.test";
    public const string Agreements = "agreements.moxaris.test";
    public const string Pages = "www.moxaris.test";
    public const string Check = "check.moxaris.test";
    public const string Sheets = "sheets.moxaris.test";
    public const string DeveloperKit = "kit.moxaris.test";
    /// <summary>
    /// Faults.Take leaves this host out, so a fault that hits any request can't shut tests out from
    /// the hooks that clear it.
    /// </summary>
    public const string Hooks = "hooks.moxaris.test";

    /// <summary>
    /// Repeats the constants by hand. A new host has to be added here too, or whoever goes through
    /// the list misses it.
    /// </summary>
    public static readonly string[] All =
    [
        Identity, Main, Social, Upload, Media, Delivery, Tables, Experiments,
        Graph, Search, Helpdesk, Agreements, Pages, Check, Sheets, DeveloperKit, Hooks,
    ];
}
