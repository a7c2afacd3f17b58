import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { classTemplates } from '../../../server/src/classes/rows';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PlanSheet } from './PlanSheet';

const server = await startTillServer();

test('a class that is held once says so where its hour has passed', async () => {
  const { shop } = await openShop(server, { vertical: 'service', utc_offset_min: 420 });
  await saveCachedOutlets([shop.outlet]);
  renderInTill(<PlanSheet outletId={shop.outlet.id} plan={null} onSaved={() => {}} onClose={() => {}} />);
  fireEvent.change(screen.getByTestId('class-name'), { target: { value: 'Lokakarya' } });
  fireEvent.click(screen.getByText('Sekali saja'));
  fireEvent.change(screen.getByTestId('class-time'), { target: { value: '00.00' } });
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  await screen.findByText(/^Jam itu sudah lewat/);
  expect(shop.db.list(classTemplates)).toEqual([]);
});
