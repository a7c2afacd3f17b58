import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { DoorView } from './DoorView';

const server = await startTillServer();

test('whoever isn’t found without a connection can be added at the door', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['member_bulanan'] });
  const session = enterAsOwner(anAccount(shop));
  cutConnection(server);
  const roads = { onRenew: vi.fn(), onSell: vi.fn(), onDayPass: vi.fn(), onView: vi.fn() };
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <DoorView outlet={shop.outlet} roads={roads} />
    </SessionContext>,
  );
  fireEvent.change(screen.getByTestId('door-search'), { target: { value: 'Tini' } });
  await screen.findByText(/^Belum bisa mencari di server/);
  fireEvent.click(screen.getByRole('button', { name: 'Member baru' }));
  expect(screen.getByRole('dialog')).toBeDefined();
});
