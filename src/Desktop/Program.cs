if (args is ["services", .. var options]) return await Moxaris.LocalServices.Server.RunAsync(options);

Console.Error.WriteLine("Nothing to run yet.");
return 1;
