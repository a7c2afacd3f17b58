/*
 * Drives the setup of a business over HTTP: its steps and its end, the type of an outlet and what
 * that type brings, and the logo for receipts. Small helpers within the tests post a change and
 * return the one value of interest. They act on the same outlet each time, so the order of the
 * calls matters: every expectation builds on what the earlier ones left behind. `aPng` makes
 * pictures with known pixels, so that the drawn bitmap can be checked byte by byte.
 */
import { deflateSync } from 'node:zlib';
import type { Tenant } from '@meradin/wire/outlet/tenant';
import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { afterAll, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('the setup ends once, whichever device says so last', async () => {
  const { owner } = await server.business();
  const end = async () => {
    await owner.post('/v1/onboarding/complete', { exited: false });
    return (await owner.get('/v1/tenant')).body.onboarding_completed_at;
  };
  const ended = await end();
  // `expect.any(String)` rules out that both reads are merely undefined; the second value must be
  // the very time that the first call stored.
  expect([ended, await end()]).toEqual([expect.any(String), ended]);
  expect((await owner.post('/v1/onboarding/step', { step: 'tablet_operasional' })).status).toBe(204);
  expect((await owner.post('/v1/onboarding/step', { step: 'Langkah-4' })).status).toBe(422);
});

test('an outlet gets its type with what it brings, and its owner’s choice stays when the setup goes on', async () => {
  const { owner, outlet, db } = await server.business();
  const setUp = (business_type: string, more = {}) =>
    owner.post(`/v1/outlets/${outlet.id}/type-setup`, { business_type, ...more });
  expect((await setUp('bakery')).body.outlet).toMatchObject({
    business_type: 'bakery',
    modules: ['buku_menu'],
  });
  await owner.put(`/v1/outlets/${outlet.id}/modules/buku_menu`, { enabled: false });
  // `resume` marks a setup that goes on. The type is the same as before, but it must not switch on
  // again the module that the owner has just switched off.
  expect((await setUp('bakery', { resume: true })).body.outlet.modules).toEqual([]);
  // The first is a type of another vertical, the second is no known type at all. Both get the same
  // refusal.
  for (const wrong of ['barbershop', 'x'.repeat(60)]) {
    expect((await setUp(wrong)).body.error).toBe('vertical_mismatch');
  }
  expect((await owner.get('/v1/tenant')).body.business_type).toBe('bakery');
  // A list must match in length as well, so this proves that one event was written: neither the
  // repeated 'bakery' nor the two refused types left another.
  expect(db.list(auditEvents, { event_type: 'business_type_changed' })).toMatchObject([
    { details: { before: { business_type: null }, after: { business_type: 'bakery' } } },
  ]);
});

test('a café that becomes a hall asks for sums that drawers have coins for, and for what somebody has chosen', async () => {
  const { owner, outlet } = await server.business({ outlet: { business_type: 'coffee_shop' } });
  const roundsAs = async (business_type: string) =>
    (await owner.post(`/v1/outlets/${outlet.id}/type-setup`, { business_type })).body.outlet
      .rounding_strategy;
  // As long as nobody has chosen a rounding, it follows the type both ways: the hall brings
  // 'nearest_500', and going back to the café takes it away.
  expect(await roundsAs('billiard')).toBe('nearest_500');
  expect(await roundsAs('coffee_shop')).toBe('none');
  // Puts 'nearest_500' in place again, so that the 'none' expected of the shop has to come from
  // the change of vertical.
  await roundsAs('billiard');
  // Whoever looked at halls on their way to a shop.
  const become = { vertical: 'retail', business_type: 'lainnya:Katering', expected_vertical: 'fnb' };
  const shop = await owner.post(`/v1/outlets/${outlet.id}/vertical-change`, become);
  expect(shop.body.outlet.rounding_strategy).toBe('none');
  const back = { vertical: 'fnb', business_type: 'coffee_shop', expected_vertical: 'retail' };
  await owner.post(`/v1/outlets/${outlet.id}/vertical-change`, back);
  // Saving a rounding by hand counts as a choice, even when it is 'none'. The same type that
  // brought 'nearest_500' above must now leave it alone.
  await owner.patch(`/v1/outlets/${outlet.id}`, { rounding_strategy: 'none' });
  expect(await roundsAs('billiard')).toBe('none');
});

test('neighbours pay at the end of the month where a café turns out to be a warung, unless somebody said no', async () => {
  const sellsOnAccount = async (mayBegin: boolean) => {
    const { owner, outlet } = await server.business({ outlet: { business_type: 'coffee_shop' } });
    const path = `/v1/outlets/${outlet.id}/payment-methods`;
    const ways = async (): Promise<PaymentMethodConfig[]> => (await owner.get(path)).body.methods;
    const tab = { method: 'tab', enabled: false, display_order: 800 };
    // Stores the tab as switched off, which is a decision, unlike a tab that isn't listed. The
    // list is sent whole, with the ways that exist already.
    if (!mayBegin) await owner.patch(path, { methods: [...(await ways()), tab] });
    const become = async (business_type: string) => {
      await owner.post(`/v1/outlets/${outlet.id}/type-setup`, { business_type });
      return (await ways()).some(({ method, enabled }) => method === 'tab' && enabled);
    };
    // The elements are evaluated from left to right, so the same outlet is first a bakery and then
    // a warung. Only the second type may switch the tab on.
    return [await become('bakery'), await become('warung_makan')];
  };
  expect(await sellsOnAccount(true)).toEqual([false, true]);
  expect(await sellsOnAccount(false)).toEqual([false, false]);
});

test('who corrects what a shop sells gets the rounding of that, until somebody has chosen one', async () => {
  const { owner, outlet } = await server.business({ outlet: { vertical: 'retail' } });
  const roundsAs = async (business_type: string) =>
    (await owner.post(`/v1/outlets/${outlet.id}/type-setup`, { business_type })).body.outlet
      .rounding_strategy;
  // Three types in a row show that the rounding is set anew with each correction: it stays at
  // 'nearest_100' between two that share it and goes to 'none' for clothes.
  expect(await roundsAs('buah_sayur')).toBe('nearest_100');
  expect(await roundsAs('bahan_kue')).toBe('nearest_100');
  expect(await roundsAs('pakaian')).toBe('none');
  await owner.patch(`/v1/outlets/${outlet.id}`, { rounding_strategy: 'nearest_500' });
  expect(await roundsAs('daging_ikan')).toBe('nearest_500');
});

test.each([
  ['post', '/v1/onboarding/step', { step: 'a' }],
  ['post', '/v1/onboarding/complete', {}],
  ['post', '/v1/outlets/OUTLET/type-setup', { business_type: 'bakery' }],
  ['patch', '/v1/tenant', { business_type: 'bakery' }],
] as const)('a manager may not %s %s', async (method, path, body) => {
  const shop = await server.business();
  const manager = await shop.staff('manager');
  // The table is built before there is a shop, so 'OUTLET' holds the place of the id until here.
  expect((await manager[method](path.replace('OUTLET', shop.outlet.id), body)).status).toBe(403);
});

/** Black where `isBlack`, else see-through, as browsers write it. */
function aPng(width: number, height: number, isBlack = (_x: number) => true): Buffer {
  // A PNG chunk is the length of its data, a name of four letters, the data and a CRC. The length
  // counts the data alone. The CRC stays at four zero bytes, so the pictures suit only a reader
  // that doesn't compare it.
  const chunk = (name: string, data: Buffer) => {
    const length = Buffer.alloc(4);
    length.writeUInt32BE(data.length);
    return Buffer.concat([length, Buffer.from(name), data, Buffer.alloc(4)]);
  };
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width, 0);
  head.writeUInt32BE(height, 4);
  // Eight bits for each channel and colour type 6, which is RGB with alpha; the zeros are the
  // standard compression and filter, without interlacing.
  head.set([8, 6, 0, 0, 0], 8);
  // Each row starts with a 0, for "no filter", followed by four bytes for each pixel. All pixels
  // are black, and only the alpha of 255 or 0 decides whether one shows.
  const row = [0, ...Array.from({ length: width }, (_, x) => [0, 0, 0, isBlack(x) ? 255 : 0]).flat()];
  const rows = Buffer.concat(Array.from({ length: height }, () => Buffer.from(row)));
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', head),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

test('a logo is drawn for both widths of paper, and can be taken off', async () => {
  const { owner } = await server.business();
  const upload = async (content: Uint8Array) => {
    const form = new FormData();
    form.append('image', new Blob([content as Uint8Array<ArrayBuffer>], { type: 'image/png' }), 'logo.png');
    const headers = { Authorization: `Bearer ${owner.token}` };
    const answer = await fetch(`${server.url}/v1/tenant/logo`, { method: 'POST', headers, body: form });
    return (await answer.json()) as Tenant & { error?: string };
  };
  const { receipt_config, logo_url } = await upload(aPng(16, 2, (x) => x < 8));
  const drawn = [...Buffer.from(receipt_config!['logo_bitmap_58'] as string, 'base64')];
  // After eight bytes of head come two rows of two bytes, with eight dots to the byte: 0xff for
  // the black left half of the 16 dots and 0 for the see-through right half. Transparency must
  // thus print as white.
  expect(drawn).toEqual([0x1d, 0x76, 0x30, 0, 2, 0, 2, 0, 0xff, 0, 0xff, 0]);
  expect((await fetch(logo_url!)).headers.get('content-type')).toBe('image/png');

  for (const [content, error] of [
    [Buffer.from('not a picture at all, whatever its name says'), 'image_format_unsupported'],
    [Buffer.alloc(3 * 1024 * 1024), 'image_file_too_large'],
    [aPng(4_001, 1), 'image_too_wide'],
  ] as const) {
    expect((await upload(content)).error).toBe(error);
  }
  // None of the refused uploads may have touched the logo that was there.
  expect((await owner.get('/v1/tenant')).body.logo_url).toBe(logo_url);
  const off = (await owner.delete('/v1/tenant/logo')).body;
  // Taking the logo off removes its address, but leaves the bitmap as an empty string and not as a
  // missing key.
  expect([off.logo_url, off.receipt_config.logo_bitmap_58]).toEqual([undefined, '']);
});
