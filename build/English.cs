using System.Globalization;
using System.Runtime.CompilerServices;

namespace Moxaris.Build;

/// <summary>Part of every program. Dates and numbers are written as everybody reads them back, whatever language the system speaks.</summary>
internal static class English
{
    [ModuleInitializer]
    internal static void Speak() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
}
