/*
 * Checks that a link gives its message back, whole or cut at the end, and that a bad number or a
 * torn emoji gives no link.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { WA_LINK_MAX, waMeLink } from './waMeLink.ts';

/**
 * The first "=" is the one after "text", since any in the message are encoded.
 */
const messageIn = (link: string | null) => decodeURIComponent(link!.slice(link!.indexOf('=') + 1));

test('opens the chat with the message typed', () => {
  expect(waMeLink('0812 3456 7890', 'Halo Bu, sudah siap!')).toBe(
    'https://wa.me/6281234567890?text=Halo%20Bu%2C%20sudah%20siap!',
  );
});

test.each([
  [null, 'Halo'],
  ['12345', 'Halo'],
  ['0812 3456 7890', 'Halo \uD83D'],
])('there is no link for the number %s and the message %j', (phone, message) => {
  expect(waMeLink(phone, message)).toBeNull();
});

test('a cut leaves no joiner, variation selector or blank before the dots', () => {
  // Of 2,331 characters the address takes 33 and the encoded "…" 9. That leaves 2,289: enough for
  // these letters, but not for the emoji.
  const fits = 'a'.repeat(2_280);
  expect(messageIn(waMeLink('081234567890', `${fits} \uFE0F\u200D${'👨'.repeat(9)}`))).toBe(`${fits}…`);
});

test('a message of any length arrives whole, or as its beginning within the limit', () => {
  // The binary unit makes whole code points without lone halves, so there is a link for each text.
  // Encoded, 600 of them can run far past the limit.
  const message = fc.string({ unit: 'binary', maxLength: 600 });
  fc.assert(
    fc.property(message, (text) => {
      const link = waMeLink('081234567890', text)!;
      expect(link.length).toBeLessThanOrEqual(WA_LINK_MAX);
      const arrived = messageIn(link);
      // The "…" is taken off before the comparison.
      if (arrived !== text) expect(text.startsWith(arrived.slice(0, -1))).toBe(true);
    }),
  );
});
