// Imported before all else, it has models work with two threads: four of them wait for each
// other more than they gain where other tests need the machine, too.
Object.defineProperty(navigator, "hardwareConcurrency", { value: 2 });
