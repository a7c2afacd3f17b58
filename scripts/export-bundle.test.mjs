import { expect, test } from 'vitest';
import { findUnreadable } from './export-bundle.mjs';

test.each([
  ['web', 'const pin = /(?<!\\d)\\d{4}/', 'const pin'],
  ['web', 'new RegExp("(?<=a)x")', 'new RegExp'],
  ['web', '/(?<year>\\d+)(?!\\d)/; new Intl.ListFormat("id")', null],
  ['android', 'var a = 1;\n  return new Intl.ListFormat(locale);', 'return new Intl.ListFormat(locale);'],
  ['android', 'Intl.supportedValuesOf("currency")', 'Intl.supportedValuesOf'],
  ['android', 'const rules = Intl.PluralRules ? new Intl.PluralRules("id") : null;', null],
  ['android', 'const tip = "Intl.ListFormat"; // not new Intl.Locale', null],
  ['android', '  // Not Intl.ListFormat\n  /** nor Intl.PluralRules */\n /(?<!a)b/', null],
  ['android', 'Intl.NumberFormat = cached(Intl.NumberFormat); Intl.Collator; Intl.DateTimeFormat', null],
])('a bundle for %s with %j names what its engines lack', (platform, script, quoted) => {
  const fault = findUnreadable(platform, script);
  if (quoted) expect(fault).toContain(quoted);
  else expect(fault).toBeNull();
});
