Console.WriteLine("Verdanth");
