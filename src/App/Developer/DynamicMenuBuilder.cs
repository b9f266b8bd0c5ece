/*
 * Turns the annotated members of a menu object into rows, and writes what the user changes back
 * into them. OnCreated registers a method for each kind of attribute; Build sorts the members
 * found by reflection and hands each to the method for its attribute, which copies a row template
 * and attaches a handler. Value rows end in Change, which sets the field and notifies the menu,
 * while annotated methods run through Operate, which the owner may replace. Submenus are built by
 * the same Build into pages of their own beside the main page, and Cleanup must remove them before
 * the menu is built again.
 */
using System.Collections;
using System.Reflection;
using Moxaris.Engine.Motion;

namespace Moxaris.Developer;

/// <summary>
/// Makes a page of rows out of a <see cref="MenuBase"/>: one for each member that has a <see cref="MenuAttributeBase"/>.
/// What is changed in a row is written into the member at once, and the menu says so.
/// </summary>
public sealed class DynamicMenuBuilder : Component
{
    /// <summary>
    /// NonPublic is needed because the button methods are private. Reflection doesn't return
    /// private members of a base class, so annotated ones must be declared in the menu's own type.
    /// </summary>
    private const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>The main page, and where its rows stand.</summary>
    [Authored] public Node _root = null!, _content = null!;

    [Authored] public ButtonMenuItem _button = null!;
    [Authored] public CheckboxMenuItem _checkbox = null!;
    [Authored] public OverrideContentMenuItem _overrideContentItem = null!;
    [Authored] public DropdownMenuItem _dropdown = null!;
    [Authored] public MenuItemBase _header = null!;
    [Authored] public SubmenuComponent _submenu = null!;

    /// <summary>
    /// Looked up by the exact type of the attribute: one that isn't registered in OnCreated, even
    /// if derived from a registered one, gets no row and no error.
    /// </summary>
    private readonly Dictionary<Type, Action<MenuAttributeBase, MenuBase, Node, MemberInfo>> attributeProcessingMap = [];

    /// <summary>Runs what a button stands for; whoever shows the menu may want to wait for it.</summary>
    public Action<string, Func<object?>> Operate { get; set; } = (_, operation) => operation();

    public void Build(MenuBase menu, Node? parentObject = null)
    {
        // In DeveloperMenu the numbers -2, -1 and 0 put Reload, Reset and the FPS button on top,
        // while Environment and OverrideContent share 9 and stay as declared. A member with
        // several attributes is sorted by the first and gets a row for each.
        foreach (var member in OrderMembers(menu.GetType()))
            foreach (var attribute in member.GetCustomAttributes<MenuAttributeBase>())
                if (attributeProcessingMap.TryGetValue(attribute.GetType(), out var process)) process(attribute, menu, parentObject ?? _content, member);
    }

    /// <summary>Removes all rows and pages, and shows the main page again.</summary>
    public void Cleanup()
    {
        // Works on a copy because destroying changes the children. The main page is switched on
        // again since Open hides it behind a submenu.
        foreach (var page in Node.Children.ToArray())
        {
            if (page == _root) page.IsActive = true;
            else page.Destroy();
        }
        foreach (var row in _content.Children.ToArray()) row.Destroy();
    }

    protected override void OnCreated()
    {
        On<ButtonAttribute>(AddButton);
        On<CheckboxAttribute>(AddCheckbox);
        On<DropdownAttribute>(AddDropdown);
        On<HeaderAttribute>(AddHeader);
        On<OverrideContentAttribute>(AddOverrideContent);
        On<EnumToggleGroupAttribute>(AddEnumToggles);
        On<StringToggleGroupAttribute>(AddStringToggles);
        On<AppStateToggleGroupAttribute>(AddAppStateToggles);
        On<SubmenuAttribute>(AddSubmenu);

        void On<T>(Action<T, MenuBase, Node, MemberInfo> add) where T : MenuAttributeBase =>
            attributeProcessingMap[typeof(T)] = (attribute, menu, parent, member) => add((T)attribute, menu, parent, member);
    }

    // Of the same order, fields come before methods, and each of them as they are declared.
    private static IEnumerable<MemberInfo> OrderMembers(Type menu) =>
        from member in menu.GetFields(Members).Concat<MemberInfo>(menu.GetMethods(Members))
        let first = member.GetCustomAttributes<MenuAttributeBase>().FirstOrDefault()
        where first != null
        orderby first.OrderNumber
        select member;

    private void AddButton(ButtonAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        // A member that doesn't fit its attribute is logged and left out; the rest of the menu is
        // still built. The other Add methods for attributes do likewise.
        if (member is not MethodInfo method || method.GetParameters().Length > 0)
        {
            CrashReporter.LogError("Error: owner is not a method or incorrect parameters count!");
            return;
        }
        // DoNotWrapExceptions lets a MenuException arrive as itself. Wrapped by reflection, it
        // would no longer be recognised and its message would be lost.
        AddButton(parent, attribute.Description, attribute.Label, member.Name, 
            () => Operate(member.Name, () => method.Invoke(menu, BindingFlags.DoNotWrapExceptions, null, null, null)));
    }

