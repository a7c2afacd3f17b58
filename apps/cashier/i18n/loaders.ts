import type { Dictionary } from './dictionaries';
import type { AppLang } from './lang';

type Load = () => Promise<{ dictionary: Dictionary }>;

/** Loaded when first needed, so that whoever stays in Indonesian never pays for the others. */
export const loaders: Record<AppLang, { first?: Load; rest: Load }> = {
  ID: { rest: () => import('./dictionary.rest.id') },
  EN: { first: () => import('./dictionary.first.en'), rest: () => import('./dictionary.rest.en') },
  中: { first: () => import('./dictionary.first.zh'), rest: () => import('./dictionary.rest.zh') },
};
