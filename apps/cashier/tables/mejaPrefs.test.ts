import { expect, test, vi } from 'vitest';
import { setStringSync } from '../api/storage/fastStorage';
import { readMejaPrefs, saveMejaPrefs, subscribeMejaPrefs } from './mejaPrefs';

test.each([
  [
    '{"successMs":5000,"ringWhenAlone":"no","sound":"yes"}',
    { successMs: 8000, ringWhenAlone: true, sound: false },
  ],
  ['{"successMs":0,"ringWhenAlone":false}', { successMs: 0, ringWhenAlone: false }],
  ['null', { successMs: 8000, tillSound: true }],
  ['{"sound":', { sound: false }],
])('%s is read as sensible settings', (stored, expected) => {
  setStringSync('meradin.meja.prefs.outlet', stored);
  expect(readMejaPrefs('outlet')).toMatchObject(expected);
});

test('a change keeps the other settings and is told', () => {
  saveMejaPrefs('other', { reduceMotion: true });
  const listener = vi.fn();
  subscribeMejaPrefs(listener);
  expect(saveMejaPrefs('other', { sound: true })).toMatchObject({ sound: true, reduceMotion: true });
  expect(readMejaPrefs('other')).toMatchObject({ sound: true, reduceMotion: true });
  expect(listener).toHaveBeenCalledTimes(1);
});