    private void AddCheckbox(CheckboxAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        if (member is not FieldInfo field || field.GetValue(menu) is not bool isOn)
        {
            CrashReporter.LogError("Error: owner is not bool!");
            return;
        }
        AddToggle(parent, attribute.Label, member.Name, isOn, attribute.IsButton, attribute.ButtonSetText, attribute.ButtonResetText)
            .ToggleValueChanged += value => Change(menu, field, value, attribute.RestartsAppWhenChangeValue);
    }

    private void AddDropdown(DropdownAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        if (member is not FieldInfo { FieldType.IsEnum: true } field)
        {
            CrashReporter.LogError("Error: owner is not an Enum!");
            return;
        }
        var row = Add(_dropdown, parent, attribute.Label, member.Name);
        row.SetDropdownValues(Enum.GetNames(field.FieldType));
        // Row index and enum number are taken as the same, here and in the handler:
        // HapticsProfile.Disabled is 1 and stands in the second row. The enum must count from 0
        // without gaps.
        row.SetSelectedItemIndex(Convert.ToInt32(field.GetValue(menu)));
        // Attached only after the row is filled, so that filling it can't pass for a change by the
        // user.
        row.DropdownValueChanged += index => Change(menu, field, Enum.ToObject(field.FieldType, index), attribute.RestartsAppWhenChangeValue);
    }

    private void AddHeader(HeaderAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        if (member is FieldInfo field && field.GetValue(menu) is string text) Add(_header, parent, text, member.Name);
        else CrashReporter.LogError("Error: owner is not a string!");
    }

    private void AddOverrideContent(OverrideContentAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        if (member is not FieldInfo field || field.GetValue(menu) is not OverrideContentData data)
        {
            CrashReporter.LogError("Error: owner is not tuple (Enum, string)!");
            return;
        }
        var row = Add(_overrideContentItem, parent, attribute.Label, member.Name);
        row.SetDropdownValues(Enum.GetNames<OverrideContentMode>());
        row.SetSelectedItemIndex((int)data.mode);
        row.InputFieldActive = data.mode == OverrideContentMode.Specify;
        row.InputField = data.buildNumber ?? "";
        row.DropdownValueChanged += index =>
        {
            data.mode = (OverrideContentMode)index;
            // The number is still to come.
            Change(menu, field, data, attribute.RestartsAppWhenChangeValue && data.mode != OverrideContentMode.Specify);
        };
        // Here comes the restart that choosing Specify held back: the app begins anew once there
        // is a text. Both handlers write the same data, so mode and number stay together.
        row.OnTextChanged += text =>
        {
            data.buildNumber = text;
            Change(menu, field, data, attribute.RestartsAppWhenChangeValue);
        };
    }

    private void AddEnumToggles(EnumToggleGroupAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        Add(_header, parent, attribute.Label, member.Name);
        // The field's type is only known at run time, so the key type is read from the generic
        // arguments; the first must be an enum.
        if (member is not FieldInfo field || field.GetValue(menu) is not IDictionary values
            || values.GetType().GetGenericArguments() is not [{ IsEnum: true } keys, ..])
        {
            CrashReporter.LogError("Error: owner is not a Dictionary<Enum, bool>!");
            return;
        }
        // An enum with two names for one value gives two rows with equal keys, which AddToggles
        // keeps alike.
        AddToggles(attribute, menu, parent, field, values, Enum.GetNames(keys).Select(name => (name, name, Enum.Parse(keys, name, ignoreCase: true))));
    }

    private void AddStringToggles(StringToggleGroupAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        Add(_header, parent, attribute.Label, member.Name);
        if (member is not FieldInfo field || field.GetValue(menu) is not IDictionary<string, bool> values
            || attribute is not { Values: { } all, Labels: { } labels })
        {
            CrashReporter.LogError("Error: owner is not a Dictionary<string, bool>!");
            return;
        }
        // Pairs by position and stops at the shorter list, so values and labels must come in the
        // same order and number.
        AddToggles(attribute, menu, parent, field, (IDictionary)values, all.Zip(labels, (value, label) => (value, label, (object)value)));
    }

    private void AddAppStateToggles(AppStateToggleGroupAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        // Missing or empty states are normal here, hence neither a header nor an error.
        if (member is not FieldInfo field || field.GetValue(menu) is not IDictionary<string, bool> { Count: > 0 } values) return;
        Add(_header, parent, attribute.Label, member.Name);
        AddToggles(attribute, menu, parent, field, (IDictionary)values, values.Keys.ToArray().Select(key => (key, key, (object)key)));
    }

