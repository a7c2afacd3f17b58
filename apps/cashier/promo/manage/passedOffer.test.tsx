import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { promotions } from '../../../server/src/promo/promotionRows';
import { refreshPromotions } from '../../api/promo/promotions';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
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
  fireEvent.click(await screen.findByRole('button', { name: /^Tidak berjalan/ }));
  const offer = screen.getByRole('switch', { name: 'Tujuhbelasan berjalan' });
  expect(offer.getAttribute('aria-checked')).toBe('false');
  fireEvent.click(offer);
  await screen.findByRole('textbox', { name: 'Nama di struk' });
  expect(shop.db.list(promotions)).toMatchObject([{ archived_at: null }]);
});
