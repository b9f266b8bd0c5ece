using System.ComponentModel.DataAnnotations;
using System.Dynamic;
using System.Reflection;

namespace Moxaris.Api.Graph;

public static class InputObjects
{
    /// <summary>The members of an input that have a value, and those that the back end can't do without, in their order.</summary>
    public static ExpandoObject GetInputObject(this object input)
    {
        var members = new ExpandoObject();
        foreach (var field in input.GetType().GetFields().OrderBy(field => field.MetadataToken))
            if (field.GetValue(input) is var value && (value != null || field.IsDefined(typeof(RequiredAttribute))))
                members.TryAdd(field.Name, value);
        return members;
    }
}
