export type Dictionary = Record<string, string>;

/** Types an English or Chinese area by its Indonesian one: a missing or left-over key doesn't compile. */
export type SameKeys<T> = { [K in keyof T]: string };

interface AreaModules {
  keys: () => string[];
  (name: string): { texts: Dictionary };
}

/**
 * A new area is just its three files in `texts/`: `shift.id.ts`, `shift.en.ts`, `shift.zh.ts`. What the program says
 * before its screens for work have come stands in `shift.first.id.ts` and so on, and is in the first download.
 */
export function gather(areas: AreaModules): Dictionary {
  return Object.assign({}, ...areas.keys().map((name) => areas(name).texts));
}
