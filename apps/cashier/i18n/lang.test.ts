/*
 * Pins down how a till finds its first language and how tags and codes are read. The functions
 * take the platform, the saved choice and the locale sources as arguments, so each case runs
 * without a browser or a device.
 */
import { expect, test } from 'vitest';
import { decideStartLang, deviceLocaleTag, langFromLocaleTag, nextLang } from './lang';

// `en` and `CN` aren't language codes here, so they count as nothing saved, and the next fact
// decides.
test.each([
  // saved, signed in before, device language, platform, starts in, saves it
  ['中', true, 'en-GB', 'android', '中', false],
  ['en', true, 'en-GB', 'android', 'ID', false],
  [null, true, 'en-GB', 'android', 'ID', false],
  [null, false, 'en-GB', 'android', 'EN', true],
  ['CN', false, 'en-US', 'web', 'ID', true],
  [null, false, 'zh_TW', 'web', '中', true],
  [null, false, 'pt-BR', 'android', 'ID', true],
  [null, false, undefined, 'android', 'ID', true],
] as const)(
  'saved %s, used before %s, device %s on %s: %s',
  (saved, signedInBefore, tag, platform, lang, save) => {
    expect(decideStartLang({ saved, signedInBefore, platform, deviceLocale: () => tag })).toEqual({
      lang,
      save,
    });
  },
);

test("a browser's first preference counts, then its own language, then that of its formats", () => {
  const web = { platform: 'web', languages: [' en-US ', 'id'], language: 'zh-CN', intlLocale: () => 'id-ID' };
  expect(deviceLocaleTag(web)).toBe('en-US');
  expect(deviceLocaleTag({ ...web, languages: [' '] })).toBe('zh-CN');
  expect(deviceLocaleTag({ ...web, languages: [], language: '' })).toBe('id-ID');
  expect(deviceLocaleTag({ ...web, platform: 'android' })).toBe('id-ID');
  // A source that throws must end in `undefined`, not stop the start.
  const broken = () => {
    throw new RangeError();
  };
  expect(deviceLocaleTag({ platform: 'android', intlLocale: broken })).toBeUndefined();
});

test('odd tags and codes end in Indonesian', () => {
  expect(['EN_us@posix', 'zh', 'enm', ''].map(langFromLocaleTag)).toEqual(['EN', '中', 'ID', 'ID']);
  // An unknown code has index -1; one further is 0, hence `ID`.
  expect(['ID', 'EN', '中', 'xx'].map(nextLang)).toEqual(['EN', '中', 'ID', 'ID']);
});
