Console.WriteLine("cook");
