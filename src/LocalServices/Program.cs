// Runs the services until stopped and returns their exit code.
return await Moxaris.LocalServices.Server.RunAsync(args);
