/*
 * Opens an offer in the editor, lowers it on the server behind the till's back, then saves a new
 * name from the till. Saving must write only what was changed here, whether or not the till has
 * refreshed in between.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { promotions } from '../../../server/src/promo/promotionRows';
import { refreshPromotions } from '../../api/promo/promotions';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PromoView } from './PromoView';

/**
 * Serves both cases; each opens a shop of its own.
 */
const server = await startTillServer();

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

test.each([
  ['before this till has heard of it', false],
  ['and this till has heard of it', true],
])('an offer that was lowered elsewhere stays low, saved %s', async (_when, isHeard) => {
  const { shop } = await openShop(server);
  const offer = {
    internal_name: 'Member hemat',
    name_localized: { 'id-ID': 'Member hemat' },
    kind: 'percent_off',
    value: { percent: 15 },
    conditions: { day_of_week: [1, 2] },
    requires_coupon_code: true,
    coupon_code: 'HEMAT15',
  };
  const { id } = (await shop.owner.post('/v1/promotions', offer)).body;
  // The till has to know the offer before its row can be pressed.
  await refreshPromotions();
  renderInTill(<PromoView />);
  press(/^Member hemat/);
  // A function, because the text is read again after the offer changes.
  const percent = () => screen.getByRole('button', { name: /^Berapa persen/ }).textContent;
  await waitFor(() => expect(percent()).toContain('15'));
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama di struk' }), { target: { value: 'Hemat' } });
  // Goes straight to the server, so the open editor still shows 15.
  await shop.owner.patch(`/v1/promotions/${id}`, {
    value: { percent: 8 },
    conditions: { day_of_week: [1, 2, 5] },
    coupon_code: 'HEMAT8',
  });
  // Waits for the editor itself to show 8, not just for the list to be refreshed.
  if (isHeard) {
    await refreshPromotions();
    await waitFor(() => expect(percent()).toContain('8'));
  }
  press('Simpan');
  await waitFor(() => expect(screen.queryByLabelText('Nama di struk')).toBeNull());
  // The name comes from the till, the other three from the change made elsewhere.
  expect(shop.db.get(promotions, id)).toMatchObject({
    internal_name: 'Hemat',
    value: { percent: 8 },
    conditions: { day_of_week: [1, 2, 5] },
    coupon_code: 'HEMAT8',
  });
});
