/*
 * Runs the setup store against a till server and reads the result through useSetup, as a screen
 * would. The store lives in its module, so its draft outlasts a single test until openSetup
 * replaces it with that of another outlet.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { newClientEventId } from '../../api/write/clientEventId';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { setTariffPrice } from './draftPrices';
import { editSetup, followHall, lacksPrice, openSetup, useSetup } from './setupStore';

const server = await startTillServer();

test('goes on with the outlet that is open, however late the answer for another one comes', async () => {
  const { shop } = await openShop(server);
  const other = { ...shop.outlet, id: newClientEventId() };
  const { result } = renderHook(useSetup);
  // Just one request is held back for 200 ms, so the answer for the first outlet comes in after
  // the second outlet has opened.
  server.fail('/v1/rental/setup-draft', { delay: 200 }, { times: 1 });
  await act(async () => {
    // Not awaited yet: the second openSetup has to raise the counter while this one waits. The
    // late call then finds that its turn has passed and leaves the store alone.
    const late = openSetup(shop.outlet);
    await openSetup(other);
    await late;
  });
  expect(result.current?.draft.outletId).toBe(other.id);
});

test('a hall follows what its owner says of it later', async () => {
  const { shop } = await openShop(server, { business_type: 'lapangan' });
  const { result } = renderHook(useSetup);
  const kinds = () => result.current?.draft.kinds.map(({ kind, label }) => [kind, label?.name]);
  await act(() => openSetup(shop.outlet));
  expect(kinds()).toEqual([['other', undefined]]);
  // With a sport given, the draft is kept and only its label and prices are adapted. The calls
  // below give none, so they build a new draft from the business type.
  await act(() => followHall(shop.outlet, 'futsal'));
  expect(kinds()).toEqual([['other', 'Futsal']]);
  await act(() => followHall({ ...shop.outlet, business_type: 'billiard' }));
  expect(kinds()).toEqual([['billiard', undefined]]);
  await act(() => followHall({ ...shop.outlet, business_type: 'sewa:Rental mobil' }));
  expect(kinds()).toEqual([['other', 'Rental mobil']]);
  // A pond is no billiard hall: nobody guesses what an hour costs there, nor that it is open at night.
  const draft = () => result.current!.draft;
  // The price is lacking because leaveOpen put 0 into windows without a manual price. Closing time
  // counts in minutes from midnight, so 22:00 is 1320.
  expect([lacksPrice(draft()), draft().hours.days[0]?.close_min]).toEqual([true, 22 * 60]);
  // Follows the path of a typed price: the window gets an amount and price_manual, either of which
  // is enough for lacksPrice to let it pass.
  act(() => editSetup((next) => setTariffPrice(next, 'other:reguler', 'Semua jam', 15_000)));
  expect(lacksPrice(draft())).toBe(false);
  await act(() => followHall({ ...shop.outlet, business_type: 'warnet' }));
  expect(kinds()).toEqual([['other', 'Warnet']]);
});

test('a hall that has a café proposes no name that one of its tables has', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  for (const code of ['1', '2']) await shop.owner.post('/v1/tables', { outlet_id, code });
  const { result } = renderHook(useSetup);
  await act(() => openSetup({ ...shop.outlet, business_type: 'billiard' }));
  // Codes 1 and 2 belong to the café's tables, so the first free number is 3.
  expect(result.current?.draft.kelas[0]?.unitNames[0]).toBe('Meja 3');
});
