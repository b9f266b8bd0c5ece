using Moxaris.Engine.Text;

namespace Moxaris.Accounts;

/// <summary>Asks the user for what a start-up login needs.</summary>
public abstract class UserLoginInterface : Component
{
    public abstract Task<string> GetPhoneNumberAsync();

    public abstract Task<string> GetSmsCodeAsync();

    /// <summary>Nothing more will be asked.</summary>
    public abstract void Finish();
}

/// <summary>Asks with one field, whose text is sent by the button or the keyboard.</summary>
public sealed class SimpleUserLoginInterface : UserLoginInterface
{
    [Authored] public Text status = null!;
    [Authored] public InputField inputField = null!;
    [Authored] public Text inputFieldPlaceholder = null!;
    [Authored] public Button submitButton = null!;

    public override Task<string> GetPhoneNumberAsync() => AskAsync("Enter phone number", "Phone number");

    public override Task<string> GetSmsCodeAsync() => AskAsync("Enter SMS code", "Confirmation code");

    public override void Finish() => Node.Destroy();

    private async Task<string> AskAsync(string question, string hint)
    {
        Node.IsActive = true;
        (status.Content, inputField.Value, inputFieldPlaceholder.Content) = (question, "", hint);
        ShowInput(true);
        await WaitForSubmitAsync();
        status.Content = "...";
        ShowInput(false);
        return inputField.Value;
    }

    private async Task WaitForSubmitAsync()
    {
        var submitted = new Completion();
        void Press() => submitted.TrySetResult();
        void Submit(string text) => submitted.TrySetResult();
        submitButton.Clicked.Add(Press);
        inputField.Submitted.Add(Submit);
        await submitted;
        submitButton.Clicked.Remove(Press);
        inputField.Submitted.Remove(Submit);
    }

    private void ShowInput(bool isShown) => inputField.Node.IsActive = submitButton.Node.IsActive = isShown;
}

/// <summary>Answers for a test account, without anybody.</summary>
public sealed class TestingAccountLoginInterface : UserLoginInterface
{
    [Authored] public string phoneNumber = "";
    [Authored] public string SmsCode = "";

    public override Task<string> GetPhoneNumberAsync() => Task.FromResult(phoneNumber);

    public override Task<string> GetSmsCodeAsync() => Task.FromResult(SmsCode);

    public override void Finish() { }
}
