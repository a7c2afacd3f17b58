/*
 * Runs the provider with real dictionaries and storage, through a small screen that shows one text
 * and a button per language. The chosen language and the dictionaries live in modules, so these
 * are loaded anew before each test and imported inside it. Within one test those imports share the
 * same instances, which lets a test replace a loader that the provider then uses.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LANG_KEY } from '../api/storage/keys';
import { secureStore } from '../platform/storage/secureStore';
// Compiled here once, since the first start would take too long for its test.
import './I18nProvider';
import './dictionary.rest.zh';
import { LANG_ORDER } from './lang';

beforeEach(async () => {
  vi.resetModules();
  // Otherwise the language saved by the test before would decide how this one starts.
  await secureStore.delete(LANG_KEY);
});

// The library that draws was loaded anew, too: its own cleaning knows nothing of these screens.
afterEach(cleanup);

/**
 * Takes the module as a prop: hooks from another instance would read another context, find no
 * provider there and throw.
 */
function Screen({ i18n }: { i18n: typeof import('./I18nProvider') }) {
  const setLang = i18n.useSetLang();
  return (
    <>
      <h1>{i18n.useT()('common.save')}</h1>
      {LANG_ORDER.map((lang) => (
        <button type="button" key={lang} onClick={() => setLang(lang)}>
          {lang}
        </button>
      ))}
    </>
  );
}

/** Starts the program with a text and a button for each language. */
async function start() {
  const i18n = await import('./I18nProvider');
  const { loaders } = await import('./loaders');
  render(<Screen i18n={i18n} />, { wrapper: i18n.I18nProvider });
  // The provider draws nothing until it is ready, so a heading means that the start is over.
  await screen.findByRole('heading');
  return loaders;
}

const choose = (lang: string) => fireEvent.click(screen.getByRole('button', { name: lang }));
const heading = (name: string) => screen.findByRole('heading', { name });

test('the language is chosen, marked on the page and kept for the next start', async () => {
  await start();
  await heading('Simpan');
  choose('中');
  await heading('保存');
  // The page is marked in an effect and the choice is stored asynchronously, so both are waited
  // for.
  await vi.waitFor(() => expect(document.documentElement.lang).toBe('zh-CN'));
  await vi.waitFor(async () => expect(await secureStore.get(LANG_KEY)).toBe('中'));
});

test('of two switches the last one wins, whichever dictionary comes first', async () => {
  const loaders = await start();
  // The real dictionary is fetched first and then held back: the replaced loader resolves when
  // `arrive` is called, after the second choice.
  const english = await loaders.EN.rest();
  let arrive = () => {};
  loaders.EN.rest = () => new Promise((resolve) => (arrive = () => resolve(english)));
  choose('EN');
  choose('中');
  await heading('保存');
  await act(async () => arrive());
  // Looked for again, since English arriving late must not replace the Chinese text.
  await heading('保存');
  await vi.waitFor(async () => expect(await secureStore.get(LANG_KEY)).toBe('中'));
});

test('without its dictionary a language is not shown, and nothing is printed as a key', async () => {
  const loaders = await start();
  const { currentLang, translate } = await import('./translate');
  const fail = () => Promise.reject(new Error('no connection'));
  // Both parts of the dictionary fail, so the switch is dropped and the text on the screen stays.
  loaders.EN = { first: fail, rest: fail };
  await act(async () => choose('EN'));
  await heading('Simpan');
  expect(translate('common.save', currentLang()!)).toBe('Simpan');
});

test('a choice made while the start still decides wins', async () => {
  const { chooseLang, getCurrentLangAsync } = await import('./translate');
  // Not awaited yet, so that the choice falls while the start is still deciding.
  const decision = getCurrentLangAsync();
  chooseLang('EN');
  expect(await decision).toBe('EN');
  await vi.waitFor(async () => expect(await secureStore.get(LANG_KEY)).toBe('EN'));
});

test('a text takes its values, and the words of the kind of business', async () => {
  const { setCopyOverlay, translate } = await import('./translate');
  // `{amount}` gets no value and stays as written, an empty overlay text gives way to the
  // dictionary's, and an unknown key comes back as itself.
  setCopyOverlay({ ID: { 'common.save': '{name} bayar {amount}, {n} kantong', 'common.done': '' } });
  const params = { name: 'Rani', n: 3 };
  expect(translate('common.save', 'ID', params)).toBe('Rani bayar {amount}, 3 kantong');
  expect(translate('common.done', 'ID')).toBe('Selesai');
  expect(translate('common.nothing', 'EN')).toBe('common.nothing');
});
