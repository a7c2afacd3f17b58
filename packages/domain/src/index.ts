// The package's public names: one statement for each module, sorted by path.
export {};
