using System.Reflection;

namespace Moxaris.Developer;

/// <summary>Gives a member of a <see cref="MenuBase"/> its row. Lower orders come first.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract class MenuAttributeBase(string Label, int Order, bool Restarts = false) : Attribute
{
    public string Label { get; } = Label;

    public int OrderNumber { get; } = Order;

    public bool RestartsAppWhenChangeValue { get; } = Restarts;
}

/// <summary>A button that runs the method, with a description beside it.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ButtonAttribute(string Label, string Description, int Order) : MenuAttributeBase(Label, Order)
{
    public string Description { get; } = Description;
}

/// <summary>A switch, or a button whose text says what the next press does.</summary>
public class CheckboxAttribute(
    string Label, int Order, bool IsButtonToggle = false, string ButtonSetText = "", string ButtonResetText = "", bool ReloadSceneWhenChanged = false)
    : MenuAttributeBase(Label, Order, ReloadSceneWhenChanged)
{
    public bool IsButton { get; } = IsButtonToggle;

    public string ButtonSetText { get; } = ButtonSetText;

    public string ButtonResetText { get; } = ButtonResetText;
}

/// <summary>One of the names of an enumeration.</summary>
public sealed class DropdownAttribute(string Label, int Order, bool ReloadSceneWhenChanged = false) : MenuAttributeBase(Label, Order, ReloadSceneWhenChanged);

/// <summary>Where the content comes from, see <see cref="OverrideContentData"/>.</summary>
public class OverrideContentAttribute(string Label, int Order, bool ReloadSceneWhenChanged = false) : MenuAttributeBase(Label, Order, ReloadSceneWhenChanged);

/// <summary>The member's text, over the rows that follow.</summary>
public sealed class HeaderAttribute(int Order) : MenuAttributeBase("", Order);

/// <summary>Leads to another page.</summary>
public class SubmenuAttribute(string Label, int Order) : MenuAttributeBase(Label, Order);

/// <summary>Switches under a header, for a dictionary of them. With a confirmation button they only count once it is pressed.</summary>
public abstract class ToggleGroupAttribute(
    string label, int order, bool isButtonToggleGroup, bool valuesRestartsTheApp, bool hasConfirmationButton, bool confirmationButtonRestartsTheApp,
    string buttonSetText, string buttonResetText, string valuesToIgnore) : MenuAttributeBase(label, order, valuesRestartsTheApp)
{
    public bool IsButtonToggleGroup { get; } = isButtonToggleGroup;

    public bool HasConfirmationButton { get; } = hasConfirmationButton;

    public bool ConfirmationButtonRestartsTheApp { get; } = confirmationButtonRestartsTheApp;

    public string ButtonSetText { get; } = buttonSetText;

    public string ButtonResetText { get; } = buttonResetText;

    /// <summary>Separated by commas, without spaces.</summary>
    public string ValuesToIgnore { get; } = valuesToIgnore;
}

/// <summary>A switch for each name of the enumeration that the dictionary goes by.</summary>
public class EnumToggleGroupAttribute(
    string label, int order, bool isButtonToggleGroup = false, bool valuesRestartsTheApp = false, bool hasConfirmationButton = false,
    bool confirmationButtonRestartsTheApp = false, string buttonSetText = "", string buttonResetText = "", string valuesToIgnore = "")
    : ToggleGroupAttribute(label, order, isButtonToggleGroup, valuesRestartsTheApp, hasConfirmationButton, confirmationButtonRestartsTheApp,
        buttonSetText, buttonResetText, valuesToIgnore);

/// <summary>A switch for each text of a list that a static member of another class has. Labels without a member are the values.</summary>
public class StringToggleGroupAttribute(
    string label, Type? sourceType, string valuesMemberName, string? labelsMemberName, int order, bool isButtonToggleGroup = false,
    bool valuesRestartsTheApp = false, bool hasConfirmationButton = false, bool confirmationButtonRestartsTheApp = false,
    string buttonSetText = "", string buttonResetText = "", string valuesToIgnore = "")
    : ToggleGroupAttribute(label, order, isButtonToggleGroup, valuesRestartsTheApp, hasConfirmationButton, confirmationButtonRestartsTheApp,
        buttonSetText, buttonResetText, valuesToIgnore)
{
    public IReadOnlyList<string>? Values { get; } = Read(sourceType, valuesMemberName);

    public IReadOnlyList<string>? Labels { get; } = Read(sourceType, labelsMemberName) ?? Read(sourceType, valuesMemberName);

    private static string[]? Read(Type? source, string? member)
    {
        const BindingFlags Static = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var value = (string.IsNullOrEmpty(member) ? null : source?.GetMember(member, Static).FirstOrDefault()) switch
        {
            PropertyInfo property => property.GetValue(null),
            MethodInfo method => method.Invoke(null, null),
            FieldInfo field => field.GetValue(null),
            _ => null,
        };
        return value is IEnumerable<string> texts ? [.. texts] : null;
    }
}

/// <summary>A switch for each entry of the dictionary; nothing at all while it is empty.</summary>
public class AppStateToggleGroupAttribute(
    string Label, int Order, bool IsButtonToggleGroup = false, bool ValuesRestartsTheApp = false, bool HasConfirmationButton = false,
    bool ConfirmationButtonRestartsTheApp = false, string ButtonSetText = "", string ButtonResetText = "")
    : ToggleGroupAttribute(Label, Order, IsButtonToggleGroup, ValuesRestartsTheApp, HasConfirmationButton, ConfirmationButtonRestartsTheApp,
        ButtonSetText, ButtonResetText, "");
