using Moxaris.Accounts;
using Moxaris.Apps;

namespace Moxaris.Screens;

/// <summary>Who is signing in. All screens of the sign-in share it.</summary>
public sealed class UserAccountModel(MoxarisContext context)
{
    public MoxarisContext Context => context;

    /// <summary>In international form.</summary>
    public string? UserPhoneNumber { get; private set; }

    /// <summary>As the field showed it.</summary>
    public string? FormattedPhoneNumber { get; private set; }

    /// <summary>Empty when the account has none.</summary>
    public string? Email { get; private set; }

    /// <summary>What the code is confirmed against.</summary>
    public CustomAuth.ConfirmationRequiredChallenge? ConfirmationChallenge { get; private set; }

    public void SetUserPhone(string? phone)
    {
        UserPhoneNumber = phone;
        context.EventBus.Fire(EventTypes.SignInPhoneNumberUpdate, phone);
    }

    public void SetFormattedPhone(string? text)
    {
        FormattedPhoneNumber = text;
        context.EventBus.Fire(EventTypes.SignInSetFormattedPhone, text);
    }

    public void SetConfirmationChallenge(CustomAuth.ConfirmationRequiredChallenge? challenge)
    {
        ConfirmationChallenge = challenge;
        context.EventBus.Fire(EventTypes.SignInSetConfirmationChallenge, challenge);
    }

    public void SetEmail(string? email) => Email = email;
}
