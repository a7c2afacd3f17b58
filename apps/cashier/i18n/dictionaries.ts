import type { AppLang } from './lang';

export type Dictionary = Record<string, string>;

/** Types an English or Chinese area by its Indonesian one: a missing or left-over key doesn't compile. */
export type SameKeys<T> = { [K in keyof T]: string };

interface AreaModules {
  keys: () => string[];
  (name: string): { texts: Dictionary };
}

/** A new area is just its three files in `texts/`: `shift.id.ts`, `shift.en.ts`, `shift.zh.ts`. */
export function gather(areas: AreaModules): Dictionary {
  return Object.assign({}, ...areas.keys().map((name) => areas(name).texts));
}

/** Loaded when first needed, so that whoever stays in Indonesian never pays for them. */
export const loaders: Record<Exclude<AppLang, 'ID'>, () => Promise<{ dictionary: Dictionary }>> = {
  EN: () => import('./dictionary.en'),
  中: () => import('./dictionary.zh'),
};
