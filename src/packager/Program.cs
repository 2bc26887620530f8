using Lanternloft.Packager;

if (args is not [var app])
{
    Console.Error.WriteLine("Usage: Lanternloft.Packager APP, which is the folder of an app for macOS.");
    return 2;
}
AppSeal.Close(app);
return 0;
