import { interpolateTableAware } from '@meradin/domain/text/tableTitle';
import { Platform } from 'react-native';
import { LANG_KEY, SIGNED_IN_MARKER_KEYS } from '../api/storage/keys';
import { createStore } from '../platform/createStore';
import { secureStore } from '../platform/storage/secureStore';
import { countForms } from './countForms';
import type { Dictionary } from './dictionaries';
import { dictionary as firstIndonesian } from './dictionary.first.id';
import { type AppLang, type AppLocale, decideStartLang, deviceLocaleTag, langToLocale } from './lang';
import { loaders } from './loaders';

export type TextParams = Record<string, string | number>;
export type Translate = (key: string, params?: TextParams) => string;

/** The words of the active kind of business, by language and key. */
export type CopyOverlay = Partial<Record<AppLang, Dictionary>>;

export const dictionaries = createStore<Partial<Record<AppLang, Dictionary>>>(
  { ID: firstIndonesian },
  'device',
);

/** None until the start decision or the person's choice, whichever comes first. */
const current = createStore<AppLang | null>(null, 'device');
export const copyOverlay = createStore<CopyOverlay | null>(null, 'device');
export const setCopyOverlay = (overlay: CopyOverlay | null) => copyOverlay.set(overlay);

export const currentLang = current.get;
export const currentLocale = (): AppLocale => langToLocale(currentLang() ?? 'ID');
export const subscribeLang = current.subscribe;

const loading = new Map<string, Promise<void>>();
const whole = new Set<AppLang>();
export const isLangLoaded = (lang: AppLang) => whole.has(lang);

function loadPart(lang: AppLang, part: 'first' | 'rest'): Promise<void> {
  const name = `${lang} ${part}`;
  const begun = loading.get(name);
  if (begun) return begun;
  const load = async () => {
    const texts = await loaders[lang][part]?.();
    if (texts) dictionaries.set((all) => ({ ...all, [lang]: { ...all[lang], ...texts.dictionary } }));
  };
  const loads = load();
  loading.set(name, loads);
  // What fails is tried again when it is next asked for.
  loads.catch(() => loading.delete(name));
  return loads;
}

export async function ensureLangLoaded(lang: AppLang): Promise<void> {
  if (whole.has(lang)) return;
  await Promise.all([loadPart(lang, 'first'), loadPart(lang, 'rest')]);
  whole.add(lang);
}

/** For the screens that come after the first ones. A text that the person's language lacks is given in Indonesian. */
export async function loadTexts(): Promise<void> {
  const own = getCurrentLangAsync().then(ensureLangLoaded);
  await Promise.all([ensureLangLoaded('ID'), own.catch(() => undefined)]);
}

/**
 * The key itself comes back when no language has a text: callers test for that.
 * A text that another language lacks is given in Indonesian, so that a receipt never prints a key.
 */
export function translate(key: string, lang: AppLang, params?: TextParams): string {
  const text =
    copyOverlay.get()?.[lang]?.[key] || dictionaries.get()[lang]?.[key] || dictionaries.get().ID?.[key];
  if (text === undefined) return key;
  if (!params) return text;
  const template = countForms(text, params);
  // "Meja {code}" of the table "Meja 4" says the word once.
  if (params['code'] !== undefined) return interpolateTableAware(template, params);
  const filled = template.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(params, name) ? fromTheLeft(String(params[name])) : placeholder,
  );
  return filled.startsWith(ISOLATE) ? FROM_LEFT + filled : filled;
}

const FROM_LEFT = '\u200e';
const ISOLATE = '\u2068';
const RTL = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/;
/** An Arabic name turns neither the sentence around it nor the number beside it. */
const fromTheLeft = (value: string): string => (RTL.test(value) ? `${ISOLATE}${value}\u2069` : value);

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
  await loadPart(start.lang, 'first').catch(() => undefined);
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
