import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fetchCommission, type OutletCommission } from '../../api/service/commission';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { aMenuItem } from '../../till/menuItem.fixture';
import { RateSheet } from './RateSheet';
import type { Deal } from './useDeal';
import { useDealSamples } from './useDealSamples';
import { useOwnRates } from './useOwnRates';

const server = await startTillServer();

function OwnRate(props: { outletId: string; commission: OutletCommission; itemId: string | null }) {
  const { outletId, commission, itemId } = props;
  const { today } = commission;
  const samples = useDealSamples(outletId, today);
  const { ownEdit } = useOwnRates({ outletId, commission, deal: {} as Deal, samples });
  const none = () => {};
  return (
    <RateSheet edit={ownEdit(null, itemId)} outletId={outletId} today={today} onGoods={none} onClose={none} />
  );
}

test.each([
  ['Cuci Setrika', ['Tiap nota, berapa pun beratnya.']],
  ['Bed Cover', []],
  [null, ['Kiloan: tiap nota, berapa pun beratnya.']],
])('a sum for %s says whether its weight matters', async (itemId, said) => {
  const { shop } = await openShop(server, { vertical: 'service' });
  const items = [
    aMenuItem('Cuci Setrika', 9_000, { kind: 'service', price_basis: 'per_kg' }),
    aMenuItem('Bed Cover', 35_000, { kind: 'service' }),
  ];
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps(items, []), 'id-ID') });
  const outletId = shop.outlet.id;
  const commission = await fetchCommission(outletId);
  renderInTill(<OwnRate outletId={outletId} commission={commission} itemId={itemId} />);
  const weightless = () => screen.queryAllByText(/berapa pun beratnya/).map((each) => each.textContent);
  expect(weightless()).toEqual([]);
  fireEvent.click(screen.getByRole('button', { name: 'Rupiah' }));
  expect(weightless()).toEqual(said);
});
