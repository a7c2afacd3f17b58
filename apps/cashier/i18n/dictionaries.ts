import type { AppLang } from './lang';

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

type Load = () => Promise<{ dictionary: Dictionary }>;

/** Loaded when first needed, so that whoever stays in Indonesian never pays for the others. */
export const loaders: Record<AppLang, { first?: Load; rest: Load }> = {
  ID: { rest: () => import('./dictionary.rest.id') },
  EN: { first: () => import('./dictionary.first.en'), rest: () => import('./dictionary.rest.en') },
  中: { first: () => import('./dictionary.first.zh'), rest: () => import('./dictionary.rest.zh') },
};
