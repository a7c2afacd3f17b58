/*
 * Checks that settings are kept as text in the device's storage, and that readers and hooks see
 * each change. The tests share one module and its remembered stores, so each of them uses setting
 * names of its own. The last one loads a fresh copy of the module over a store that opens late.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import {
  peekBoolPref,
  peekStrPref,
  readBoolPrefSync,
  removePref,
  setBoolPref,
  setStrPref,
  useBoolPref,
  useStrPref,
} from './settingsPrefs';

const store = (name: string, text: string) => setStringSync(`meradin.cashier.settings.${name}.v1`, text);

test('the very first read gives what was stored in an earlier run', () => {
  store('receipt.openDrawer', '0');
  expect(peekBoolPref('receipt.openDrawer', true)).toBe(false);
  // "yes" is neither "1" nor "0", so it reads as null and the fallback, true, is what comes out.
  store('scanner.beep', 'yes');
  expect(peekBoolPref('scanner.beep', true)).toBe(true);
  expect(readBoolPrefSync('never.set')).toBeNull();
  expect(peekStrPref('never.set', 'mix')).toBe('mix');
});

test('writes and removals last', () => {
  setBoolPref('receipt.printQr', false);
  expect(readBoolPrefSync('receipt.printQr')).toBe(false);
  // Looks in the storage itself, because the remembered store would answer "0" even if nothing had
  // been written.
  expect(getStringSync('meradin.cashier.settings.receipt.printQr.v1')).toBe('0');
  removePref('receipt.printQr');
  expect(peekBoolPref('receipt.printQr', true)).toBe(true);
  expect(getStringSync('meradin.cashier.settings.receipt.printQr.v1')).toBeNull();
});

test('screens follow a setting, with a setter that stays the same', () => {
  const { result } = renderHook(() => useBoolPref('display.keepAwake', true));
  const [, set] = result.current;
  act(() => set(false));
  // Functions are equal here only when they are the same one, so this also fails if a redraw makes
  // a new setter.
  expect(result.current).toEqual([false, set]);
  act(() => setBoolPref('display.keepAwake', true));
  expect(result.current[0]).toBe(true);
});

test('a text outside the allowed ones counts as not set', () => {
  setStrPref('scanner.format', 'qr');
  const { result } = renderHook(() => useStrPref('scanner.format', 'ean', ['ean', 'code128']));
  expect(result.current[0]).toBe('ean');
  act(() => setStrPref('scanner.format', 'code128'));
  expect(result.current[0]).toBe('code128');
});

test('whoever asks before a browser’s store has opened hears as soon as it has', async () => {
  const { store: disk } = createPowerCutStore();
  disk.setString('meradin.cashier.settings.displayCashier.scheme.v1', 'solid-dark');
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  let isOpen = false;
  const closed = {
    ...disk,
    getString: (key: string) => (isOpen ? disk.getString(key) : null),
    hydrate: () => opened,
  };
  // The module was imported above with the real store, so it has to be forgotten and imported anew
  // for the mock to be used.
  vi.resetModules();
  vi.doMock('../../platform/storage/fastStore', () => ({ fastStore: closed }));
  const { peekRawPref, subscribeRawPref } = await import('./settingsPrefs');
  // This first read remembers null for the name. From then on only the read after `hydrate` can
  // bring in the stored text, and that must reach the listener added below.
  expect(peekRawPref('displayCashier.scheme')).toBeNull();
  const heard = vi.fn();
  subscribeRawPref('displayCashier.scheme', heard);
  isOpen = true;
  open();
  await vi.waitFor(() => expect(heard).toHaveBeenCalled());
  expect(peekRawPref('displayCashier.scheme')).toBe('solid-dark');
  vi.doUnmock('../../platform/storage/fastStore');
});
