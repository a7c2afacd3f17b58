/*
 * Checks the two messages word for word in each language, and with them how blanks, amounts, days
 * and long names are tidied. The greeting and the choice of a language have tables of their own at
 * the end.
 */
import { expect, test } from 'vitest';
import { contactLocale } from './contactLocale.ts';
import { customerGreeting } from './customerGreeting.ts';
import { type TitipanContactInput, titipanContactTexts } from './titipanContactTexts.ts';

/**
 * Each test names just the fields it is about; the rest describes an order with nothing left to
 * pay, on its first day.
 */
const texts = (input: Partial<TitipanContactInput>) =>
  titipanContactTexts({
    locale: 'id',
    businessType: null,
    itemDesc: null,
    customerName: 'Sari Dewi',
    nota: 'T-12',
    outletName: 'Bersih Kilat',
    balanceMinor: 0,
    daysReady: 0,
    ...input,
  }).map((message) => message.text);

test('writes to the customer in Indonesian', () => {
  // The blanks inside the description shrink to one, and 2.9 days count as 2.
  expect(
    texts({
      businessType: 'laundry_kiloan',
      itemDesc: ' seprai  putih ',
      balanceMinor: 25_000,
      daysReady: 2.9,
    }),
  ).toEqual([
    'Halo Kak Sari, cucian seprai putih dengan nota T-12 sudah siap diambil di Bersih Kilat. Sisa bayar Rp 25.000. Terima kasih.',
    'Halo Kak Sari, cucian seprai putih dengan nota T-12 di Bersih Kilat sudah siap 2 hari dan masih menunggu diambil. Sisa bayar Rp 25.000. Terima kasih.',
  ]);
});

test('writes to the customer in English', () => {
  // 1.7 days become 1, which takes the singular.
  expect(texts({ locale: 'en', businessType: 'penjahit', balanceMinor: 5_000, daysReady: 1.7 })).toEqual([
    'Hello Sari, your order with nota T-12 is ready for pickup at Bersih Kilat. Left to pay: Rp 5.000. Thank you.',
    'Hello Sari, your order with nota T-12 at Bersih Kilat has been ready for 1 day and is still waiting to be collected. Left to pay: Rp 5.000. Thank you.',
  ]);
});

test('writes to the customer in Chinese', () => {
  expect(
    texts({ locale: 'zh', businessType: 'bengkel_motor', itemDesc: 'Honda', balanceMinor: 5_000 }),
  ).toEqual([
    '您好 Sari，单号 T-12 的物品（Honda）已可在 Bersih Kilat 取件。待付金额：Rp 5.000。谢谢。',
    '您好 Sari，您在 Bersih Kilat 的单号 T-12 的物品（Honda）已完成，仍在等待取件。待付金额：Rp 5.000。谢谢。',
  ]);
});

test('leaves out what there is nothing to say about and shortens what runs on', () => {
  // A balance of -500 and -1 day are left out just like zeros. Of the 61 letters 59 stay, so that
  // the name has 60 characters with its "…".
  const [, reminder] = texts({ balanceMinor: -500, daysReady: -1, outletName: 'x'.repeat(61) });
  expect(reminder).toBe(
    `Halo Kak Sari, titipan dengan nota T-12 di ${'x'.repeat(59)}… sudah siap dan masih menunggu diambil. Terima kasih.`,
  );
});

// The cook emoji is three code points. 15 of them make 45, above the limit of 40, so 39 are kept,
// which is 13 whole emoji, and the "…" takes the last place.
test.each([
  ['id', null, 'Kak'],
  ['id', 'PAK Budi Santoso', 'PAK Budi'],
  ['id', 'ibu', 'ibu'],
  ['id', 'Budi Santoso', 'Kak Budi'],
  ['id', '👩‍🍳'.repeat(15), `Kak ${'👩‍🍳'.repeat(13)}…`],
  ['en', ' ', 'there'],
  ['zh', null, '顾客'],
  ['zh', 'Li Wei', 'Li'],
] as const)('in %s the customer %s is called %s', (locale, name, greeting) => {
  expect(customerGreeting(locale, name)).toBe(greeting);
});

// A missing language falls back to Indonesian, and so does French, which has no wording.
test.each([
  ['en-US', 'en'],
  ['ZH-Hans', 'zh'],
  ['fr', 'id'],
  [null, 'id'],
])('customers with the language %s are written to in %s', (tag, locale) => {
  expect(contactLocale(tag)).toBe(locale);
});
