export function filesLoadedWith(base: string, entry: string): Set<string>;
