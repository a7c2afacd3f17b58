/*
 * Follows an offer past its last day: first how the list shows it and where its switch leads, then
 * what saving does to one that was switched off. The second part leaves out the view and works on
 * the editing state directly.
 */
import { fireEvent, renderHook, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { promotions } from '../../../server/src/promo/promotionRows';
import { refreshPromotions } from '../../api/promo/promotions';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { editPromotion, usePromoEditing } from '../editor/promoEditing';
import { savePromotion } from '../editor/savePromotion';
import { PromoView } from './PromoView';

const server = await startTillServer();

test('an offer whose last day has passed is off, and its switch leads to that day', async () => {
  const { shop } = await openShop(server);
  await shop.owner.post('/v1/promotions', {
    internal_name: 'Tujuhbelasan',
    name_localized: {},
    kind: 'percent_off',
    value: { percent: 17 },
    valid_to: '2025-08-17T16:59:59.000Z',
  });
  await refreshPromotions();
  renderInTill(<PromoView />);
  // Ended offers are folded away, so the group is opened first.
  fireEvent.click(await screen.findByRole('button', { name: /^Tidak berjalan/ }));
  const offer = screen.getByRole('switch', { name: 'Tujuhbelasan berjalan' });
  expect(offer.getAttribute('aria-checked')).toBe('false');
  fireEvent.click(offer);
  await screen.findByRole('textbox', { name: 'Nama di struk' });
  // Pressing the switch opened the editor but wrote nothing.
  expect(shop.db.list(promotions)).toMatchObject([{ archived_at: null }]);
});

/**
 * The last millisecond of 17 August on a clock seven hours ahead of UTC.
 */
const ENDED = '2025-08-17T16:59:59.999Z';
// A new last day brings an offer back only if it was switched off after its end. Off on 1
// September, after 17 August, it returns; off on 10 August, it stays off.
test.each([
  ['is on with another last day, switched off after it had ended', '2025-09-01', '2099-08-17', true],
  ['stays off with another name', '2025-09-01', '2025-08-17', false],
  ['stays off where that was done before its last day', '2025-08-10', '2099-08-17', false],
])('an offer that is off %s', async (_, switchedOff, lastDay, isOn) => {
  const { shop } = await openShop(server);
  const { body } = await shop.owner.post('/v1/promotions', {
    internal_name: 'Tujuhbelasan',
    name_localized: {},
    kind: 'percent_off',
    value: { percent: 17 },
    valid_to: ENDED,
  });
  const archived_at = `${switchedOff}T03:00:00.000Z`;
  // Written to the table directly, to put the switching off at a chosen moment in the past.
  shop.db.update(promotions, body.id, { archived_at });
  editPromotion({ ...body, archived_at });
  // `times` is taken out so that only its last day is replaced.
  const { times, ...editing } = renderHook(usePromoEditing).result.current!;
  expect(await savePromotion({ ...editing, times: { ...times, lastDay } }, 'Merdeka')).toBe(true);
  expect(shop.db.get(promotions, body.id)).toMatchObject({
    internal_name: 'Merdeka',
    valid_to: `${lastDay}T16:59:59.999Z`,
    archived_at: isOn ? null : archived_at,
  });
});