    /// <summary>
    /// Shared by the three kinds of toggle group. Choices gather in chosen and reach the dictionary
    /// through Apply, at once or when the confirmation button is pressed.
    /// </summary>
    private void AddToggles(
        ToggleGroupAttribute group, MenuBase menu, Node parent, FieldInfo field,
        IDictionary values, IEnumerable<(string Name, string Label, object Key)> entries)
    {
        // Names are compared exactly: a blank after a comma would count as part of the name.
        var ignored = group.ValuesToIgnore.Split(',');
        // What waits for its confirmation isn't part of the menu yet: it would be saved with the next change of something else.
        var chosen = new Dictionary<object, bool>();
        var rows = new List<(object Key, CheckboxMenuItem Row)>();
        foreach (var (name, label, key) in entries.Where(entry => !ignored.Contains(entry.Name)))
        {
            // For a missing key this indexer gives null instead of throwing, so a flag that a
            // stored menu doesn't know starts as off.
            var row = AddToggle(parent, label, name, values[key] is true, group.IsButtonToggleGroup, group.ButtonSetText, group.ButtonResetText);
            rows.Add((key, row));
            row.ToggleValueChanged += isOn =>
            {
                chosen[key] = isOn;
                // Two names may stand for one value.
                foreach (var (_, twin) in rows.Where(other => other.Key.Equals(key))) twin.IsOn = isOn;
                if (!group.HasConfirmationButton) Apply(group.RestartsAppWhenChangeValue);
            };
        }
        if (group.HasConfirmationButton) AddButton(parent, "Apply Changes", "Apply", "Apply", () =>
        {
            // Listeners run within Apply and may have reset the values, as is done for app states.
            // The rows are therefore set from the dictionary, not from what was chosen.
            Apply(group.ConfirmationButtonRestartsTheApp);
            // Some choices hold for this one time. They must be made again if it fails.
            foreach (var (key, row) in rows) row.IsOn = values[key] is true;
            // Drops whatever setting the rows may have entered as new choices.
            chosen.Clear();
        });

        void Apply(bool restarts)
        {
            foreach (var (key, isOn) in chosen) values[key] = isOn;
            chosen.Clear();
            // One notice for the whole group: five changed toggles lead to one save and not to
            // five.
            Change(menu, field, values, restarts);
        }
    }

    private void AddSubmenu(SubmenuAttribute attribute, MenuBase menu, Node parent, MemberInfo member)
    {
        if (member is not FieldInfo field || field.GetValue(menu) is not Submenu submenu)
        {
            CrashReporter.LogError("Error: owner is not a Submenu!");
            return;
        }
        // The page becomes a child of the builder's node, beside the main page, where Cleanup
        // finds it.
        var page = _submenu.Node.Copy(Node, name: "Submenu").Get<SubmenuComponent>()!;
        page.Node.IsActive = true;
        submenu.Parent = menu;
        (page.Submenu, page.Parent, page.Title.Content) = (submenu, _root, attribute.Label);
        Build(submenu, page.Content);
        // Counted after Build. With both dictionaries of AppStateSubmenu null no row is made, and
        // the page says that it is empty.
        page.NothingHere.IsActive = page.Content.Children.Count == 0;
        page.Node.IsActive = false;
        AddButton(parent, attribute.Label, "Open", member.Name, () => Open(page));
    }

    private void Open(SubmenuComponent page)
    {
        page.Node.IsActive = true;
        var rect = page.Node.Rect!;
        // Starts one page width to the right, for example at 400 for a width of 400, and slides to
        // 0.
        rect.AnchoredPosition = new(rect.Rect.Size.X, 0);
        // The main page stays visible until the slide is over. If the submenu was closed
        // meanwhile, it stays on.
        rect.TweenAnchoredX(0, StyleSheet.Quick).OnCompleted(() => _root.IsActive = !page.Node.IsActive);
    }

    private void AddButton(Node parent, string label, string buttonText, string name, Action pressed)
    {
        var row = Add(_button, parent, label, name);
        row.ButtonText = buttonText;
        row.ButtonPressed += pressed;
    }

    private CheckboxMenuItem AddToggle(Node parent, string label, string name, bool isOn, bool isButton, string setText, string resetText)
    {
        var row = Add(_checkbox, parent, label, name);
        (row.ButtonSetText, row.ButtonResetText) = (setText, resetText);
        (row.IsOn, row.IsButtonSet, row.IsButtonToggle) = (isOn, isOn, isButton);
        return row;
    }

    private static T Add<T>(T template, Node parent, string label, string name) where T : MenuItemBase
    {
        var row = template.Node.Copy(parent, name: name).Get<T>()!;
        row.Node.IsActive = true;
        row.Label = label;
        return row;
    }

    /// <summary>
    /// The order matters: listeners read the new value from the menu, and may take the restart
    /// back, as the cloud-save case does. Each change sets RequiresRestart anew, so an earlier one
    /// doesn't linger.
    /// </summary>
    private static void Change(MenuBase menu, FieldInfo field, object value, bool restarts)
    {
        field.SetValue(menu, value);
        menu.RequiresRestart = restarts;
        menu.NotifyStateChanged(field.Name);
    }
}
