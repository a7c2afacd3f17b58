import type { AppLang } from '../i18n/lang';

const files = import.meta.glob<{ texts: Record<string, string> }>('../i18n/texts/**/*.ts', { eager: true });
const endings: Record<AppLang, string> = { ID: '.id.ts', EN: '.en.ts', 中: '.zh.ts' };

/** What the till says in a language, by key. */
export function textsIn(lang: AppLang): Record<string, string> {
  const areas = Object.keys(files).filter((path) => path.endsWith(endings[lang]));
  return Object.assign({}, ...areas.map((path) => files[path]?.texts));
}
