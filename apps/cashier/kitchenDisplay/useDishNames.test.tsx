/*
 * Checks useDishNames inside a real i18n context in which only the language is replaced: names
 * follow the language, and a row that was named before comes back as the same object.
 */
import { renderHook } from '@testing-library/react';
import { useContext } from 'react';
import { expect, test } from 'vitest';
import { I18nContext } from '../i18n/I18nProvider';
import type { AppLang } from '../i18n/lang';
import { aRow } from './board/rows.fixture';
import { useDishNames } from './useDishNames';

test('a cook reads the dishes in the language of the display, and cards that are the same stay the same', () => {
  // The wrapper reads this variable on each render, so setting it and rerendering switches the
  // language.
  let lang: AppLang = 'EN';
  const { result, rerender } = renderHook(useDishNames, {
    wrapper: ({ children }) => (
      <I18nContext value={{ ...useContext(I18nContext), lang }}>{children}</I18nContext>
    ),
  });
  // The second row has no translated name of its own, only its bundle has, so its name must stay
  // as it is.
  const rows = [
    aRow({ item_id: '1', name: 'Es Teh', name_localized: { 'id-ID': 'Es Teh', 'en-US': 'Iced Tea' } }),
    aRow({
      item_id: '2',
      name: 'Kue Ibu',
      parent_bundle_name: 'Paket Sore',
      parent_bundle_localized: { 'en-US': 'Afternoon Set' },
    }),
  ];
  const shown = result.current(rows);
  expect(shown.map(({ name }) => name)).toEqual(['Iced Tea', 'Kue Ibu']);
  expect(shown[1]).toMatchObject({ parent_bundle_name: 'Afternoon Set' });
  // A new array around the same rows: sameness hangs on each row object, not on the list.
  expect(result.current([...rows]).map((row, at) => row === shown[at])).toEqual([true, true]);
  lang = 'ID';
  rerender();
  expect(result.current(rows).map(({ name }) => name)).toEqual(['Es Teh', 'Kue Ibu']);
});
