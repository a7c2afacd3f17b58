export function filesLoadedWith(base: string, entry: string): Set<string>;

export interface Import {
  name: string;
  names: string[];
  atStart: boolean;
  targets: string[];
}

export function importsOf(base: string, file: string): { text: string; imports: Import[] };
