import { interpolateTableAware } from '@meradin/domain/text/tableTitle';
import { Platform } from 'react-native';
import { LANG_KEY, SIGNED_IN_MARKER_KEYS } from '../api/storage/keys';
import { createStore } from '../platform/createStore';
import { secureStore } from '../platform/storage/secureStore';
import { type Dictionary, loaders } from './dictionaries';
import { dictionary as indonesian } from './dictionary.id';
import { type AppLang, decideStartLang, deviceLocaleTag } from './lang';

export type TextParams = Record<string, string | number>;
export type Translate = (key: string, params?: TextParams) => string;

/** The words of the active kind of business, by language and key. */
export type CopyOverlay = Partial<Record<AppLang, Dictionary>>;

export const dictionaries = createStore<Partial<Record<AppLang, Dictionary>>>({ ID: indonesian });
const loading: Partial<Record<AppLang, Promise<void>>> = {};

/** None until the start decision or the person's choice, whichever comes first. */
const current = createStore<AppLang | null>(null);
export const copyOverlay = createStore<CopyOverlay | null>(null);
export const setCopyOverlay = (overlay: CopyOverlay | null) => copyOverlay.set(overlay);

export const currentLang = current.get;
export const subscribeLang = current.subscribe;
export const isLangLoaded = (lang: AppLang) => dictionaries.get()[lang] !== undefined;

export function ensureLangLoaded(lang: AppLang): Promise<void> {
  if (lang === 'ID' || isLangLoaded(lang)) return Promise.resolve();
  loading[lang] ??= loaders[lang]()
    .then(({ dictionary }) => dictionaries.set((all) => ({ ...all, [lang]: dictionary })))
    .finally(() => {
      delete loading[lang];
    });
  return loading[lang];
}

/**
 * The key itself comes back when no language has a text: callers test for that.
 * A text that another language lacks is given in Indonesian, so that a receipt never prints a key.
 */
export function translate(key: string, lang: AppLang, params?: TextParams): string {
  const template = copyOverlay.get()?.[lang]?.[key] || dictionaries.get()[lang]?.[key] || indonesian[key];
  if (template === undefined) return key;
  if (!params) return template;
  // "Meja {code}" of the table "Meja 4" says the word once.
  if (params['code'] !== undefined) return interpolateTableAware(template, params);
  return template.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(params, name) ? String(params[name]) : placeholder,
  );
}

export async function resolveStartLang(): Promise<AppLang> {
  const [saved, signedInBefore] = await Promise.all([
    secureStore.get(LANG_KEY).catch(() => null),
    Promise.all(SIGNED_IN_MARKER_KEYS.map((key) => secureStore.get(key).catch(() => null))).then((records) =>
      records.some(Boolean),
    ),
  ]);
  const start = decideStartLang({
    saved,
    signedInBefore,
    platform: Platform.OS,
    deviceLocale: () =>
      deviceLocaleTag({
        platform: Platform.OS,
        languages: globalThis.navigator?.languages,
        language: globalThis.navigator?.language,
        intlLocale: () => new Intl.DateTimeFormat().resolvedOptions().locale,
      }),
  });
  const chosen = current.get();
  if (chosen) return chosen;
  if (start.save) void secureStore.set(LANG_KEY, start.lang).catch(() => undefined);
  await ensureLangLoaded(start.lang).catch(() => undefined);
  // A choice made while the dictionary loaded wins.
  current.set((now) => now ?? start.lang);
  return current.get() ?? start.lang;
}

export async function getCurrentLangAsync(): Promise<AppLang> {
  return current.get() ?? (await resolveStartLang());
}

export function chooseLang(lang: AppLang): void {
  void secureStore.set(LANG_KEY, lang).catch(() => undefined);
  current.set(lang);
}
