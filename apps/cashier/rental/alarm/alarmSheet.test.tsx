import { fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { getRentalView, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { startRental } from '../session/rentalWrites';
import { type AlarmActions, AlarmSheet } from './AlarmSheet';
import { unitAlarms } from './unitAlarms';

const server = await startTillServer();
afterEach(() => void vi.restoreAllMocks());

test('a tap that was meant for what the alarm has just covered answers nothing', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const unit = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' });
  rentOut(db, outlet.id, [unit.id]);
  await reloadRentalConfig();
  await refreshRentalBoard(outlet.id);
  const nowSec = rentalNow(outlet.id);
  const start = { outletId: outlet.id, tableId: unit.id, mode: 'open' as const, packageId: null };
  await startRental({ ...start, alarmMinutes: 60, nowSec: nowSec - 3_700 });
  const actions: AlarmActions = {
    ...{ ask: vi.fn(), add: vi.fn(), playOn: vi.fn() },
    ...{ ticket: vi.fn(), pay: vi.fn() },
  };
  const close = vi.fn();
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1_000);
  renderInTill(
    <AlarmSheet
      outletId={outlet.id}
      alarms={unitAlarms(getRentalView(outlet.id).sessions, nowSec, null)}
      isMissed={false}
      actions={actions}
      onClose={close}
    />,
  );
  const tap = () => {
    fireEvent.click(screen.getByRole('button', { name: /^Stop & bayar/ }));
    fireEvent.click(screen.getByRole('button', { name: 'Tutup' }));
  };
  tap();
  expect(actions.pay).not.toHaveBeenCalled();
  expect(close).not.toHaveBeenCalled();
  clock.mockReturnValue(2_000);
  tap();
  expect(actions.pay).toHaveBeenCalledOnce();
  expect(close).toHaveBeenCalledOnce();
});
