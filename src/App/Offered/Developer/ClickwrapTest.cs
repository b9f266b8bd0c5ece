/*
 * Gives each request of the agreements service a method without parameters, for trying it out by
 * hand. Each one starts its request and hands the task to Call, which logs a name and does not
 * wait, so no answer is shown here.
 */
using Moxaris.Apps;
using Moxaris.Clickwrap;

namespace Moxaris.Developer.Tools;

/// <summary>Calls the agreements service for somebody who doesn't exist.</summary>
public sealed class ClickwrapTest : Component
{
    private const string userId = "testUserId";

    /// <summary>
    /// Looked up at each call, so the scene context has to be there by then.
    /// </summary>
    private static IClickwrapService Agreements => MoxarisSceneContext.Context.ClickwrapService;

    public void ContractRetrieveAccepted() => Call("ContractRetrieve", Agreements.RetrieveAccepted(userId));

    public void ContractRetrieveVersions() => Call("ContractRetrieve", Agreements.RetrieveVersionsSigned(userId));

    public void ContractView() => Call("ContractView", Agreements.Event(userId, ContractEvent.displayed, Contract.TermsOfService));

    public void ContractAgreeToS() => Call("ContractAgree TOS", Agreements.Event(userId, ContractEvent.agreed, Contract.TermsOfService));

    public void ContractAgreePP() => Call("ContractAgree PP", Agreements.Event(userId, ContractEvent.agreed, Contract.PrivacyPolicy));

    public void ContractAgreeAll() => Call("ContractAgree ALL", Agreements.ConfirmAgreementsForUser(userId));

    /// <summary>
    /// The task is an argument, so the request has already been started when its name is logged.
    /// </summary>
    private static void Call(string name, Task call)
    {
        Log.Info(name);
        call.Forget();
    }
}
